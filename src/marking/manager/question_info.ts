import { makeAutoObservable, observableRef } from 'mobx'
import type { QorId, QorJsonMap } from '../../json/qor_json'
import { qorNoNullList, qorNoNullValue, qorRequiredValue } from '../../json/qor_no_null_value'
import { QorUser } from '../../model/qor_user'
import { MarkingSetting } from './marking_setting'
import type { PaperType } from './paper_type'
import type { QuestionItem } from './question_item'
import { readScore } from './score_text'

/** One question of the paper, and how far its marking has got. */
export class QuestionInfo {
  readonly questionId: QorId
  readonly questionTypeCode: string
  /** The number of the question as shown. */
  readonly seqName: string
  /** Questions with the same group and type are marked together. */
  readonly groupId: QorId
  /** Several students can be marked at once. */
  readonly batchMode: boolean
  readonly doubleMarking: boolean
  readonly imgCount: number
  readonly missionCount: number
  readonly taskCount: number
  readonly unUploadCount: number
  readonly totalCount: number
  readonly totalUnMarkedCount: number
  readonly items: readonly QuestionItem[]
  private readonly paperType: PaperType

  unMarkedCount: number
  /** Marked answers; in arbitration, arbitrated ones. */
  markedCount: number
  /** Problem papers that have been dealt with. */
  dealtCount: number
  /** Others may help to mark it. */
  assist: boolean

  constructor(map: QorJsonMap, paperType: PaperType, paperid: QorId) {
    const count = (key: string) => qorNoNullValue(map[key], 'int')
    const flag = (key: string) => qorNoNullValue(map[key], 'flag')
    this.paperType = paperType
    this.questionId = qorRequiredValue(map['questionId'], 'id')
    this.questionTypeCode = qorNoNullValue(map['questionTypeCode'], 'text')
    this.seqName = qorNoNullValue(map['seqName'], 'text')
    this.groupId = qorNoNullValue(map['groupId'], 'id')
    this.batchMode = paperType === 'exam' && flag('batchMode')
    this.doubleMarking = flag('doubleMarking')
    this.imgCount = count('imgCount')
    this.missionCount = count('missionCount')
    this.taskCount = count('taskCount')
    this.unUploadCount = count('unUploadCount')
    this.totalCount = count('totalCount')
    this.totalUnMarkedCount = count('totalUnMarkedCount')
    this.unMarkedCount = count('unMarkedCount')
    this.markedCount = count('markedCount')
    this.dealtCount = count('dealtCount')
    this.assist = paperType === 'exam' && flag('assist')
    this.items = qorRequiredValue(map['itemScores'], 'list').map((value, itemindex) => {
      const score = readScore(value)
      const appointed = qorNoNullList(qorNoNullList(map['appointScore'])[itemindex])
      const key = {
        userid: QorUser.instance.id,
        paperType,
        paperid,
        questionid: this.questionId,
        itemindex,
      }
      const setting = MarkingSetting.forNewItem(key, {
        score,
        questionTypeCode: this.questionTypeCode,
        batchMode: this.batchMode,
      })
      return { score, appointScores: appointed.map(readScore), setting }
    })
    makeAutoObservable(this, { items: observableRef })
  }

  /** All answers that are marked in this mode, those already marked included. */
  get missionTotal(): number {
    const { missionCount, unMarkedCount, markedCount, dealtCount } = this
    return {
      exam: missionCount,
      arbitration: unMarkedCount + markedCount,
      exception: unMarkedCount + dealtCount,
    }[this.paperType]
  }

  /** There is something to mark. In an exam, help for others counts: only scans may be missing. */
  get canAppeal(): boolean {
    const { taskCount, unUploadCount } = this
    const isScanned = taskCount === 0 || unUploadCount !== taskCount
    return this.paperType === 'exam' ? isScanned : this.missionTotal > 0
  }

  setAssist(assist: boolean): void {
    this.assist = assist
  }

  /** The results of so many students were saved who had none. */
  countMarked(students: number): void {
    const marked = Math.min(students, this.unMarkedCount)
    this.unMarkedCount -= marked
    if (this.paperType === 'arbitration') this.markedCount += marked
    if (this.paperType === 'exception') this.dealtCount += marked
  }
}
