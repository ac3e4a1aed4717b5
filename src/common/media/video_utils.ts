import { host } from '../../host/current_host'

/** Videos that lie on the device, by their paths. */
export class VideoUtils {
  /** In whole seconds. Rejects when the file can't be read as a video. */
  static async getVideoDuration(path: string): Promise<number> {
    const reading = new AbortController()
    const video = document.createElement('video')
    video.preload = 'metadata'
    video.src = await host().files.address(path, reading.signal)
    try {
      return Math.floor(await durationOf(video))
    } finally {
      video.removeAttribute('src')
      video.load()
      reading.abort()
    }
  }
}

/** Looks at a video before it is uploaded. */
export class VideoProcessor {
  /** The video to upload: the file as it is, or undefined when it can't be read as a video. */
  static async compressVideo(path: string): Promise<string | undefined> {
    try {
      await VideoUtils.getVideoDuration(path)
      return path
    } catch {
      return undefined
    }
  }
}

/** In seconds, of a video that has just been given its source. Rejects when that can't be read. */
export async function durationOf(video: HTMLVideoElement): Promise<number> {
  await happened(video, 'loadedmetadata')
  if (video.duration === Infinity) {
    // what the browser has recorded itself tells its length only at its end
    video.currentTime = Number.MAX_SAFE_INTEGER
    await happened(video, 'durationchange')
  }
  return video.duration
}

function happened(video: HTMLVideoElement, event: 'loadedmetadata' | 'durationchange') {
  return new Promise((resolve, reject) => {
    video.addEventListener(event, resolve, { once: true })
    video.addEventListener('error', () => reject(new Error(video.error?.message)), { once: true })
  })
}
