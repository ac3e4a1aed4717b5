interface JpegOptions {
  /** From 0 to 1. */
  quality: number
  scale?: number
  /** To the right. */
  quarterTurns?: number
}

/** Uses the picture up. What is transparent becomes white. */
export function jpegOf(picture: ImageBitmap, options: JpegOptions): Promise<Blob> {
  const { quality, scale = 1, quarterTurns = 0 } = options
  const width = Math.round(picture.width * scale)
  const height = Math.round(picture.height * scale)
  const canvas =
    quarterTurns % 2 === 0 ? new OffscreenCanvas(width, height) : new OffscreenCanvas(height, width)
  const context = canvas.getContext('2d')
  if (!context) throw new Error('The picture is too large.')
  context.fillStyle = 'white'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.translate(canvas.width / 2, canvas.height / 2)
  context.rotate((quarterTurns * Math.PI) / 2)
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, -width / 2, -height / 2, width, height)
  picture.close()
  return canvas.convertToBlob({ type: 'image/jpeg', quality })
}
