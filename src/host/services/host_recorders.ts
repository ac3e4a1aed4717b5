/** The format of a voice recording. `mFormatFlags` 12: signed whole numbers, packed. */
export type HostAudioFormat = {
  mSampleRate: number
  mFormatID: string
  mFormatFlags: number
  mBytesPerPacket: number
  mFramesPerPacket: number
  mBytesPerFrame: number
  mChannelsPerFrame: number
  mBitsPerChannel: number
}

/**
 * A recorder makes one recording at a time. It answers a start with true or 1 when it has started,
 * and a stop with the path once the file is whole, or with nothing when there is none.
 */
export type RecorderCalls<Start> = {
  startRecord: { argument: Start; answer: boolean | number | undefined }
  stopRecord: { argument: undefined; answer: string | undefined }
}

export type AudioRecordCalls = RecorderCalls<[format: HostAudioFormat, path: string]>
export type AudioRecordIncomingCalls = { onAudioError: unknown }

/** A start names the file's path. */
export type ScreenRecordCalls = RecorderCalls<string>

/** Paints what is to be filmed over the whole of a canvas. */
export type FilmPainter = (context: CanvasRenderingContext2D) => void

/** Why a film has ended by itself: the user has ended the sharing, or the microphone is gone. */
export type ScreenRecordEnd = 'sharing' | 'microphone'
/** A host may have other reasons, and need not name them. */
export type ScreenRecordIncomingCalls = { onRecordEnd: unknown }
