import { host } from '../../host/current_host'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { jpegOf } from './jpeg'

/**
 * A picked picture as it is uploaded: an upright JPEG without the camera's notes, scaled down as far
 * as it still covers 1920 × 1080. Nothing when the file is no picture; the user has been told.
 */
export function compressPicture(path: string): Promise<Blob | undefined> {
  return readPicture(path, (picture) => {
    const scale = 1 / Math.max(1, Math.min(picture.width / 1920, picture.height / 1080))
    return jpegOf(picture, { quality: 0.7, scale })
  })
}

/** The same picture byte for byte: a copy, since the system may empty the place where the file lies. */
export function copyPicture(path: string): Promise<Blob | undefined> {
  return readPicture(path, async (picture, file) => {
    picture.close()
    return new Blob([await file.arrayBuffer()])
  })
}

/** `take` uses the picture up. */
async function readPicture(
  path: string,
  take: (picture: ImageBitmap, file: Blob) => Promise<Blob>,
): Promise<Blob | undefined> {
  try {
    const file = await host().files.read(path)
    return await take(await createImageBitmap(file), file)
  } catch {
    ZVToast.show('获取照片失败, 请重试')
    return undefined
  }
}
