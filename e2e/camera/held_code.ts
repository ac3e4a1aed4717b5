import { rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { encodeQR } from 'qr'
import { mediaFlags } from '../browser'

const width = 1280
const height = 720
/** The camera of this worker's browser plays this film of one frame, and reads it anew each time. */
const film = join(tmpdir(), `camera-${process.pid}.y4m`)

/** `test.use({ browserFlags: codeCamera })`: a camera that sees what `holdBeforeCamera` is given. */
export const codeCamera = [...mediaFlags.camera, `--use-file-for-fake-video-capture=${film}`]

/** Holds a QR code before the camera, also before one that is on. Without a text: an empty wall. */
export function holdBeforeCamera(text?: string): void {
  const brightness = Buffer.alloc(width * height, 200)
  const modules = text === undefined ? [] : encodeQR(text, 'raw')
  const size = Math.floor(300 / modules.length)
  const left = Math.floor((width - size * modules.length) / 2)
  const top = Math.floor((height - size * modules.length) / 2)
  for (let y = 0; y < size * modules.length; y++) {
    modules[Math.floor(y / size)]?.forEach((isDark, column) => {
      const start = (top + y) * width + left + column * size
      if (isDark) brightness.fill(40, start, start + size)
    })
  }
  const head = Buffer.from(`YUV4MPEG2 W${width} H${height} F15:1 Ip A1:1 C420jpeg\nFRAME\n`)
  const grey = Buffer.alloc((width * height) / 2, 128)
  // in place: a film that is empty for a moment ends the browser's camera
  writeFileSync(film, Buffer.concat([head, brightness, grey]), { flag: 'r+' })
}

writeFileSync(film, '')
holdBeforeCamera()
process.on('exit', () => rmSync(film, { force: true }))
