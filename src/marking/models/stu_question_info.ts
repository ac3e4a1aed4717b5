import { makeAutoObservable, observableRef } from 'mobx'
import { sumScores } from '../../common/format/exact_numbers'
import { MarkingUtils } from '../../common/media/marking_utils'
import { areSamePictures } from '../../common/media/unsigned_address'
import type { QorId, QorJsonMap } from '../../json/qor_json'
import { ZVClickInfo } from '../../whiteboard/zv_click_info'
import { traceUrlOf } from '../../whiteboard/zv_stroke_upload'
import type {
  MarkingClickType,
  MarkingDefaultValue,
  MarkingSetting,
  MarkingSettingValues,
} from './marking_setting'
import type { PaperType } from './paper_type'
import { isFillBlank } from './question_type'
import { isSameScore, readScore } from '../controls/scores/score_text'
import { StuQuestionItemInfo } from './stu_question_item_info'
import { kind, qorModel, type QorRead } from '../../json/qor_model'

/** The addresses of an answer's pictures travel as one text. */
const separator = '@##@'

/** A label of the server for problem papers: a part of the answer lies outside the picture. */
const incompletePicture = 2

/** What an earlier marker gave the same answer. */
const TeacherMarkingInfo = qorModel({
  teacherName: kind.text,
  score: readScore,
  itemScores: kind.whole(readScore),
})
export type TeacherMarkingInfo = QorRead<typeof TeacherMarkingInfo>

/** An answer as the server sends it. */
export const StuQuestionRecord = qorModel({
  markingMissionDetailId: kind.named(['markingMissionDetailId', 'missionDetailId'], kind.id),
  questionId: kind.id,
  stuQuestionId: kind.id,
  stuUserId: kind.id,
  /** The number of the question as shown, and its place in the paper. */
  seqName: kind.text,
  totalSequence: kind.int,
  questionScore: readScore,
  itemInfoList: kind.required(kind.whole(qorModel({ questionScore: readScore, score: readScore }))),
  itemShowNames: kind.whole(kind.lenient.text),
  cutQuestion: kind.flag,
  /** The pictures of the answer and of the whole sheet. */
  stuAnswerImgUrl: kind.text,
  stuExampaperImgUrl: kind.text,
  stuAnswerFlag: kind.text,
  /** Why the answer was sent back, and who had marked or arbitrated it. */
  comment: kind.text,
  markingTeacherName: kind.text,
  backArbitratorName: kind.text,
  teacherMarkingInfos: kind.list(TeacherMarkingInfo),
  /** A problem paper: who reported it, and why. */
  exception: kind.flag,
  submitUser: kind.text,
  exceptionMessage: kind.text,
  exceptionLabelCode: kind.lenient.number,
  exceptionIds: kind.whole(kind.any),
  tchMarkingImgUrl: kind.text,
  tchMarkingDataUrl: kind.text,
  clickInfo: kind.map,
})
export type StuQuestionRecord = QorRead<typeof StuQuestionRecord>

export type StuAnswers = readonly StuQuestionInfo[]

/** One student's answer to one question, with everything that the teacher gives it. */
export class StuQuestionInfo {
  /** As it was loaded. What the teacher can change has a field of its own. */
  readonly record: StuQuestionRecord
  /** The result is saved under it. */
  readonly markingMissionDetailId: QorId
  readonly questionTypeCode: string
  /** The question's place in its group. */
  readonly indexSection: number
  readonly itemInfoList: readonly StuQuestionItemInfo[]
  /** "EXCELLENT", "TYPICAL_MISTAKE" or empty. */
  stuAnswerFlag: string

  /** It is a problem paper. */
  exception: boolean
  /** The reason and comment of a report that goes out with the next submission. */
  messageLabel = ''
  exceptionComment = ''

  /** What is left of an earlier marking: its picture, its strokes, its click marks. */
  tchMarkingImgUrl: string
  tchMarkingDataUrl: string
  clickInfo: QorJsonMap
  /** The teacher marks it anew, or in another way than before. */
  private isBegunAnew = false
  /** It has left the screen until the server tells whether it has a report. */
  isTakenAway = false
  /** The strokes that were not submitted yet, as a document. */
  strokeFile = ''

  /** The picture that the teacher chose in place of a wrong one. */
  replacementMarkingMissionDetailId: QorId | undefined = undefined
  private replacementImgUrl = ''
  /** `besides`, as the server has it. */
  private settled: string

  constructor(record: StuQuestionRecord, questionTypeCode = '', indexSection = 0) {
    this.record = record
    this.markingMissionDetailId = record.markingMissionDetailId
    this.questionTypeCode = questionTypeCode
    this.indexSection = indexSection
    this.itemInfoList = record.itemInfoList.map(
      ({ questionScore, score }, index) => new StuQuestionItemInfo(index, questionScore, score),
    )
    this.stuAnswerFlag = record.stuAnswerFlag
    this.exception = record.exception
    this.tchMarkingImgUrl = record.tchMarkingImgUrl
    this.tchMarkingDataUrl = record.tchMarkingDataUrl
    this.clickInfo = record.clickInfo
    this.settled = this.besides(this.strokeFile)
    makeAutoObservable(this, { record: false, clickInfo: observableRef }, { autoBind: true })
  }

