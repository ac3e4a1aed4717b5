/** Videos that lie on the device, by the address under which the page reads them. */
export class VideoUtils {
  /** In whole seconds. Rejects when the file can't be read as a video. */
  static async getVideoDuration(url: string): Promise<number> {
    const video = document.createElement('video')
    video.preload = 'metadata'
    video.src = url
    try {
      await happened(video, 'loadedmetadata')
      if (video.duration === Infinity) {
        // what the browser has recorded itself tells its length only at its end
        video.currentTime = Number.MAX_SAFE_INTEGER
        await happened(video, 'durationchange')
      }
      return Math.floor(video.duration)
    } finally {
      video.removeAttribute('src')
      video.load()
    }
  }
}

/** Looks at a video before it is uploaded. */
export class VideoProcessor {
  /** The video to upload: the file as it is, or undefined when it can't be read as a video. */
  static async compressVideo(url: string): Promise<string | undefined> {
    try {
      await VideoUtils.getVideoDuration(url)
      return url
    } catch {
      return undefined
    }
  }
}

function happened(video: HTMLVideoElement, event: 'loadedmetadata' | 'durationchange') {
  return new Promise((resolve, reject) => {
    video.addEventListener(event, resolve, { once: true })
    video.addEventListener('error', () => reject(new Error(video.error?.message)), { once: true })
  })
}
