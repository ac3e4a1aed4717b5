import type { QorId, QorJsonValue } from '../../../json/qor_json'
import { kind, qorModel } from '../../../json/qor_model'
import { VideoModel } from '../model/video_model'

const paperId = kind.orElse(kind.id, 0)

const SentData = qorModel({
  resourceSource: kind.required(kind.text),
  /** Proposed for a new answer video. */
  name: kind.text,
  /** The answer videos whose titles are taken. */
  list: kind.list(VideoModel),
  showName: kind.named(['showName', 'seqName'], kind.lenient.text),
  /** The question, as HTML. */
  content: kind.text,
  totalSeq: kind.int,
  userId: kind.orElse(kind.id, 0),
  userName: kind.text,
})

/** What a recording is about. */
export type RecordBoardData = ReturnType<typeof SentData> & { examPaperId: QorId }

export function RecordBoardData(value: QorJsonValue | undefined): RecordBoardData {
  const [data, sent] = [SentData(value), kind.map(value)]
  const isClasswork = data.resourceSource !== 'EXAM_CENTER' && 'classworkId' in sent
  const id = sent[isClasswork ? 'classworkId' : 'examPaperId']
  return { ...data, examPaperId: isAnswerVideo(data) ? 0 : paperId(id) }
}

/** Such a film is named and handed back. Any other is an explanation, and is uploaded. */
export function isAnswerVideo({ resourceSource }: { resourceSource: string }): boolean {
  return resourceSource === 'ANSWER_QUESTION_VIDEO_LIST'
}

export interface TchRecordBoardArguments {
  arguments: RecordBoardData
  /** The teacher leaves an explanation, with or without a film. */
  callBack: () => void
  /** The pictures of the conversation. */
  askUrls?: readonly string[]
  /** Gets the path of the named answer video. */
  recordCallback?: (path: string) => void
}

export interface StuNoteBoardArguments {
  /** The pictures of the student's answer. */
  imageUrls?: readonly string[]
  askUrls?: readonly string[]
  /** Gets a PNG, a film, or neither. When it can't take the picture and rejects, the page stays. */
  callBack?: (image?: Uint8Array, videoPath?: string) => void | Promise<void>
}
