/*
 * Builds the Chinese labels of the camera screen from lens and flash values; 'front' in the switch
 * label gives 切换至前置摄像头.
 */
import type { FlashMode, LensDirection } from '../camera/camera_platform'

const lenses = { front: '前置', back: '后置', external: '外置' }
const flashes = { off: '关闭', auto: '自动', always: '拍照时闪光', torch: '始终闪光' }

export const CameraPickerTextDelegate = {
  sSwitchCameraLensDirectionLabel: (lens: LensDirection) => `切换至${lenses[lens]}摄像头`,
  sFlashModeLabel: (mode: FlashMode) => `闪光模式: ${flashes[mode]}`,
  sCameraPreviewLabel: (lens: LensDirection) => `${lenses[lens]}画面预览`,
}
