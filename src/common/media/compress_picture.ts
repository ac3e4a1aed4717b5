import { host } from '../../host/current_host'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { jpegOf } from './jpeg'

/**
 * A picked picture as it is uploaded: an upright JPEG without the camera's notes, scaled down as far
 * as it still covers 1920 × 1080. Nothing when the file is no picture; the user has been told.
 */
export async function compressPicture(path: string): Promise<Blob | undefined> {
  try {
    const picture = await createImageBitmap(await host().files.read(path))
    const scale = 1 / Math.max(1, Math.min(picture.width / 1920, picture.height / 1080))
    return await jpegOf(picture, { quality: 0.7, scale })
  } catch {
    ZVToast.show('获取照片失败, 请重试')
    return undefined
  }
}
