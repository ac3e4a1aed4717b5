import { jpegOf } from './jpeg'

/** What was done to a picture in the editor. */
export interface ImageEdit {
  /** Clockwise, in degrees: a multiple of 90. */
  rotation: number
  /** In pixels of the turned picture. */
  clip: { left: number; top: number; width: number; height: number } | undefined
}

export interface EditImageInfo {
  /** A JPEG. Absent when the picture could not be read or written. */
  data: Uint8Array | undefined
}

/** Turns and then clips the picture as it was given, not as the editor shows it. */
export async function cropImageDataWithNativeLibrary(
  image: Uint8Array,
  { rotation, clip }: ImageEdit,
): Promise<EditImageInfo> {
  try {
    const picture = await createImageBitmap(new Blob([image.slice()]))
    const quarterTurns = Math.round(rotation / 90)
    const jpeg = await jpegOf(picture, { quality: 0.95, quarterTurns, ...(clip && { clip }) })
    return { data: new Uint8Array(await jpeg.arrayBuffer()) }
  } catch {
    return { data: undefined }
  }
}
