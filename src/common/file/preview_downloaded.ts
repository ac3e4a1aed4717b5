import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { HDResource } from './hd_resource'

/** What follows a download that the user has waited for. */
export function previewDownloaded(resource: HDResource): void {
  if (!resource.download) ZVToast.show('文件下载失败')
  else void QorRouter.jumpToPageWithNavigator('/HDFilePreviewPage', { arguments: resource })
}
