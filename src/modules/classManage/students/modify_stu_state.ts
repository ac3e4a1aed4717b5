/*
 * Holds the values of the edit dialog from opening to the server's answer. The constructor copies
 * them out of the student, so typing never touches the row in the table. From there change writes
 * single fields, and save checks them before it sends them as one object.
 */
import { makeAutoObservable } from 'mobx'
import { insertedText, type QorInputFormatter } from '../../../common/input/qor_input_formatter'
import { DictionaryUtils } from '../../../global/dictionary_utils'
import { kind } from '../../../json/qor_model'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import { type ClassStudentInfo, QorClassManageNet } from '../../../net/qor_class_manage_net'
import { write } from '../../../net/write'
import type { ClassStudentBean } from '../model/class_student_bean'

/**
 * The ids are left out, so change can't point a save at another student or class.
 */
export type StudentField = Exclude<keyof ClassStudentInfo, 'classorgId' | 'stuUserId'>

/** Keeps a student's number to 1 to 99. */
export const stuNoFormatter: QorInputFormatter = {
  format(before, after) {
    // Two digits at most are kept, so 99 is the largest: "1a23" becomes "12". A third digit typed
    // after "12" gives "123", which is cut to "12" while the caret goes from 3 to 2. A 0 typed
    // into an empty field is not above 0, so the text before it comes back.
    const text = after.text.replace(/\D/g, '').slice(0, 2)
    if (Number(text) > 0) return { text, caret: Math.min(after.caret, text.length) }
    // a deletion has to get on, also where it leaves the 0 of "01" or "10"
    return text === '' || insertedText(before, after) === '' ? { text: '', caret: 0 } : before
  },
}

/** A student's data while they are being edited. */
export class ModifyStuState {
  readonly values: ClassStudentInfo
  readonly saving = new Once()

  constructor(student: ClassStudentBean) {
    const { classorgId, id, name, stuNo, phoneNumber, schoolTicketNumber, cityRegNo } = student
    this.values = {
      classorgId,
      stuUserId: id,
      stuName: name,
      stuNo,
      phoneNumber,
      schoolRegNo: schoolTicketNumber,
      cityRegNo,
    }
    makeAutoObservable(this, { saving: false })
  }

  change(field: StudentField, text: string): void {
    this.values[field] = text
  }

  /** Whether the server has taken them. Undefined: it has said nothing, and editing goes on. */
  async save(): Promise<boolean | undefined> {
    const objection = objectionTo(this.values)
    if (objection) {
      ZVToast.show(objection)
      return undefined
    }
    return this.saving.run(async () => {
      const sender = QorClassManageNet.modify_user_class_student_info(this.values)
      const answer = await write(sender, kind.nothing, { isRepeatable: true })
      if (answer.status === 'done') ZVToast.show('修改成功')
      else if (answer.status === 'failed' && !answer.isUnknown) ZVToast.show('修改失败')
      // A failure without a response gives undefined, which keeps the dialog open for another try;
      // one with a response gives false, which closes it.
      const isSilent = answer.status === 'failed' && !answer.response
      return isSilent ? undefined : answer.status === 'done'
    })
  }
}

function objectionTo({ stuName, schoolRegNo, phoneNumber, cityRegNo }: ClassStudentInfo) {
  // The first objection wins and is the only one shown. The phone number and cityRegNo may be
  // empty; a filled cityRegNo needs 4 to 12 characters, both ends included. stuNo isn't looked at,
  // as its formatter limits what can be typed.
  if (stuName === '') return '姓名不可为空'
  if (schoolRegNo === '') return '校内准考证号不能为空'
  if (!DictionaryUtils.checkStringLength(schoolRegNo)) return '校内准考证号不符合规范'
  if (phoneNumber && !DictionaryUtils.validateMobilePhone(phoneNumber))
    return '请输入正确的电话号码'
  if (cityRegNo && (cityRegNo.length < 4 || cityRegNo.length > 12)) return '县市准考证号不符合规范'
  return undefined
}
