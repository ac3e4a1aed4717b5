/*
 * Shows an inserted picture on the board and, apart from it, the menu of the selected one.
 * Gestures on the picture or a handle are turned into board units and passed to the image model,
 * while selecting, rotating and deleting go through the controller. Both views are observers, so
 * they hold no state of their own and draw again when the box, the selection, the zoom or the
 * menu's place changes.
 */
import { useDrag } from '@use-gesture/react'
import { observer } from 'mobx-react-lite'
import type { MouseEvent } from 'react'
import { BoardPicture } from '../../board/board_views'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import type { QorStuNoteBoardController } from '../qor_stu_note_board_controller'
import type { QorStuNoteBoardFrame } from '../qor_stu_note_board_frame'
import { type ImageHandle, imageHandles, type QNSBImageModel } from './qnsb_image_model'
import { menuSize } from './qsnb_image_view_menu_controller'
import './qor_snb_image_view.css'

interface QorSNBImageViewProps {
  image: QNSBImageModel
  controller: QorStuNoteBoardController
  frame: QorStuNoteBoardFrame
}

/** An inserted picture. With the image tool it is selected by a tap, and moved or resized by a drag. */
export const QorSNBImageView = observer(function QorSNBImageView(props: QorSNBImageViewProps) {
  const { image, controller, frame } = props
  // One handler serves the picture and its handles: what is given to `bind` arrives as `args`, and
  // the picture itself passes 0, 0.
  const bind = useDrag(
    ({ args, tap, last, xy, initial, memo }) => {
      const [handle] = args as [ImageHandle]
      // The memo is the pointer's place at the previous event, so each call passes on only the
      // step since then. The first call has no memo and starts from where the pointer went down,
      // which keeps the distance covered before the drag was recognised.
      const [x, y] = (memo as typeof xy | undefined) ?? initial
      const { scale } = controller.transformationController.place
      // Pointer steps are in screen pixels: at a zoom of 2, a step of 30 pixels moves the picture
      // by 15 units.
      if (!tap) image.drag(handle, { x: (xy[0] - x) / scale, y: (xy[1] - y) / scale }, frame.board)
      // A picture that is already selected is selected again when its drag ends, and one that is
      // not stays so after a drag.
      if (tap || (last && image.isSelected)) controller.images.select(image, frame)
      return last ? undefined : xy
    },
    { filterTaps: true, pointer: { keys: false } },
  )
  const { left, top, right, bottom } = image.box
  const isActive = controller.painterType === 'image'
  return (
    <div
      className="qor-snb-image"
      style={{
        left,
        top,
        width: right - left,
        height: bottom - top,
        pointerEvents: isActive ? 'auto' : 'none',
      }}
    >
      <div
        className="qor-snb-image__picture"
        role="img"
        aria-label="插入的图片"
        {...bind({ x: 0, y: 0 })}
      >
        <BoardPicture
          image={image.element}
          style={{ ...image.upright, rotate: `${90 * image.quarterTurns}deg` }}
        />
      </div>
      {image.isSelected && (
        <>
          <svg className="qor-snb-image__frame" width={image.width} height={image.height}>
            <rect width="100%" height="100%" />
          </svg>
          {imageHandles.map((handle, index) => (
            <div
              key={index}
              className="qor-snb-image__handle"
              style={{ justifySelf: edgeOf(handle.x), alignSelf: edgeOf(handle.y) }}
              {...bind(handle)}
            >
              <i style={{ justifySelf: edgeOf(handle.x), alignSelf: edgeOf(handle.y) }} />
            </div>
          ))}
        </>
      )}
    </div>
  )
})

/**
 * Turns -1, 0 or 1 into the start, centre or end of the box: -1 becomes index 0, 'start'.
 */
function edgeOf(side: number): string {
  return ['start', 'center', 'end'][side + 1] ?? 'center'
}

/** Lies on the board, and keeps its size on the screen. */
export const QSNBImageViewMenu = observer(function QSNBImageViewMenu({
  controller,
  frame,
}: Omit<QorSNBImageViewProps, 'image'>) {
  const { images, transformationController } = controller
  const { show, menuLeft: left, menuTop: top } = images.menu
  if (!show) return null
  // Undoes the zoom of the board: at a zoom of 2 the menu is halved, and its width of 130 takes up
  // 65 units.
  const scale = 1 / transformationController.place.scale
  // Runs in the capture phase, so an ignored click is stopped before it gets to the buttons.
  const judge = (event: MouseEvent) => {
    if (images.menu.ignores(event.nativeEvent as PointerEvent)) event.stopPropagation()
  }
  return (
    <div
      className="qor-snb-image-menu"
      style={{ ...menuSize, left, top, scale }}
      onClickCapture={judge}
    >
      <ZVSingleBtn btnWidth={60} clickGap={0} callBack={() => images.privateRevolveAddImage(frame)}>
        旋转
      </ZVSingleBtn>
      <hr />
      <ZVSingleBtn btnWidth={60} callBack={() => images.privateDeleteAddImage()}>
        删除
      </ZVSingleBtn>
    </div>
  )
})
