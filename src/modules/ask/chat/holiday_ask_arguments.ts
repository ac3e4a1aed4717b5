import type { QorId } from '../../../json/qor_json'
import type { QorAskModel } from '../model/qor_ask_model'

export interface HolidayAskArguments {
  homeworkId: QorId
  topicId?: QorId
  /** "VIDEO": the homework has no questions to look at. */
  studyType: string
  /** Absent: yes. */
  isHolidayTask?: boolean
  /** Whether the homework has ended, as far as the list knew. */
  isFinished?: boolean | undefined
  /** The topic as its list knew it. */
  model?: QorAskModel
}
