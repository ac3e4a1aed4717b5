import { QorRouter } from '../../../../kit/navigation/qor_router'
import { HDPhotoPreviewPage } from '../../../homework/hd_photo_preview_page'
import type { HDPhoto } from '../../../homework/hd_photo_preview_page_state'

/** Shows the pictures, beginning with the one that was tapped. */
export function previewFrom(tapped: HDPhoto | undefined, images: readonly HDPhoto[]): void {
  const index = tapped === undefined ? 0 : Math.max(images.indexOf(tapped), 0)
  void QorRouter.fadeJump(() => <HDPhotoPreviewPage images={images} index={index} />)
}
