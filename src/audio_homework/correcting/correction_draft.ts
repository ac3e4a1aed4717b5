import { makeAutoObservable, observableShallow } from 'mobx'
import { OssManager, type OssUpload } from '../../common/upload/oss_manager'
import type { QorJsonMap } from '../../json/qor_json'
import type { CorrectionRecord } from '../correction_record'
import type { PIHTchAudioModel } from '../recording/pih_tch_audio_model'

export const maxVoices = 3
export const maxCommentLength = 400

/** `preview` shows the saved correction, `correct` edits it. */
export type AHCorrectState = 'correct' | 'preview'

/** A picture that the teacher has drawn on. */
export interface PIHTchImageModel {
  /** Empty until it is uploaded. */
  url: string
  /** Of one that was drawn during this visit. */
  readonly imageData?: Blob
}

/** One student's homework and the correction that is being made of it: they come and go together. */
export class CorrectionDraft<R extends CorrectionRecord = CorrectionRecord> {
  readonly record: R
  mode: AHCorrectState
  level: number | undefined
  commentText: string
  voices: PIHTchAudioModel[]
  images: PIHTchImageModel[]
  private isEdited = false

  constructor(record: R, voices: PIHTchAudioModel[], imageUrls: readonly string[]) {
    this.record = record
    this.mode = record.level === undefined ? 'correct' : 'preview'
    this.level = record.level
    this.commentText = record.tchComment
    this.voices = voices
    this.images = imageUrls.map((url) => ({ url }))
    makeAutoObservable(
      this,
      { record: false, voices: observableShallow, images: observableShallow },
      { autoBind: true },
    )
  }

  get isCorrecting(): boolean {
    return this.mode === 'correct'
  }

  /** Nothing but spaces is no comment. */
  get tchComment(): string {
    return this.commentText.replaceAll(' ', '') === '' ? '' : this.commentText
  }

  get hasUnsavedWork(): boolean {
    const hasFiles =
      this.voices.some(({ localExist }) => localExist) ||
      this.images.some(({ imageData }) => imageData)
    return this.isEdited && (this.level !== undefined || this.tchComment !== '' || hasFiles)
  }

  reCorrect(): void {
    this.mode = 'correct'
  }

  chooseLevel(level: number): void {
    this.level = level
    this.isEdited = true
  }

  write(text: string): void {
    this.commentText = text
    this.isEdited = true
  }

  /** Only if it fits as a whole. */
  append(text: string): void {
    const longer = this.commentText + text
    if (longer.length <= maxCommentLength) this.write(longer)
  }

  /** After an attempt to record it; a failed one adds nothing. */
  addVoice(voice: PIHTchAudioModel): void {
    if (!voice.localExist || this.voices.includes(voice)) return
    this.voices.push(voice)
    this.isEdited = true
  }

  deleteVoice(voice: PIHTchAudioModel): void {
    this.voices = this.voices.filter((one) => one !== voice)
    this.isEdited = true
    void voice.deleteAudio()
  }

  addImage(imageData: Blob): void {
    this.images.push({ url: '', imageData })
    this.isEdited = true
  }

  deleteImage(image: PIHTchImageModel): void {
    this.images = this.images.filter((one) => one !== image)
    this.isEdited = true
  }

  /** Whether every file has its address now. A file keeps it, so a second try sends none twice. */
  async upload(): Promise<boolean> {
    const voices = this.voices.filter(({ tchVoiceUrl }) => tchVoiceUrl === '')
    const recordings = voices.map(({ localPath }) => localPath)
    const voiceUrls = await uploadAll({ files: recordings, resourceType: 'AUDIO', suffix: 'mp3' })
    if (!voiceUrls) return false
    for (const [at, voice] of voices.entries()) voice.setAddress(voiceUrls[at] ?? '')
    const images = this.images.filter(({ url }) => url === '')
    const drawings = images.flatMap(({ imageData }) => imageData ?? [])
    const imageUrls = await uploadAll({ files: drawings, resourceType: 'IMAGE', suffix: 'png' })
    if (!imageUrls) return false
    for (const [at, image] of images.entries()) image.url = imageUrls[at] ?? ''
    return true
  }

  /** What both kinds of homework save, once all is uploaded. */
  toJson(): QorJsonMap {
    return {
      tchVoiceUrl: this.voices.map(({ tchVoiceUrl }) => tchVoiceUrl),
      tchComment: this.tchComment,
      level: this.level ?? null,
      homeworkStudentId: this.record.homeworkStudentId,
    }
  }

  /** The student is left, saved or not: the recordings on the device are needed no more. */
  discard(): void {
    for (const voice of this.voices) if (voice.localExist) void voice.deleteAudio()
  }
}

async function uploadAll(upload: Omit<OssUpload, 'ossPrefixType'>): Promise<string[] | undefined> {
  if (upload.files.length === 0) return []
  return OssManager.uploadFiles_v2({ ...upload, ossPrefixType: 'HOLIDAY_TASK', showToast: false })
}
