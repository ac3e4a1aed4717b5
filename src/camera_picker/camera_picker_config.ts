import type { HostFile } from '../host/services/host_files'

/** For one opening of the camera. */
export interface CameraPickerConfig {
  /** Gets the shot that the user has confirmed. Then the viewer and the camera close themselves. */
  onFileConfirmed: (file: HostFile) => void | Promise<void>
}
