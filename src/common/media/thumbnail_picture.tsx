import { QorPicture } from './qor_picture'
import { OwnPicture } from '../../kit/frame/own_picture'

/** A small picture over its placeholder, which stays when the picture doesn't come. The tile lays them out. */
export function ThumbnailPicture({ url }: { url: string | undefined }) {
  return (
    <>
      <OwnPicture src="images/image_placeholder.svg" alt="" />
      {url && (
        <QorPicture
          source={url}
          loading="lazy"
          decoding="async"
          onError={(image) => (image.style.display = 'none')}
        />
      )}
    </>
  )
}
