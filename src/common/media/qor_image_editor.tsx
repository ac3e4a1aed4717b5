/*
 * Shows a picture in a cropper on a layer of its own and answers the edited JPEG. The cropper only
 * yields a rotation and a frame; on saving, these go through `crop` to
 * `cropImageDataWithNativeLibrary`, which works on the bytes first given. The result closes the
 * layer and so reaches the caller of `editImage`.
 */
import { type SyntheticEvent, useRef } from 'react'
import {
  Cropper,
  type CropperRef,
  type CropperState,
  type CoreSettings,
  defaultAreaSizeRestrictions,
  getTransformedImageSize,
} from 'react-advanced-cropper'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVAppBar } from '../../kit/frame/zv_app_bar'
import { Once } from '../../kit/life/once'
import { QorRouter } from '../../kit/navigation/qor_router'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../../kit/frame/own_picture'
import { cropImageDataWithNativeLibrary, type EditImageInfo, type ImageEdit } from './crop_image'
import './qor_image_editor.css'

/**
 * How many times larger than fitted into the view the picture can be shown.
 */
const maxZoom = 5

/** Lets the user turn and crop a picture. Nothing when the editor was closed without saving. */
export async function editImage(image: Uint8Array): Promise<EditImageInfo | undefined> {
  const address = URL.createObjectURL(new Blob([image.slice()]))
  // One for each editor, so a second tap on save can't start another crop beside the first.
  const cropping = new Once()
  const crop = (edit: ImageEdit, signal: AbortSignal) =>
    cropping.run(() =>
      ZVLoading.whileReading(() => cropImageDataWithNativeLibrary(image, edit), { signal }),
    )
  const saved = await QorRouter.fadeJump(() => <QorImageEditor address={address} crop={crop} />)
  // Only after the layer has closed, since the cropper loads its picture from this address.
  URL.revokeObjectURL(address)
  return saved as EditImageInfo | undefined
}

interface QorImageEditorProps {
  address: string
  /** Answers nothing while an earlier save runs. */
  crop: (edit: ImageEdit, signal: AbortSignal) => Promise<EditImageInfo | undefined>
}

function QorImageEditor({ address, crop }: QorImageEditorProps) {
  const layer = useLayer()
  const editor = useRef<CropperRef>(null)
  const rotate = (angle: number) => {
    // Read before the turn, because `turnedFrame` starts from the frame as it lay in the unturned
    // picture.
    const frame = editor.current?.getCoordinates()
    if (!frame) return
    editor.current?.rotateImage(angle, { transitions: false })
    // the frame does not turn with the picture, and would be cut to a square
    editor.current?.setCoordinates((state) => turnedFrame(frame, angle, state))
  }
  const cropImage = async () => {
    // The frame is measured in the turned picture, as `ImageEdit` wants it, so both values must be
    // read from the same state.
    const rotation = editor.current?.getTransforms().rotate ?? 0
    const clip = editor.current?.getCoordinates() ?? undefined
    const saved = await crop({ rotation, clip }, layer.signal)
    // Nothing came back: the editor stays open. A crop that failed still answers an object, with
    // `data` undefined, and closes it.
    if (saved) layer.close(saved)
  }
  // A load event does not bubble, so the frame around the cropper catches it on the way down.
  return (
    <div className="qor-image-editor" onLoadCapture={namePicture}>
      <ZVAppBar backgroundColor="black" elevation={0}>
        <ZVInkWell label="向左旋转" clickGap={0} callBack={() => rotate(-90)}>
          <OwnPicture src="images/icon_board_leftRota.svg" alt="" />
        </ZVInkWell>
        <ZVInkWell label="向右旋转" clickGap={0} callBack={() => rotate(90)}>
          <OwnPicture src="images/icon_board_rightRota.svg" alt="" />
        </ZVInkWell>
        <ZVInkWell callBack={() => editor.current?.reset()}>还原</ZVInkWell>
        <ZVInkWell callBack={() => void cropImage()}>保存</ZVInkWell>
        <ZVInkWell label="关闭" className="qor-image-editor__close" callBack={() => layer.close()}>
          <OwnPicture src="images/icon_close_white.svg" alt="" />
        </ZVInkWell>
      </ZVAppBar>
      <Cropper
        ref={editor}
        src={address}
        className="qor-image-editor__view"
        // the browser turns a photo upright by itself
        checkOrientation={false}
        defaultSize={({ imageSize }: CropperState) => imageSize}
        areaSizeRestrictions={zoomLimits}
        transitions={{ duration: 200 }}
        stencilProps={{ grid: true }}
      />
    </div>
  )
}

/** The cropper has no property for the text of its picture. */
function namePicture({ target }: SyntheticEvent): void {
  // An empty text counts as given, so a picture marked as decoration keeps it.
  if (target instanceof HTMLImageElement && !target.hasAttribute('alt')) target.alt = '图片'
}

type Frame = NonNullable<ImageEdit['clip']>

/** The same part of the picture after a quarter turn, which `state` has made already. */
function turnedFrame(
  { left, top, width, height }: Frame,
  angle: number,
  state: CropperState,
): Frame {
  const picture = getTransformedImageSize(state)
  // A picture of 400 × 300 is 300 × 400 once turned. A frame at left 50, top 20, of 100 × 60 goes
  // to left 300 - 20 - 60 = 220, top 50 when turned right, and to left 20, top 400 - 50 - 100 =
  // 250 when turned left.
  const corner =
    angle > 0
      ? { left: picture.width - top - height, top: left }
      : { left: top, top: picture.height - left - width }
  return { ...corner, width: height, height: width }
}

function zoomLimits(state: CropperState, settings: CoreSettings) {
  const { width, height } = getTransformedImageSize(state)
  const shape = state.boundary.width / state.boundary.height
  // The smallest visible area, in pixels of the picture and in the shape of the view. For 4000 ×
  // 3000 in a view of 400 × 800 the shape is 0.5, so it is 4000 / 5 = 800 wide and 1600 high.
  const minWidth = Math.max(width, height * shape) / maxZoom
  // The minima come last so that they replace the default ones; the other limits stay.
  return { ...defaultAreaSizeRestrictions(state, settings), minWidth, minHeight: minWidth / shape }
}
