export interface QorImageSize {
  width: number
  height: number
}

export class GetImageSize {
  /** A picture's size in pixels of its own; undefined when it can't be loaded. */
  static getImageSize(url: string): Promise<QorImageSize | undefined> {
    return new Promise((resolve) => {
      const image = new Image()
      image.addEventListener('load', () => {
        resolve({ width: image.naturalWidth, height: image.naturalHeight })
      })
      image.addEventListener('error', () => resolve(undefined))
      image.src = url
    })
  }
}
