import { createHash, randomBytes, randomUUID } from 'node:crypto'
import type { QorJsonMap } from '../../src/json/qor_json'
import type { SandboxState } from '../school/sandbox_state'
import { Refusal } from '../server/refusal'
import type { ObjectStorage } from '../storage/object_storage'
import { type ClipName, clipPath, clips } from './clips'

/** A video of the video-on-demand service. Plans and homework name it by its id. */
export interface StoredVideo {
  videoId: string
  title: string
  /** 0 for an upload: nobody here looks into the file. */
  seconds: number
  tracks: { definition: string; path: string }[]
}

const authLife = 100_000
export const uploadFolder = 'vod/uploads/'

/** The video-on-demand service: its videos, and who may play or deliver one. */
export class VideoStore {
  private readonly videos = new Map<string, StoredVideo>()
  private readonly playAuths = new Map<string, { video: StoredVideo; expires: number }>()
  /** By the path that each may write. */
  private readonly uploadAuths = new Map<string, string>()
  private readonly storage: ObjectStorage

  constructor({ storage }: SandboxState) {
    this.storage = storage
  }

  /** A video that shows this clip. The same `key` always gives the same video, and the same id. */
  add(clip: ClipName, title = clips[clip].title, key = `${clip}/${title}`): StoredVideo {
    const videoId = createHash('md5').update(key).digest('hex')
    const { seconds, tracks: definitions } = clips[clip]
    const tracks = definitions.map((one) => ({ definition: one, path: clipPath(clip, one) }))
    if (!this.videos.has(videoId)) this.videos.set(videoId, { videoId, title, seconds, tracks })
    return this.find(videoId)
  }

  find(videoId: string): StoredVideo {
    const found = this.videos.get(videoId)
    if (!found) throw new Refusal('VIDEO_NOT_FOUND', '视频不存在或已被删除')
    return found
  }

  /** An upload is not, until its file has come. */
  isPlayable({ tracks }: StoredVideo): boolean {
    return tracks.every(({ path }) => !path.startsWith(uploadFolder) || this.storage.find(path))
  }

  /** The platform's reply to whoever may play the video. */
  authorise(videoId: string): QorJsonMap {
    const video = this.find(videoId)
    const playAuth = randomBytes(48).toString('base64')
    this.playAuths.set(playAuth, { video, expires: Date.now() + authLife })
    const status = this.isPlayable(video) ? 'Normal' : 'Uploading'
    const videoMeta = { videoId, title: video.title, duration: video.seconds, status }
    return { playAuth, requestId: randomUUID(), videoMeta }
  }

  tracks(origin: string, videoId: string, playAuth: string): QorJsonMap[] {
    const { video, expires = 0 } = this.playAuths.get(playAuth) ?? {}
    if (video?.videoId !== videoId) throw new Refusal('PLAY_AUTH_INVALID', '播放凭证无效')
    if (expires < Date.now()) throw new Refusal('PLAY_AUTH_EXPIRED', '播放凭证已过期')
    if (!this.isPlayable(video)) throw new Refusal('VIDEO_NOT_READY', '视频正在处理中')
    return video.tracks.map(({ definition, path }) => ({
      definition,
      url: this.storage.address(origin, path),
    }))
  }

  createUpload(origin: string, title: string): QorJsonMap {
    const videoId = randomBytes(16).toString('hex')
    const path = `${uploadFolder}${videoId}.mp4`
    const uploadAuth = randomBytes(48).toString('base64')
    this.videos.set(videoId, { videoId, title, seconds: 0, tracks: [{ definition: 'OD', path }] })
    this.uploadAuths.set(path, uploadAuth)
    const uploadAddress = this.storage.address(origin, path)
    return { videoId, uploadAuth, uploadAddress, requestId: randomUUID() }
  }

  /** Why the file may not be written with this header, if it may not. */
  uploadFault(path: string, authorization: string | undefined): string | undefined {
    const uploadAuth = this.uploadAuths.get(path)
    return uploadAuth && authorization === `Bearer ${uploadAuth}` ? undefined : 'InvalidUploadAuth'
  }
}
