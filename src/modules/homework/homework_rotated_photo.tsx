/*
 * Draws one picture of the viewer, turned in quarter steps and fitted into its container. The
 * turns and the ratio are read from the page record; loading and failure are reported back through
 * `state`, which changes that record and so draws the picture again. Until the ratio is known, a
 * ring covers a square box.
 */
import { observer } from 'mobx-react-lite'
import { QorPicture } from '../../common/media/qor_picture'
import { ZVRing } from '../../kit/feedback/zv_ring'
import type { HDPhotoPreviewPageState } from './hd_photo_preview_page_state'
import './homework_rotated_photo.css'

interface HomeworkRotatedPhotoProps {
  url: string
  page: HDPhotoPreviewPageState['pages'][number]
  state: HDPhotoPreviewPageState
  /** Holds the element that is as large as the picture is seen. */
  box: { current: HTMLElement | null }
}

/** A picture in its turn, as large as its place lets it be. */
export const HomeworkRotatedPhoto = observer(function HomeworkRotatedPhoto(
  props: HomeworkRotatedPhotoProps,
) {
  const { url, page, state, box } = props
  const { turns, ratio = 1, hasFailed } = page
  const isUpright = turns % 2 === 0
  // A quarter turn swaps the sides. With a ratio of 1.5 turned once, the box has 1 / 1.5, so at
  // width 100 it is 150 high. The picture is then laid out 150% wide, 150 by 100, and the rotation
  // makes it fill the box.
  const seenRatio = isUpright ? ratio : 1 / ratio
  return (
    <div className="homework-rotated-photo">
      <div
        ref={(element) => {
          // React passes null here when the element goes away, so `box` doesn't keep a removed
          // element.
          box.current = element
        }}
        className="homework-rotated-photo__box"
        style={{ width: `min(100cqw, 100cqh * ${seenRatio})`, aspectRatio: seenRatio }}
      >
        {hasFailed ? (
          <p className="homework-rotated-photo__failure">图片加载失败，点击重试</p>
        ) : (
          <QorPicture
            source={url}
            draggable={false}
            decoding="sync"
            style={{
              width: isUpright ? '100%' : `${100 * ratio}%`,
              rotate: `${turns * 90}deg`,
            }}
            onLoad={(image) => state.load(page, image.naturalWidth, image.naturalHeight)}
            onError={() => state.fail(page)}
          />
        )}
      </div>
      {!page.ratio && !hasFailed && (
        <div className="homework-rotated-photo__wait">
          <ZVRing />
        </div>
      )}
    </div>
  )
})
