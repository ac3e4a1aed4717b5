import { makeAutoObservable } from 'mobx'
import type { QorId, QorJsonMap } from '../../common/qor_json'
import { qorNoNullList, qorNoNullValue, qorRequiredValue } from '../../common/qor_no_null_value'
import type { PaperType } from './paper_type'
import { QuestionItem } from './question_item'
import { readScore } from './score_text'

/** One question of the paper, and how far its marking has got. */
export class QuestionInfo {
  readonly questionId: QorId
  readonly examPaperId: QorId
  readonly questionTypeCode: string
  /** The number of the question as shown. */
  readonly seqName: string
  /** Questions with the same group and type are marked together. */
  readonly groupId: QorId | undefined
  readonly items: readonly QuestionItem[]
  /** Several students can be marked at once. */
  readonly batchMode: boolean
  readonly doubleMarking: boolean
  readonly imgCount: number
  readonly missionCount: number
  readonly taskCount: number
  readonly unUploadCount: number
  readonly totalCount: number
  readonly totalUnMarkedCount: number
  /** There is something to mark in this mode. */
  readonly canAppeal: boolean

  unMarkedCount: number
  /** Marked, in arbitration arbitrated answers. */
  markedCount: number
  /** Problem papers that have been dealt with. */
  dealtCount: number
  /** Others may help to mark it. */
  assist: boolean

  constructor(map: QorJsonMap, paperType: PaperType, paperId: QorId) {
    const count = (key: string) => qorNoNullValue(map[key], 'int')
    const flag = (key: string) => qorNoNullValue(map[key], 'flag')
    this.questionId = qorRequiredValue(map['questionId'], 'id')
    this.examPaperId = paperId
    this.questionTypeCode = qorNoNullValue(map['questionTypeCode'], 'text')
    this.seqName = String(map['seqName'] ?? '')
    this.groupId = qorNoNullValue(map['groupId'], 'id') || undefined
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
    this.assist = flag('assist')
    this.canAppeal = hasWork(this, paperType)
    this.items = qorRequiredValue(map['itemScores'], 'list').map((score, index) => {
      const appointed = qorNoNullList(qorNoNullList(map['appointScore'])[index])
      return new QuestionItem(readScore(score), appointed.map(readScore))
    })
    makeAutoObservable(this)
  }

  get isFillBlank(): boolean {
    return isFillBlank(this.questionTypeCode)
  }

  setAssist(assist: boolean): void {
    this.assist = assist
  }
}

export function isFillBlank(questionTypeCode: string): boolean {
  return questionTypeCode === 'FILLBLANK' || questionTypeCode === 'TEXT_COMPLETION'
}
