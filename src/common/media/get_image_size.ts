import { showPicture } from './show_picture'

const patience = 30_000

export interface QorImageSize {
  width: number
  height: number
}

export class GetImageSize {
  /** A picture's size in pixels of its own; undefined when it can't be loaded. */
  static async getImageSize(url: string): Promise<QorImageSize | undefined> {
    const image = new Image()
    if (!(await showPicture(image, url, AbortSignal.timeout(patience)))) return undefined
    return { width: image.naturalWidth, height: image.naturalHeight }
  }
}
