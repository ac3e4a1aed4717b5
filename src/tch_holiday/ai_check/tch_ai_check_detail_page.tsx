/*
 * Draws a student's photos in a row and hands the gestures on the view to the page state, which
 * moves the current photo or pulls the whole row. The components are split by what makes them draw
 * again: `Photo` follows the size and the scene, and `Scene` the place of the viewer. The image
 * with its marks passes through `Scene` as children, so a moving finger doesn't render it anew.
 */
import { useGesture } from '@use-gesture/react'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import type { QorImageSize } from '../../common/media/get_image_size'
import { QorPicture } from '../../common/media/qor_picture'
import { ZVRing } from '../../kit/feedback/zv_ring'
import { RQDScaffold } from '../../kit/frame/rqd_scaffold'
import { ZVBackButton } from '../../kit/frame/zv_nav_bar'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { OwnPicture } from '../../kit/frame/own_picture'
import { useViewSize } from '../../marking/controls/use_view_size'
import { layOutPhoto, type PhotoScene, type Rect } from './ai_check_layout'
import type { CheckedPhoto } from './checked_photo'
import { TchAiCheckDetailPageState } from './tch_ai_check_detail_page_state'
import './tch_ai_check_detail_page.css'

/** A student's photos, with a tick or a cross wherever the check has judged. */
export const TchAiCheckDetailPage = observer(function TchAiCheckDetailPage({
  args,
}: PageProps<'/TchAiCheckDetailPage'>) {
  const state = useScreenState(() => new TchAiCheckDetailPageState(args.imgMarkInfo))
  const { photos, currentIndex } = state
  return (
    <div className="tch-ai-check-detail-page">
      <RQDScaffold
        title={args.stuName}
        navColor="black"
        backgroundColor="black"
        leading={<ZVBackButton icon="icon_common_whiteback" />}
        actions={
          photos.length > 0 && (
            <span className="tch-ai-check-detail-page__counter">
              {currentIndex + 1}/{photos.length}
            </span>
          )
        }
        body={
          photos.length > 0 ? (
            <Photos state={state} />
          ) : (
            <div className="tch-ai-check-detail-page__page">暂无图片</div>
          )
        }
      />
    </div>
  )
})

/** Side by side. A finger moves the photo; at its edge it pulls the next one in. */
const Photos = observer(function Photos({ state }: { state: TchAiCheckDetailPageState }) {
  // The state passes the size on to each photo, none of which can be laid out without it.
  const view = useViewSize((size) => state.setView(size))
  useGesture(
    {
      onDrag: ({ last, pinching, cancel, delta: [x, y], velocity, direction }) => {
        // With two fingers down the pinch alone moves the photo, so the drag is given up.
        if (pinching) cancel()
        else if (!last) state.drag(x, y)
        else {
          // The gesture library gives speed without a sign, in pixels a millisecond. The direction
          // adds the sign and 1000 makes it a second: 0.5 to the left becomes -500, faster than
          // the 400 the state asks for.
          const [right, down] = [velocity[0] * direction[0], velocity[1] * direction[1]]
          state.release({ x: right * 1000, y: down * 1000 })
        }
      },
      onPinch: ({ first, origin: [x, y], movement: [scale] }) => {
        // The origin counts from the window's corner, but the viewer needs it from the corner of
        // the view.
        const { left = 0, top = 0 } = view.current?.getBoundingClientRect() ?? {}
        const focal = { x: x - left, y: y - top }
        // This must come before the first `pinch`: the scale is the factor since the fingers came
        // down, not since the last event, so the viewer needs a beginning to apply it to.
        if (first) state.startPinch(focal)
        state.pinch(focal, scale)
      },
    },
    { target: view, drag: { pointer: { keys: false } } },
  )
  // The row is shifted by its full width for each photo passed, and by the pull: index 1 with a
  // pull of -30 gives -100% - 30px.
  const { photos, currentIndex, pull } = state
  return (
    <div ref={view} className="tch-ai-check-detail-page__view">
      <div
        className={`tch-ai-check-detail-page__photos ${pull === 0 ? '' : 'tch-ai-check-detail-page__photos--pulled'}`}
        style={{ translate: `calc(${-100 * currentIndex}% + ${pull}px)` }}
      >
        {photos.map((photo, at) => (
          <Photo key={at} photo={photo} />
        ))}
      </div>
    </div>
  )
})

const Photo = observer(function Photo({ photo }: { photo: CheckedPhoto }) {
  // A size alone isn't enough: until the view has been measured there is no scene, and the ring
  // stays.
  const { size, scene } = photo
  return (
    <div className="tch-ai-check-detail-page__page">
      {size.value && scene ? (
        <Scene photo={photo} scene={scene}>
          <ImageWithMarks photo={photo} size={size.value} scene={scene} />
        </Scene>
      ) : size.status === 'failed' ? (
        <button type="button" onClick={() => void photo.load()}>
          图片加载失败，点击重试
        </button>
      ) : (
        <ZVRing />
      )}
    </div>
  )
})

/** All that is drawn anew while a finger moves the photo. */
const Scene = observer(function Scene(props: {
  photo: CheckedPhoto
  scene: PhotoScene
  children: ReactNode
}) {
  // The drawn size already holds the scene's scale. `place.scale` is only the zoom by fingers on
  // top of it, and 1 at first.
  const { width, height, scale } = props.scene
  const { place } = props.photo.viewer
  return (
    <div
      className="tch-ai-check-detail-page__scene"
      style={{
        width: width * scale,
        height: height * scale,
        transform: `translate(${place.x}px, ${place.y}px) scale(${place.scale})`,
      }}
    >
      {props.children}
    </div>
  )
})

/**
 * No observer is needed here, since it reads nothing that a gesture changes.
 */
function ImageWithMarks(props: { photo: CheckedPhoto; size: QorImageSize; scene: PhotoScene }) {
  const { photo, size, scene } = props
  // Turns pixels of the photo into percentages of the scene, so the places hold at whatever scale
  // it is drawn. If the scene begins at -100 and is 2100 high, the photo's top lies at 100 * 100 /
  // 2100, about 4.8%.
  const placed = ({ left, top, width, height }: Rect) => ({
    left: `${(100 * (left - scene.left)) / scene.width}%`,
    top: `${(100 * (top - scene.top)) / scene.height}%`,
    width: `${(100 * width) / scene.width}%`,
    height: `${(100 * height) / scene.height}%`,
  })
  return (
    <>
      <QorPicture
        source={photo.image.url}
        alt="作业照片"
        draggable={false}
        style={placed({ left: 0, top: 0, ...size })}
      />
      {layOutPhoto(photo.image, size).marks.map((mark, index) => (
        <OwnPicture
          key={index}
          src={`images/${mark.correct}.svg`}
          alt={mark.correct ? '正确' : '错误'}
          draggable={false}
          style={placed(mark)}
        />
      ))}
    </>
  )
}
