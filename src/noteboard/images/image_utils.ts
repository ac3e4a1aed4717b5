/*
 * Turns the stored forms of a picture into an element with its pixel size, and does the arithmetic
 * for fitting sizes. Pictures from the net keep the element they were loaded into, while bytes and
 * files are drawn on a canvas, files only after a check of their first bytes. Whatever fails on
 * the way ends as undefined in `load`, so callers need no catch of their own.
 */
import { contextOf } from '../../board/board_canvas'
import type { Size } from '../../board/board_geometry'
import { loadPicture } from '../../board/zv_board_pictures'
import { host } from '../../host/current_host'
import type { QorStuNoteBoardImageModel } from './qor_stu_note_board_image_model'

/** A decoded picture with its own size. */
export interface QorSNBPicture extends Size {
  readonly element: HTMLImageElement | HTMLCanvasElement
}

/** A photo is decoded to fill this box. */
const limit = { width: 1080, height: 1920 }
/**
 * Compared as prefixes, one character per byte. A match does not prove a picture, since RIFF also
 * holds sound; decoding may still fail after it.
 */
const signatures = ['\x89PNG', '\xff\xd8', 'GIF', 'RIFF']

export class ImageUtils {
  /** Undefined when it fails. An inserted file is limited in size also when it comes by its path. */
  static async load(
    { imageType, imageResource }: QorStuNoteBoardImageModel,
    use: 'background' | 'inserted',
    signal: AbortSignal,
  ): Promise<QorSNBPicture | undefined> {
    try {
      switch (imageType) {
        case 'net': {
          const image = await loadPicture(imageResource, signal, 'read')
          return image && ImageUtils.pictureOf(image)
        }
        case 'int':
          // Neither checked by its first bytes nor limited in size. The `await` in these returns
          // matters: without it a rejection would pass by the catch below.
          return await decode(new Blob([imageResource.slice()]), false)
        case 'file':
          return await decodeFile(imageResource, true)
        case 'filePath':
          // A background read by its path keeps its own pixel size, unlike one that comes as a
          // file.
          return await decodeFile(await host().files.read(imageResource), use === 'inserted')
        default:
          return undefined
      }
    } catch {
      return undefined
    }
  }

  /**
   * The image must have loaded, as its natural size is 0 until then.
   */
  static pictureOf(element: HTMLImageElement): QorSNBPicture {
    return { element, width: element.naturalWidth, height: element.naturalHeight }
  }

  static isValidImageData(bytes: Uint8Array): boolean {
    const head = String.fromCharCode(...bytes.subarray(0, 4))
    // Fewer than four bytes are refused, even if they begin with a two-byte signature.
    return head.length === 4 && signatures.some((signature) => head.startsWith(signature))
  }

  /** A small picture is enlarged. */
  static calculateNewSize(width: number, height: number): Size {
    // Compares the proportions without dividing. For 4000 by 3000, 7,680,000 exceeds 3,240,000, so
    // the width becomes 1080 and the height 810.
    return width * limit.height > height * limit.width
      ? { width: limit.width, height: (limit.width * height) / width }
      : { width: (limit.height * width) / height, height: limit.height }
  }

  /** Shrunk to fit a box, and never enlarged. */
  static maxStackSize({ width, height }: Size, box: Size): Size {
    // The 1 keeps small pictures as they are. 1980 by 495 in a box of 990 gives 2, hence 990 by
    // 247.5.
    const excess = Math.max(width / box.width, height / box.height, 1)
    return { width: width / excess, height: height / excess }
  }
}

async function decodeFile(file: Blob, isLimited: boolean): Promise<QorSNBPicture | undefined> {
  const head = new Uint8Array(await file.slice(0, 4).arrayBuffer())
  return ImageUtils.isValidImageData(head) ? decode(file, isLimited) : undefined
}

async function decode(file: Blob, isLimited: boolean): Promise<QorSNBPicture> {
  const bitmap = await createImageBitmap(file)
  const size = isLimited ? ImageUtils.calculateNewSize(bitmap.width, bitmap.height) : bitmap
  const element = document.createElement('canvas')
  // A very narrow picture could come to 0 here, and a canvas without width or height can't be
  // drawn from: 1 by 4000 is limited to a width of 0.48.
  element.width = Math.max(1, Math.trunc(size.width))
  element.height = Math.max(1, Math.trunc(size.height))
  const context = contextOf(element)
  // Set after the size, because resizing a canvas resets its context.
  context.imageSmoothingQuality = 'high'
  context.drawImage(bitmap, 0, 0, element.width, element.height)
  bitmap.close()
  // The size is taken from the canvas, since a closed bitmap reports 0.
  return { element, width: element.width, height: element.height }
}
