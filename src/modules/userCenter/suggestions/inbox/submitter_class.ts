/*
 * Looks up the class of a complaint's submitter by username and offers it as display text. Opening
 * starts the request, for students only; the answer passes through classText, and the text getter
 * reads whatever has loaded so far.
 */
import { QorLoad } from '../../../../common/load/qor_load'
import { DictionaryUtils } from '../../../../global/dictionary_utils'
import type { QorJsonValue } from '../../../../json/qor_json'
import { kind, qorModel } from '../../../../json/qor_model'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { ask } from '../../../../net/ask'
import { silent } from '../../../../net/qor_sender'
import { QorUsercenterNet } from '../../../../net/qor_usercenter_net'
import type { InboxEntry } from './suggest_apply_bean'

/**
 * Required, so that an answer lacking one of the fields fails to be read, which classText turns
 * into an empty text.
 */
const text = kind.required(kind.text)
const Student = qorModel({
  schoolInfo: qorModel({ gradeCode: text, className: text, termStatus: text }),
})

/** The class of a student who has complained. It is empty until it is known, or if it never is. */
export class SubmitterClass implements ScreenState {
  private readonly lookup = new QorLoad((username: string, signal) =>
    ask(silent(QorUsercenterNet.get_usercenter_get_user_by_param(username)), classText, signal),
  )
  private readonly entry: InboxEntry

  constructor(entry: InboxEntry) {
    this.entry = entry
  }

  open(signal: AbortSignal): void {
    const { source, model } = this.entry
    if (source === 'STUDENT') void this.lookup.endWith(signal).start(model.suggestUser.username)
  }

  get text(): string {
    return this.lookup.value ?? ''
  }
}

function classText(data: QorJsonValue | undefined): string {
  try {
    const { gradeCode, className, termStatus } = Student(data).schoolInfo
    // With termStatus FUTURE, a grade name of 一年级 and a className of 2班 this gives 新一年级2班; with
    // another termStatus the 新 is left out.
    return `${termStatus === 'FUTURE' ? '新' : ''}${DictionaryUtils.getNameByGradeCode(gradeCode)}${className}`
  } catch {
    // a student who has left the school has no class
    return ''
  }
}
