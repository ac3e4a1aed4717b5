import { makeAutoObservable, observableRef, observableStruct } from 'mobx'
import { decimalText } from '../../../common/format/exact_numbers'
import { areSamePictures } from '../../../common/media/unsigned_address'
import type { QorId } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { readScore } from '../../../marking/controls/scores/score_text'
import { shortScore } from '../../../marking/controls/scores/score_values'
import type { HomeworkMarkingRecord } from '../../../net/qor_homework_net'
import { traceUrlOf } from '../../../whiteboard/zv_stroke_upload'
import { PictureTurns } from './picture_turns'
import { rotateImageUrl } from './rotate_image_url'

const score = kind.into(readScore, shortScore)

/** An answer as the server sends it. Scores are decimal texts, empty where there is none. */
export const HomeworkAnswerRecord = qorModel({
  totalSeq: kind.named(['totalSeq', 'questionSeq'], kind.int),
  questionName: kind.text,
  /** Empty: the question has no points, and `correctFlag` holds the verdict. */
  questionScore: score,
  stuScore: score,
  correctFlag: score,
  /** The result is saved under it. */
  id: kind.named(['homeWorkStudentAnswerId', 'missionId'], kind.orElse(kind.id, 0)),
  /** Of an answer that was handed out: its mission's. */
  missionId: kind.optional(kind.id),
  stuUserId: kind.orElse(kind.id, 0),
  stuName: kind.text,
  stuClassName: kind.text,
  stuGradeName: kind.text,
  stuAnswerImgUrls: kind.named('stuAnswerImgUrl', kind.addresses),
  /** What is left of an earlier marking: its pictures, its strokes. */
  tchMarkingImgUrls: kind.named('tchMarkingImgUrl', kind.addresses),
  tchMarkingDataUrl: kind.text,
  /** A problem paper: the code of the reason, and who reported it. */
  exceptionMessage: kind.text,
  submitUserName: kind.text,
})
export type HomeworkAnswerRecord = QorRead<typeof HomeworkAnswerRecord>

type Pictures = Record<'stuAnswerImgUrls' | 'tchMarkingImgUrls', readonly string[]>

/** The pictures for the board: the answer, or what an earlier marking made of it. */
export function imageUrlsOf({ stuAnswerImgUrls, tchMarkingImgUrls }: Pictures): readonly string[] {
  return tchMarkingImgUrls.length > 0 ? tchMarkingImgUrls : stuAnswerImgUrls
}

/** The points, or the verdict where there are none. */
export function sentScoreOf(record: HomeworkAnswerRecord): string {
  return record.questionScore ? record.stuScore : record.correctFlag
}

/** What an answer is on the screen by. Its own record may name it otherwise, or not at all. */
export interface HomeworkAnswerPlace {
  /** Of its mission. */
  readonly missionDetailIds: readonly QorId[]
  readonly totalSeq: number
  /** By student only. */
  readonly stuId: QorId | undefined
}

/** One student's answer to one question, with everything that the teacher gives it. */
export class HomeworkMarkingStuQuestionInfoModel {
  /** As it was loaded. What the teacher can change has a field of its own. */
  readonly record: HomeworkAnswerRecord
  /** Where it was shown last: it is read and found again by that. */
  place: HomeworkAnswerPlace = { missionDetailIds: [], totalSeq: 0, stuId: undefined }
  /** The points or, where there are none, "1" for right, "2" for half right, "0" for wrong. Empty: none. */
  score: string
  /** The same as the server has it. */
  savedScore: string
  /** What new work came with, such as 0: nobody has given it. Empty once it is saved. */
  startScore: string
  stuAnswerImgUrls: readonly string[]
  tchMarkingImgUrls: readonly string[]
  tchMarkingDataUrl: string
  /** The strokes that were not submitted yet, as a document. */
  strokeFile = ''
  turns: PictureTurns
  /** The address of the strokes that the server has. */
  private savedDataUrl: string
  /** The student's answer whose pictures the teacher chose in place of wrong ones. */
  replacementMarkingMissionDetailId: QorId | undefined = undefined

