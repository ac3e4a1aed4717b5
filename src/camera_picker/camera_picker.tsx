/*
 * Draws the capture screen and puts it on the navigator as a page. The component creates a
 * CameraPickerState for its screen, reads the camera, failure and flash from it, and sends every
 * button press back to it. A picture goes from that state to the viewer, and the screen closes
 * only when the viewer reports a confirmed shot.
 */
import { observer } from 'mobx-react-lite'
import { CameraFailure } from '../camera/camera_failure'
import { CameraPreview } from '../camera/camera_preview'
import { mediaPlatform } from '../camera/media_platform'
import { ZVInkWell } from '../kit/buttons/zv_ink_well'
import { ZVAppBar } from '../kit/frame/zv_app_bar'
import { useScreenState } from '../kit/life/use_screen_state'
import { type ZVLayer, zvNavigator } from '../kit/navigation/zv_navigator'
import { useLayer } from '../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../kit/frame/own_picture'
import { CameraControls } from './camera_controls'
import type { CameraPickerConfig } from './camera_picker_config'
import { CameraPickerState } from './camera_picker_state'
import { CameraPickerTextDelegate as texts } from './camera_picker_text_delegate'
import { pushToViewer } from './camera_picker_viewer'
import './camera_frame.css'
import './camera_picker.css'

/** Opens the in-app camera, for one picture. */
export function pickFromCamera(config: CameraPickerConfig): ZVLayer {
  const build = () => <CameraPicker config={config} />
  return zvNavigator.push({ kind: 'page', transition: 'rise', duration: 300, build })
}

const CameraPicker = observer(function CameraPicker({ config }: { config: CameraPickerConfig }) {
  const layer = useLayer()
  const state = useScreenState(
    () =>
      new CameraPickerState(mediaPlatform, async (shot) => {
        // A discarded shot gives false, so the camera stays open for another try. The layer's
        // signal goes along, so that the viewer isn't opened once this screen has ended.
        if (await pushToViewer(shot, config, layer.signal)) layer.close()
      }),
  )
  // Both are undefined until a camera is on, so the preview and its controls wait for them. After
  // a failure the retry takes the place of the tip and the shutter row, while the settings row
  // with the close button stays in every case.
  const { controller, controls } = state
  return (
    <div className={`camera-frame camera-picker--${state.orientation}`}>
      {controller && <CameraPreview controller={controller} />}
      <ZVAppBar toolbarHeight={0} elevation={0} backgroundColor="black" />
      {controller && controls && (
        <CameraControls
          controls={controls}
          label={texts.sCameraPreviewLabel(controller.description.lensDirection)}
          onDoubleTap={() => state.switchCameras()}
        />
      )}
      {state.hasFailed && <CameraFailure retry={() => state.initCameras()} />}
      <div className="camera-frame__foreground">
        <SettingActions state={state} />
        {!state.hasFailed && (
          <>
            <p className="camera-picker__tip" aria-hidden>
              轻触拍照
            </p>
            <CaptureActions state={state} />
          </>
        )}
      </div>
    </div>
  )
})

const SettingActions = observer(function SettingActions({ state }: { state: CameraPickerState }) {
  const layer = useLayer()
  // Without a camera there is no mode, and so no button. The label and the icon tell the present
  // mode, not the one that a press leads to: 'torch' gives the icon name flash_torch.
  const flashMode = state.controller?.value.flashMode
  return (
    <div className="camera-picker__settings">
      <IconButton label="返回" icon="close" press={() => layer.close()} />
      {flashMode && (
        <IconButton
          label={texts.sFlashModeLabel(flashMode)}
          icon={`flash_${flashMode}`}
          press={() => void state.switchFlashesMode()}
        />
      )}
    </div>
  )
})

const CaptureActions = observer(function CaptureActions({ state }: { state: CameraPickerState }) {
  // The shutter stays in its place without a camera, but is disabled and hidden from assistive
  // technology. It is also disabled from the press until the viewer has closed. The switch button
  // needs a second camera, and its label names the side that a press turns to.
  const { controller, isCaptureBusy, nextCameraDescription: next } = state
  return (
    <div className="camera-picker__actions" aria-hidden={!controller}>
      <span />
      <button
        type="button"
        className={`camera-picker__shutter ${isCaptureBusy ? 'camera-picker__shutter--busy' : ''}`}
        aria-label="拍照按钮"
        aria-description="拍照"
        disabled={!controller || isCaptureBusy}
        onClick={() => void state.takePicture()}
      />
      {controller && next && (
        <IconButton
          label={texts.sSwitchCameraLensDirectionLabel(next.lensDirection)}
          icon="switch"
          press={() => state.switchCameras()}
        />
      )}
    </div>
  )
})

/**
 * The icon is the middle of a file name, so 'close' loads images/camera_close.svg, and a new flash
 * mode needs a picture of its own. The well carries the label for assistive technology; the
 * picture has an empty alt text and repeats the label only as its title.
 */
function IconButton({ label, icon, press }: { label: string; icon: string; press: () => void }) {
  return (
    <ZVInkWell label={label} callBack={press} clickGap={0} className="camera-picker__button">
      <OwnPicture src={`images/camera_${icon}.svg`} alt="" title={label} width={24} height={24} />
    </ZVInkWell>
  )
}
