import { makeAutoObservable, observableRef } from 'mobx'
import { MarkingUtils } from '../../common/media/marking_utils'
import type { QorId, QorJsonMap, QorJsonValue } from '../../json/qor_json'
import {
  qorNoNullList,
  qorNoNullMap,
  qorNoNullValue,
  qorRequiredValue,
} from '../../json/qor_no_null_value'
import { ZVClickInfo } from '../../whiteboard/zv_click_info'
import type { MarkingClickType, MarkingDefaultValue } from './marking_setting'
import type { PaperType } from './paper_type'
import { isFillBlank } from './question_type'
import { readScore, sumScores } from './score_text'
import { StuQuestionItemInfo } from './stu_question_item_info'
import { TeacherMarkingInfo } from './teacher_marking_info'

/** The addresses of an answer's pictures travel as one text. */
const separator = '@##@'

/** A label of the server for problem papers: a part of the answer lies outside the picture. */
const incompletePicture = 2

/** One student's answer to one question, with everything that the teacher gives it. */
export class StuQuestionInfo {
  /** The result is saved under it. */
  readonly markingMissionDetailId: QorId
  readonly questionId: QorId
  readonly questionTypeCode: string
  /** The question's place in its group. */
  readonly indexSection: number
  readonly stuQuestionId: QorId
  readonly stuUserId: QorId
  /** The number of the question as shown, and its place in the paper. */
  readonly seqName: string
  readonly totalSequence: number
  /** The full score. */
  readonly questionScore: string
  readonly itemInfoList: readonly StuQuestionItemInfo[]
  readonly itemShowNames: readonly string[]
  readonly cutQuestion: boolean
  /** The pictures of the answer and of the whole sheet. */
  readonly stuAnswerImgUrl: string
  readonly stuExampaperImgUrl: string
  /** The saved tag: "EXCELLENT", "TYPICAL_MISTAKE" or empty. */
  readonly stuAnswerFlag: string

  /** Why the answer was sent back, and who had marked or arbitrated it. */
  readonly comment: string
  readonly markingTeacherName: string
  readonly backArbitratorName: string
  /** What earlier markers gave. */
  readonly teacherMarkingInfos: readonly TeacherMarkingInfo[]

  /** A problem paper: who reported it, and why. */
  readonly submitUser: string
  readonly exceptionMessage: string
  readonly exceptionLabelCode: number | undefined
  readonly exceptionIds: readonly QorJsonValue[]
  exception: boolean
  /** The reason and comment of a report that goes out with the next submission. */
  messageLabel = ''
  exceptionComment = ''

  /** What is left of an earlier marking: its picture, its strokes, its click marks. */
  tchMarkingImgUrl: string
  tchMarkingDataUrl: string
  clickInfo: QorJsonMap
  /** The strokes that were not submitted yet, as a document. */
  strokeFile = ''

  /** The picture that the teacher chose in place of a wrong one. */
  replacementMarkingMissionDetailId: QorId | undefined = undefined
  private replacementImgUrl = ''

  constructor(map: QorJsonMap, questionTypeCode = '', indexSection = 0) {
    const text = (key: string) => qorNoNullValue(map[key], 'text')
    const id = (key: string) => qorNoNullValue(map[key], 'id')
    this.markingMissionDetailId = id('markingMissionDetailId') || id('missionDetailId')
    this.questionId = qorRequiredValue(map['questionId'], 'id')
    this.questionTypeCode = questionTypeCode
    this.indexSection = indexSection
    this.stuQuestionId = id('stuQuestionId')
    this.stuUserId = id('stuUserId')
    this.seqName = text('seqName')
    this.totalSequence = qorNoNullValue(map['totalSequence'], 'int')
    this.questionScore = readScore(map['questionScore'])
    this.itemInfoList = qorRequiredValue(map['itemInfoList'], 'list').map((item, index) =>
      StuQuestionItemInfo.initWithAPIMap(qorRequiredValue(item, 'map'), index),
    )
    this.itemShowNames = qorNoNullList(map['itemShowNames']).map(String)
    this.cutQuestion = qorNoNullValue(map['cutQuestion'], 'flag')
    this.stuAnswerImgUrl = text('stuAnswerImgUrl')
    this.stuExampaperImgUrl = text('stuExampaperImgUrl')
    this.stuAnswerFlag = text('stuAnswerFlag')
    this.comment = text('comment')
    this.markingTeacherName = text('markingTeacherName')
    this.backArbitratorName = text('backArbitratorName')
    this.teacherMarkingInfos = qorNoNullList(map['teacherMarkingInfos']).map((info) =>
      TeacherMarkingInfo.initWithMap(qorRequiredValue(info, 'map')),
    )
    this.submitUser = text('submitUser')
    this.exceptionMessage = text('exceptionMessage')
    const labelCode = map['exceptionLabelCode'] ?? undefined
    this.exceptionLabelCode = labelCode === undefined ? undefined : Number(labelCode)
    this.exceptionIds = qorNoNullList(map['exceptionIds'])
    this.exception = qorNoNullValue(map['exception'], 'flag')
    this.tchMarkingImgUrl = text('tchMarkingImgUrl')
    this.tchMarkingDataUrl = text('tchMarkingDataUrl')
    this.clickInfo = qorNoNullMap(map['clickInfo'])
    makeAutoObservable(this, { clickInfo: observableRef }, { autoBind: true })
  }