  /** As excellent, or as a typical mistake. */
  get canBeFlagged(): boolean {
    return !this.record.cutQuestion && !isFillBlank(this.questionTypeCode)
  }

  /**
   * What differs from the question's setting while a saved result goes on as it was marked. Clicks would
   * replace a score that they don't make up.
   */
  ownWay({ appealType, clickType }: MarkingSetting): MarkingSettingValues {
    if (this.isOpen || this.isBegunAnew) return {}
    if (this.clickType) return { appealType: 'click', clickType: this.clickType }
    const start = clickType === 'sub' ? this.record.questionScore : '0'
    const isMadeUp = isSameScore(this.loadedScore, start)
    return appealType === 'click' && !isMadeUp ? { appealType: 'score' } : {}
  }

  /** How an earlier marking was clicked together. Undefined: it has no click marks. */
  private get clickType(): MarkingClickType | undefined {
    const [mark] = ZVClickInfo.texts(this.clickInfo)
    if (mark === undefined) return undefined
    return mark.startsWith('+') ? 'plus' : 'sub'
  }

  /** The server has a result, and would get the same again. It waits for that if it has sent the answer back. */
  get isAsItCame(): boolean {
    return !this.isOpen && !this.isChanged && !this.isBegunAnew && !this.isSentBack
  }

  /** Its comment says why, and may stay when it has been marked again. */
  get isSentBack(): boolean {
    return this.record.comment !== '' && !this.record.exception
  }

  /** The pictures for the board: the answer, or what an earlier marking made of it. */
  boardImageUrls(paperType: PaperType): string[] {
    if (this.replacementImgUrl) return splitImageUrls(this.replacementImgUrl)
    const urls = this.tchMarkingImgUrl || this.record.stuAnswerImgUrl
    const isCut = paperType === 'exception' && this.record.exceptionLabelCode === incompletePicture
    return splitImageUrls(urls).map((url) => (isCut ? MarkingUtils.getOriginImgUrl(url) : url))
  }

  /** The strokes for the board. */
  get traceUrl(): string {
    return traceUrlOf(this)
  }

  get totalScore(): string {
    return sumScores(this.itemInfoList.map(({ score }) => score))
  }

  /** What the server had when it was loaded. */
  get loadedScore(): string {
    return sumScores(this.record.itemInfoList.map(({ score }) => score))
  }

  get isScored(): boolean {
    return this.itemInfoList.every(({ score }) => score !== '')
  }

  /** By the teacher, who is to look again at the old score of what was sent back. */
  isScoredByTeacher(isMarked: boolean): boolean {
    return this.itemInfoList.every(({ isGiven, isScoredByTeacher }) =>
      isMarked && !this.isSentBack ? isScoredByTeacher : isGiven,
    )
  }

  private get hasGivenScore(): boolean {
    return this.itemInfoList.some(({ isGiven }) => isGiven)
  }

  /** The server had no result when it was loaded. */
  get isOpen(): boolean {
    return this.record.itemInfoList.every(({ score }) => score === '')
  }

  get isWithinFullScore(): boolean {
    return this.itemInfoList.every(
      ({ score, questionScore }) => Number(score) <= Number(questionScore),
    )
  }

  /** The teacher gave it something that was not submitted. Strokes on the board are the board's. */
  get isChanged(): boolean {
    return this.isChangedWith(this.strokeFile)
  }

  /** The same while these strokes lie on the board. */
  isChangedWith(strokeFile: string): boolean {
    const isScored = this.itemInfoList.some(({ isChanged }) => isChanged)
    return isScored || this.besides(strokeFile) !== this.settled
  }

  /** What the teacher can give it beside scores. */
  private besides(strokeFile: string): string {
    const { stuAnswerFlag, exception, messageLabel } = this
    const picture = this.replacementMarkingMissionDetailId
    return [stuAnswerFlag, exception, messageLabel, picture, strokeFile].join()
  }

  /** The server has all of it. */
  settle(): void {
    this.settled = this.besides(this.strokeFile)
    for (const item of this.itemInfoList) item.settle()
  }

  /** No reply came to a save, or the server's zeros are those of a report. */
  forgetSaved(): void {
    for (const item of this.itemInfoList) item.forgetSaved()
  }

  setItemScore(indexRow: number, score: string): void {
    this.itemInfoList[indexRow]?.setScore(score)
  }

  setFlag(flag: string): void {
    this.stuAnswerFlag = flag
  }

