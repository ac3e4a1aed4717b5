/** One uploaded file that goes with a reply to a student. */
export class MediaDTO {
  readonly type: 'IMAGE' | 'AUDIO' | 'VIDEO'
  readonly url: string
  /** The length of a recording in whole seconds. */
  readonly uploadTime: number

  constructor(type: MediaDTO['type'], url: string, uploadTime = 0) {
    this.type = type
    this.url = url
    this.uploadTime = uploadTime
  }

  /** The file's name without its ending. */
  get name(): string {
    const file = this.url.slice(this.url.lastIndexOf('/') + 1)
    return file.replace(/\.[^.]*$/, '')
  }

  /** As the server takes it: it expects the length under another name, and a 0 in its place. */
  toJson() {
    const { name, type, uploadTime, url } = this
    return { name, type, totalSec: uploadTime, uploadTime: 0, url }
  }
}
