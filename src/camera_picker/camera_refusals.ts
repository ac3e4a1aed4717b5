import type { CameraController } from '../camera/camera_controller'
import type { FlashMode, LensDirection } from '../camera/camera_platform'

type Setting =
  | 'setFocusMode'
  | 'setExposureMode'
  | 'setExposureOffset'
  | 'setExposureAndFocusPoint'
  | 'setZoomLevel'
  | `setFlashMode ${FlashMode}`

/** What each camera has refused. The screen goes on without it, and doesn't ask that camera again. */
export class CameraRefusals {
  private readonly refused = new Set<`${LensDirection} ${Setting}`>()

  /** Whether the camera has taken the setting. */
  async wrapControllerMethod(
    controller: CameraController,
    setting: Setting,
    operation: () => Promise<void>,
  ): Promise<boolean> {
    const key = `${controller.description.lensDirection} ${setting}` as const
    if (this.refused.has(key)) return false
    try {
      await operation()
      return true
    } catch {
      // a camera that was switched off meanwhile has refused nothing
      if (!controller.signal.aborted) this.refused.add(key)
      return false
    }
  }

  setFocusMode(controller: CameraController, mode: 'auto' | 'locked'): Promise<boolean> {
    return this.wrapControllerMethod(controller, 'setFocusMode', () =>
      controller.setFocusMode(mode),
    )
  }

  setExposureMode(controller: CameraController, mode: 'auto' | 'locked'): Promise<boolean> {
    return this.wrapControllerMethod(controller, 'setExposureMode', () =>
      controller.setExposureMode(mode),
    )
  }

  setFlashMode(controller: CameraController, mode: FlashMode): Promise<boolean> {
    return this.wrapControllerMethod(controller, `setFlashMode ${mode}`, () =>
      controller.setFlashMode(mode),
    )
  }
}