  setAllScores(score: 'full' | '0'): void {
    for (const item of this.itemInfoList)
      item.setScore(score === 'full' ? item.questionScore : score)
  }

  updateScoreWithDefaultSetting(
    defaultValue: MarkingDefaultValue,
    defaultScoreValue: string,
    onlyEmpty: boolean,
  ): void {
    for (const item of this.itemInfoList) {
      if (onlyEmpty && item.score !== '') continue
      const { score, questionScore } = item
      const values = {
        none: '',
        right: questionScore,
        wrong: '0',
        score: defaultScoreValue || score,
      }
      item.beginWith(values[defaultValue])
    }
  }

  /** The report goes out with the next submission. Without a label, the server has it already. */
  reportAsProblem(messageLabel: string, comment: string): void {
    this.setAllScores('0')
    this.exception = true
    this.messageLabel = messageLabel
    this.exceptionComment = comment
  }

  /** It is scored after all: the zeros of the report were no scores. */
  withdrawReport(): void {
    this.emptyScores()
    // without a label, the server has the report already
    if (!this.messageLabel) this.forgetSaved()
    this.exception = false
    this.messageLabel = ''
    this.exceptionComment = ''
  }

  /** `imageUrls` and `missionDetailId` belong to the student's answer that has the right picture. */
  replacePicture(imageUrls: readonly string[], missionDetailId: QorId): void {
    this.replacementImgUrl = imageUrls.join(separator)
    this.replacementMarkingMissionDetailId = missionDetailId
  }

  // What lies on the board stays with the answer while another one is there

  /** Without any, those of an earlier marking have all been taken back. */
  keepStrokes(strokeFile: string): void {
    this.strokeFile = strokeFile
    if (strokeFile === '') this.tchMarkingDataUrl = ''
  }

  keepClicks(clickInfo: QorJsonMap): void {
    this.clickInfo = clickInfo
  }

  /**
   * What `before` was given fits: the sheet was not scanned anew, and its items have the same full
   * scores. The cut-outs don't tell, since a list has others.
   */
  continues({ record }: StuQuestionInfo): boolean {
    const sheet = splitImageUrls(this.record.stuExampaperImgUrl)
    const former = splitImageUrls(record.stuExampaperImgUrl)
    // not every reply names the sheet
    const isNamed = sheet.length > 0 && former.length > 0
    const isScannedAnew = isNamed && !areSamePictures(sheet, former)
    return !isScannedAnew && fullScoresOf(this.record) === fullScoresOf(record)
  }

  /**
   * Goes on with work on the same answer that was not submitted. What an answer began with belongs to
   * the way in which it was marked then.
   */
  resume(before: StuQuestionInfo): void {
    // a report has given up another way to score in which there was no score yet
    if (!before.isTakenAway || before.hasGivenScore) {
      if (before.isBegunAnew) this.clearScores()
      this.clickInfo = before.clickInfo
      // what was cleared of an earlier marking has come again
      this.tchMarkingImgUrl = before.tchMarkingImgUrl && this.tchMarkingImgUrl
      this.tchMarkingDataUrl = before.tchMarkingDataUrl && this.tchMarkingDataUrl
    }
    this.replacementImgUrl = before.replacementImgUrl
    this.replacementMarkingMissionDetailId = before.replacementMarkingMissionDetailId
    this.stuAnswerFlag = before.stuAnswerFlag
    this.strokeFile = before.strokeFile
    const { messageLabel, exceptionComment, itemInfoList } = before
    if (messageLabel) this.reportAsProblem(messageLabel, exceptionComment)
    for (const { indexRow, score, isGiven } of itemInfoList)
      if (isGiven) this.setItemScore(indexRow, score)
  }

  /** Forgets an earlier marking, so that the next submission replaces all of it. */
  clearMarking(): void {
    this.clearScores()
    if (this.messageLabel) this.withdrawReport()
    this.tchMarkingImgUrl = ''
    this.tchMarkingDataUrl = ''
    this.strokeFile = ''
    this.stuAnswerFlag = ''
  }

  /** Click marks are scores too. */
  clearScores(): void {
    this.emptyScores()
    this.forgetOwnWay()
  }

  emptyScores(): void {
    for (const item of this.itemInfoList) item.beginWith('')
  }

  /** When nothing was given in another way to score, what the server has comes back. */
  giveUpStart(): void {
    if (this.hasGivenScore) return
    for (const item of this.itemInfoList) item.giveUpStart()
  }

  /** Its click marks go, and the question's setting holds for it. */
  forgetOwnWay(): void {
    this.isBegunAnew = true
    this.clickInfo = ZVClickInfo.clear(this.clickInfo)
  }
}

function fullScoresOf({ itemInfoList }: StuQuestionRecord): string {
  return itemInfoList.map(({ questionScore }) => Number(questionScore)).join()
}

export function splitImageUrls(urls: string): string[] {
  return urls.split(separator).filter(Boolean)
}
