/*
 * Shows a picture that was just taken and waits until the user confirms or discards it.
 * pushToViewer() wraps the caller's callback to learn whether the file was handed on, show() loads
 * the image and opens the layer, and the component closes that layer with true only after the
 * callback has finished.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { QorFile } from '../common/file/qor_file'
import { host } from '../host/current_host'
import type { HostFile } from '../host/services/host_files'
import { OwnPicture } from '../kit/frame/own_picture'
import { ZVInkWell } from '../kit/buttons/zv_ink_well'
import { Once } from '../kit/life/once'
import { QorRouter } from '../kit/navigation/qor_router'
import { useLayer } from '../kit/navigation/zv_navigator_view'
import type { CameraPickerConfig } from './camera_picker_config'
import './camera_frame.css'
import './camera_picker_viewer.css'

/**
 * Shows a shot over the capture screen, whose signal this is. Answers whether the user has
 * confirmed it; any other end throws it away.
 */
export async function pushToViewer(
  shot: HostFile,
  { onFileConfirmed }: CameraPickerConfig,
  signal: AbortSignal,
): Promise<boolean> {
  let isHandedOn = false
  const handOn = (file: HostFile) => {
    // Set before the callback runs, because from then on the file belongs to the receiver. Even if
    // the callback fails, the file isn't discarded below.
    isHandedOn = true
    return onFileConfirmed(file)
  }
  try {
    return await show(shot, { onFileConfirmed: handOn }, signal)
  } finally {
    // Covers every way out: a discard, a screen that has ended, and an image that can't be loaded.
    if (!isHandedOn) void QorFile.discard(shot.path)
  }
}

async function show(
  shot: HostFile,
  config: CameraPickerConfig,
  signal: AbortSignal,
): Promise<boolean> {
  if (signal.aborted) return false
  const picture = new Image()
  picture.src = await host().files.address(shot.path, signal)
  // Decoded before the layer opens, so the picture is ready when it fades in. A broken image
  // throws here, before any viewer is shown.
  await picture.decode()
  if (signal.aborted) return false
  const build = () => <CameraPickerViewer shot={shot} address={picture.src} config={config} />
  // A layer that closes without a value counts as not confirmed.
  return (await QorRouter.fadeJump(build)) === true
}

const CameraPickerViewer = observer(function CameraPickerViewer(props: {
  shot: HostFile
  address: string
  config: CameraPickerConfig
}) {
  const { shot, address, config } = props
  const layer = useLayer()
  const [saving] = useState(() => new Once())
  const discard = () => {
    // Going back is ignored while the file is being saved.
    if (!saving.isRunning) layer.close()
  }
  const confirm = async () => {
    // If this fails, the layer isn't closed and the shot stays in view.
    await config.onFileConfirmed(shot)
    layer.close(true)
  }
  return (
    <div className="camera-frame">
      <img className="camera-viewer__shot" src={address} alt="预览" />
      <div className="camera-frame__foreground">
        <ZVInkWell label="返回" callBack={discard} className="camera-viewer__back">
          <OwnPicture src="images/camera_return.svg" alt="" width={18} height={18} />
        </ZVInkWell>
        <ZVInkWell callBack={() => void saving.run(confirm)} className="camera-viewer__confirm">
          确认
        </ZVInkWell>
      </div>
      {saving.isRunning && (
        <div className="camera-viewer__saving" role="status">
          <div>保存中…</div>
        </div>
      )}
    </div>
  )
})
