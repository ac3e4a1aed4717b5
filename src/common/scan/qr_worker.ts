// Gets a frame of the camera, and answers with the text of a code in it, or with nothing.
// Without a frame it ends.
import { decodeQR } from 'qr/decode.js'

/** A code in the frame on the screen has pixels enough at this size. */
const longestSide = 1280
const context = new OffscreenCanvas(1, 1).getContext('2d', { willReadFrequently: true })

addEventListener('message', ({ data: frame }: MessageEvent<VideoFrame | undefined>) => {
  if (!frame) {
    close()
    return
  }
  postMessage(textIn(frame))
  frame.close()
})

function textIn(frame: VideoFrame): string | undefined {
  if (!context) return undefined
  const { canvas } = context
  const scale = Math.min(1, longestSide / Math.max(frame.displayWidth, frame.displayHeight))
  canvas.width = frame.displayWidth * scale
  canvas.height = frame.displayHeight * scale
  try {
    context.drawImage(frame, 0, 0, canvas.width, canvas.height)
    return decodeQR(context.getImageData(0, 0, canvas.width, canvas.height), { timeLimit: 100 })
  } catch {
    return undefined
  }
}
