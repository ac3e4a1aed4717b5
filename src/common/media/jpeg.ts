interface JpegOptions {
  /** From 0 to 1. */
  quality: number
  scale?: number
  /** To the right. */
  quarterTurns?: number
  /** The part to keep, in pixels of the scaled and turned picture. */
  clip?: { left: number; top: number; width: number; height: number }
}

/** Uses the picture up. What is transparent becomes white. */
export function jpegOf(picture: ImageBitmap, options: JpegOptions): Promise<Blob> {
  const { quality, scale = 1, quarterTurns = 0 } = options
  const width = Math.round(picture.width * scale)
  const height = Math.round(picture.height * scale)
  const turned = quarterTurns % 2 === 0 ? { width, height } : { width: height, height: width }
  const { clip = { left: 0, top: 0, ...turned } } = options
  const canvas = new OffscreenCanvas(clip.width, clip.height)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('The picture is too large.')
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.translate(turned.width / 2 - clip.left, turned.height / 2 - clip.top)
  context.rotate((quarterTurns * Math.PI) / 2)
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, -width / 2, -height / 2, width, height)
  picture.close()
  return canvas.convertToBlob({ type: 'image/jpeg', quality })
}
