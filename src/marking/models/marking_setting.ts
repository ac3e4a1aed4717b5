import { makeAutoObservable } from 'mobx'
import type { QorId } from '../../json/qor_json'
import type { PaperType } from './paper_type'
import { isFillBlank } from './question_type'

export type MarkingDirection = 'horizontal' | 'vertical'
/** Right or wrong, a score, or marks that are clicked onto the answer. */
export type MarkingType = 'right' | 'score' | 'click'
export type MarkingClickType = 'plus' | 'sub'
export type MarkingPicDirenction = 'horizontal' | 'vertical'
export type MarkingDefaultValue = 'none' | 'right' | 'wrong' | 'score'

/** What a setting is about: how one user marks one scoring item. */
export interface MarkingSettingKey {
  readonly userid: QorId
  readonly paperType: PaperType
  readonly paperid: QorId
  readonly questionid: QorId
  readonly itemindex: number
}

/** Any of the values that the teacher can set. */
export type MarkingSettingValues = Partial<
  Omit<MarkingSetting, 'key' | 'change' | 'switchBatchMode' | 'shouldApplyBatchDefault'>
>

/** How a scoring item is marked. Lists of values are texts, joined with ",". */
export class MarkingSetting {
  readonly key: MarkingSettingKey

  /** How many students are on the screen at once. */
  appealCount = 1
  appealDirection: MarkingDirection = 'horizontal'
  autoSubmit = false
  /** "1": several students at once. */
  batchMode: '0' | '1' = '0'
  appealType: MarkingType = 'score'
  clickType: MarkingClickType = 'plus'
  /** The click values on offer ("+1", "-0.5") and those chosen of them. */
  clickPlusScoreStr = '+0,+1,+2,+3'
  clickSubScoreStr = '-1,-2,-3'
  selectedClickPlusScoreStr = '+0,+1,+2,+3'
  selectedClickSubScoreStr = '-1,-2,-3'
  /** Where the item's score box lies. Empty: it was never placed. */
  locationX = ''
  locationY = ''
  /** How several pictures of an answer are joined. */
  picDirenction: MarkingPicDirenction = 'vertical'
  step = '1'
  /** The scores that the teacher gives often. */
  pointsStr = ''
  /** What an answer has before it is marked. */
  defaultValue: MarkingDefaultValue = 'none'
  defaultScoreValue = ''

  constructor(key: MarkingSettingKey, values: MarkingSettingValues = {}) {
    this.key = key
    Object.assign(this, values)
    makeAutoObservable(this, { key: false })
  }

  /** Before the teacher has set anything. */
  static forNewItem(
    key: MarkingSettingKey,
    item: { score: string; questionTypeCode: string; batchMode: boolean },
  ): MarkingSetting {
    const step = item.score.includes('.5') ? '0.5' : '1'
    if (!isFillBlank(item.questionTypeCode)) return new MarkingSetting(key, { step })
    const noClicks = {
      clickPlusScoreStr: '',
      clickSubScoreStr: '',
      selectedClickPlusScoreStr: '',
      selectedClickSubScoreStr: '',
    }
    return item.batchMode
      ? new MarkingSetting(key, { ...noClicks, step, batchMode: '1', appealCount: 3 })
      : new MarkingSetting(key, { ...noClicks, step, appealType: 'right' })
  }

  /** A copy, to edit or with other values. */
  static newSettingFromSetting(
    { key, ...values }: MarkingSetting,
    others: MarkingSettingValues = {},
  ): MarkingSetting {
    return new MarkingSetting(key, { ...values, ...others })
  }

  /** Whether that made a difference. */
  change(values: MarkingSettingValues): boolean {
    const names = Object.keys(values) as (keyof MarkingSettingValues)[]
    const isNew = names.some((name) => values[name] !== this[name])
    Object.assign(this, values)
    return isNew
  }

  /** Submitting by itself was chosen for the other mode. */
  switchBatchMode(batchMode: '0' | '1'): void {
    if (batchMode !== this.batchMode) this.change({ batchMode, autoSubmit: false })
  }

  shouldApplyBatchDefault(isFill: boolean): boolean {
    return this.batchMode === '1' || isFill
  }
}
