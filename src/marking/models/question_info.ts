import { makeAutoObservable, observableRef } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { QorUser } from '../../model/qor_user'
import { MarkingSetting } from './marking_setting'
import type { PaperType } from './paper_type'
import type { QuestionItem } from './question_item'
import { readScore } from '../controls/scores/score_text'
import { kind, qorModel, type QorRead } from '../../json/qor_model'

/** A question as the server sends it. */
export const QuestionRecord = qorModel({
  questionId: kind.id,
  questionTypeCode: kind.text,
  seqName: kind.text,
  /** Questions with the same group and type are marked together. */
  groupId: kind.optional(kind.id),
  /** Several students can be marked at once. */
  batchMode: kind.flag,
  doubleMarking: kind.flag,
  assist: kind.flag,
  imgCount: kind.int,
  missionCount: kind.int,
  taskCount: kind.int,
  unUploadCount: kind.int,
  totalCount: kind.int,
  totalUnMarkedCount: kind.int,
  unMarkedCount: kind.int,
  markedCount: kind.int,
  dealtCount: kind.int,
  /** For each scoring item: its full score, and the only scores that it may get. */
  itemScores: kind.required(kind.whole(readScore)),
  appointScore: kind.whole(kind.whole(readScore)),
})
export type QuestionRecord = QorRead<typeof QuestionRecord>

/** One question of the paper, and how far its marking has got. */
export class QuestionInfo {
  /** As it was loaded. What changes while the teacher marks has a field of its own. */
  readonly record: QuestionRecord
  readonly questionId: QorId
  readonly questionTypeCode: string
  /** The number of the question as shown. */
  readonly seqName: string
  readonly items: readonly QuestionItem[]
  private readonly paperType: PaperType

  unMarkedCount: number
  /** Marked answers; in arbitration, arbitrated ones. */
  markedCount: number
  /** Problem papers that have been dealt with. */
  dealtCount: number
  /** Others may help to mark it. */
  assist: boolean

  constructor(record: QuestionRecord, paperType: PaperType, paperid: QorId) {
    const { questionId, questionTypeCode, itemScores, appointScore } = record
    const batchMode = paperType === 'exam' && record.batchMode
    const question = { userid: QorUser.instance.id, paperType, paperid, questionid: questionId }
    this.record = record
    this.paperType = paperType
    this.questionId = questionId
    this.questionTypeCode = questionTypeCode
    this.seqName = record.seqName
    this.unMarkedCount = record.unMarkedCount
    this.markedCount = record.markedCount
    this.dealtCount = record.dealtCount
    this.assist = paperType === 'exam' && record.assist
    this.items = itemScores.map((score, itemindex) => ({
      score,
      appointScores: appointScore[itemindex] ?? [],
      setting: MarkingSetting.forNewItem(
        { ...question, itemindex },
        { score, questionTypeCode, batchMode },
      ),
    }))
    makeAutoObservable(this, { record: false, items: observableRef })
  }

  /** All answers that are marked in this mode, those already marked included. */
  get missionTotal(): number {
    const { unMarkedCount, markedCount, dealtCount } = this
    return {
      exam: this.record.missionCount,
      arbitration: unMarkedCount + markedCount,
      exception: unMarkedCount + dealtCount,
    }[this.paperType]
  }

  /** How many arbitrations or problem papers have been dealt with. */
  get progress(): { done: number; all: number } | undefined {
    const { markedCount, dealtCount, record } = this
    return {
      exam: undefined,
      arbitration: { done: markedCount, all: record.taskCount },
      exception: { done: dealtCount, all: record.totalCount },
    }[this.paperType]
  }

  /** There is something to mark. In an exam, help for others counts: only scans may be missing. */
  get canAppeal(): boolean {
    const { taskCount, unUploadCount } = this.record
    const isScanned = taskCount === 0 || unUploadCount !== taskCount
    return this.paperType === 'exam' ? isScanned : this.missionTotal > 0
  }

  setAssist(assist: boolean): void {
    this.assist = assist
  }

  /** `record` is newer. Absent: the question has nothing left to decide. */
  recount(record: QuestionRecord | undefined): void {
    this.unMarkedCount = record?.unMarkedCount ?? 0
    this.markedCount = record?.markedCount ?? this.markedCount
    this.dealtCount = record?.dealtCount ?? this.dealtCount
  }

  /** The results of so many students were saved who had none. */
  countMarked(students: number): void {
    const marked = Math.min(students, this.unMarkedCount)
    this.unMarkedCount -= marked
    if (this.paperType === 'arbitration') this.markedCount += marked
    if (this.paperType === 'exception') this.dealtCount += marked
  }
}