  get isFillBlank(): boolean {
    return isFillBlank(this.questionTypeCode)
  }

  /** How an earlier marking was clicked together. Undefined: it has no click marks. */
  get clickType(): MarkingClickType | undefined {
    const [mark] = ZVClickInfo.texts(this.clickInfo)
    if (mark === undefined) return undefined
    return mark.startsWith('+') ? 'plus' : 'sub'
  }

  /** The pictures for the board: the answer, or what an earlier marking made of it. */
  boardImageUrls(paperType: PaperType): string[] {
    if (this.replacementImgUrl) return splitImageUrls(this.replacementImgUrl)
    const urls = this.tchMarkingImgUrl || this.stuAnswerImgUrl
    const isCut = paperType === 'exception' && this.exceptionLabelCode === incompletePicture
    return splitImageUrls(urls).map((url) => (isCut ? MarkingUtils.getOriginImgUrl(url) : url))
  }

  /** The strokes for the board. */
  get traceUrl(): string {
    const { strokeFile, tchMarkingDataUrl } = this
    if (!strokeFile) return tchMarkingDataUrl
    return `data:application/json,${encodeURIComponent(strokeFile)}`
  }

  get totalScore(): string {
    return sumScores(this.itemInfoList.map(({ score }) => score))
  }

  get isScored(): boolean {
    return this.itemInfoList.every(({ score }) => score !== '')
  }

  get isWithinFullScore(): boolean {
    return this.itemInfoList.every(
      ({ score, questionScore }) => Number(score) <= Number(questionScore),
    )
  }

  setItemScore(indexRow: number, score: string): void {
    this.itemInfoList[indexRow]?.setScore(score)
  }

  setAllScores(score: 'full' | '0' | ''): void {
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
      item.setScore(values[defaultValue])
    }
  }

  /** The report goes out with the next submission. */
  reportAsProblem(messageLabel: string, comment: string): void {
    this.setAllScores('0')
    this.exception = true
    this.messageLabel = messageLabel
    this.exceptionComment = comment
  }

  /** It was scored again after all. */
  withdrawReport(): void {
    this.exception = false
    this.messageLabel = ''
    this.exceptionComment = ''
  }

  /** `imgUrl` and `missionDetailId` belong to the student's answer that has the right picture. */
  replacePicture(imgUrl: string, missionDetailId: QorId): void {
    this.replacementImgUrl = imgUrl
    this.replacementMarkingMissionDetailId = missionDetailId
  }

  /** What lies on the board stays with the answer while another one is there. */
  keepBoard(strokeFile: string, clickInfo: QorJsonMap): void {
    this.strokeFile = strokeFile
    this.clickInfo = clickInfo
  }

  /** Goes on with work on the same answer that was not submitted, unless the server has a result. */
  resume(before: StuQuestionInfo, inBatch: boolean): void {
    if (this.itemInfoList.some(({ score }) => score !== '')) return
    this.replacementImgUrl = before.replacementImgUrl
    this.replacementMarkingMissionDetailId = before.replacementMarkingMissionDetailId
    this.keepBoard(before.strokeFile, before.clickInfo)
    const { messageLabel, exceptionComment, itemInfoList } = before
    if (!messageLabel) {
      for (const { indexRow, score } of itemInfoList) this.setItemScore(indexRow, score)
    } else if (inBatch) {
      this.reportAsProblem(messageLabel, exceptionComment)
    }
  }

  /** Forgets an earlier marking, so that the next submission replaces all of it. */
  clearMarking(): void {
    this.clearScores()
    if (this.messageLabel) this.withdrawReport()
    this.tchMarkingImgUrl = ''
    this.tchMarkingDataUrl = ''
    this.strokeFile = ''
  }

  /** Click marks are scores too. */
  clearScores(): void {
    this.setAllScores('')
    this.clickInfo = ZVClickInfo.write(this.clickInfo, [])
  }
}

export function splitImageUrls(urls: string): string[] {
  return urls ? urls.split(separator) : []
}

export function joinImageUrls(urls: readonly string[]): string {
  return urls.join(separator)
}
