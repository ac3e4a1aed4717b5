import { DictionaryUtils } from '../../../../global/dictionary_utils'
import { kind, qorModel, type QorRead } from '../../../../json/qor_model'

/** Whose complaints a tab of the inbox holds. */
export type SuggestSource = 'STUDENT' | 'TEACHER,OPERATION_SPECIALIST' | 'PARENT'

const SuggestUser = qorModel({ username: kind.text, name: kind.text, phoneNumber: kind.text })

const RemarkBean = qorModel({ name: kind.text })

const ChildBean = kind.into(
  qorModel({
    id: kind.id,
    name: kind.text,
    schoolName: kind.text,
    gradeCode: kind.text,
    classorgName: kind.text,
  }),
  ({ gradeCode, classorgName, ...child }) => ({
    ...child,
    className: DictionaryUtils.getNameByGradeCode(gradeCode) + classorgName,
  }),
)
export type ChildBean = QorRead<typeof ChildBean>

/** A complaint or suggestion, as the school sees it. */
export const SuggestApplyBean = qorModel({
  id: kind.orElse(kind.id, 0),
  comment: kind.text,
  fileUrls: kind.addresses,
  suggestUser: kind.into(kind.map, SuggestUser),
  submitDatetime: kind.int,
  /** Given with this complaint; the submitter's own is the one bound to the account. */
  phoneNumber: kind.text,
  remarkUser: kind.into(kind.map, RemarkBean),
  remarks: kind.text,
  remarkFileUrls: kind.addresses,
  remarkDatetime: kind.optional(kind.int),
  /** Handled, whichever way it was decided. */
  isSolved: kind.flag,
  /** The children whom a parent's complaint concerns. */
  childInfos: kind.list(ChildBean),
})
export type SuggestApplyBean = QorRead<typeof SuggestApplyBean>

/** A complaint, and the tab that it was found in. */
export interface InboxEntry {
  source: SuggestSource
  model: SuggestApplyBean
}

/** `handle`: the complaint is dealt with, or else declined. */
export interface Handling extends InboxEntry {
  handle: boolean
}