  constructor(record: HomeworkAnswerRecord, startScore = '') {
    const sent = sentScoreOf(record)
    this.record = record
    this.startScore = startScore
    this.savedScore = sent === startScore ? '' : sent
    this.score = this.savedScore
    this.stuAnswerImgUrls = record.stuAnswerImgUrls
    this.tchMarkingImgUrls = record.tchMarkingImgUrls
    this.tchMarkingDataUrl = record.tchMarkingDataUrl
    this.savedDataUrl = record.tchMarkingDataUrl
    this.turns = new PictureTurns(imageUrlsOf(record))
    makeAutoObservable(this, {
      record: false,
      place: false,
      stuAnswerImgUrls: observableStruct,
      tchMarkingImgUrls: observableRef,
      turns: false,
    })
  }

  /** Undefined: the question is right or wrong. */
  get fullScore(): string | undefined {
    return this.record.questionScore || undefined
  }

  get imageUrls(): readonly string[] {
    return imageUrlsOf(this)
  }

  /** The server had no result when it was loaded or saved last. */
  get isOpen(): boolean {
    return this.savedScore === ''
  }

  /** It has another result than the server, other strokes or another picture. */
  get isChanged(): boolean {
    return this.isChangedWith(traceUrlOf(this))
  }

  /** The same if these were its strokes. */
  isChangedWith(traceUrl: string): boolean {
    return (
      this.score !== this.savedScore ||
      traceUrl !== this.savedDataUrl ||
      this.replacementMarkingMissionDetailId !== undefined
    )
  }

  /** The score as it is saved. */
  get result(): Pick<HomeworkMarkingRecord, 'correctFlag' | 'stuScore' | 'itemScores'> {
    const given = Number(this.score)
    if (!this.fullScore) return { correctFlag: given, stuScore: given, itemScores: [given] }
    const stuScore = decimalText(given, { decimalLength: 1, keepZeros: true })
    const correctFlag = given === Number(this.fullScore) ? 1 : given === 0 ? 0 : 2
    return { correctFlag, stuScore, itemScores: [stuScore] }
  }

  /** Its pictures may have been signed anew since it was loaded, and the old addresses fail some day. */
  renewAddresses({ stuAnswerImgUrls }: HomeworkAnswerRecord): void {
    if (areSamePictures(this.stuAnswerImgUrls, stuAnswerImgUrls))
      this.stuAnswerImgUrls = stuAnswerImgUrls
  }

  setScore(given: string): void {
    this.score = given
  }

  /** What lies on the board stays with the answer while another one is there. */
  keepStrokes(strokeFile: string): void {
    this.strokeFile = strokeFile
    this.tchMarkingDataUrl = ''
  }

  /** "重批" */
  clearMarking(): void {
    this.score = ''
    this.keepStrokes('')
  }

  /** No stroke of before fits any more. */
  rotate(indexes: readonly number[], degrees: number): void {
    const turned = this.imageUrls.map((url, index) => {
      if (!indexes.includes(index)) return url
      this.turns.add(index, degrees)
      return rotateImageUrl(url, degrees)
    })
    if (this.tchMarkingImgUrls.length > 0) this.tchMarkingImgUrls = turned
    else this.stuAnswerImgUrls = turned
    this.keepStrokes('')
  }

  /** `id` is the student's answer that has these pictures. */
  replacePictures(imageUrls: readonly string[], id: QorId): void {
    this.stuAnswerImgUrls = imageUrls
    this.tchMarkingImgUrls = []
    this.turns = new PictureTurns(imageUrls)
    this.replacementMarkingMissionDetailId = id
    this.keepStrokes('')
  }

  /** The server has the result, with the strokes at this address. */
  saved(markingDataUrl: string): void {
    this.savedScore = this.score
    this.startScore = ''
    this.strokeFile = ''
    this.tchMarkingDataUrl = markingDataUrl
    this.savedDataUrl = markingDataUrl
    this.replacementMarkingMissionDetailId = undefined
    this.turns.saved()
  }
}
