/*
 * Tells the user that the camera can't be opened, and hands a tap on the button to `retry`.
 */
import { ZVInkWell } from '../kit/buttons/zv_ink_well'
import { OwnPicture } from '../kit/frame/own_picture'
import './camera_failure.css'

/** Stands on a dark screen in place of the live picture. */
export function CameraFailure({ retry }: { retry: () => void }) {
  // The alert role has screen readers announce the text, so the icon needs none.
  return (
    <div className="camera-failure" role="alert">
      <OwnPicture src="images/camera_off.svg" alt="" width={48} height={48} />
      <p className="camera-failure__title">无法打开相机</p>
      <p className="camera-failure__hint">请确认已允许使用相机，且未被其他应用占用</p>
      <ZVInkWell callBack={retry} className="camera-failure__retry">
        重试
      </ZVInkWell>
    </div>
  )
}
