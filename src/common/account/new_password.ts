import { makeAutoObservable } from 'mobx'
import { ZVToast } from '../../kit/feedback/zv_toast'

const rule = /^(?![0-9]+$)(?![a-zA-Z]+$)(?![.@$!%*#_~?&^]+$)[0-9a-zA-Z.@$!%*#_~?&^]{8,20}$/

export const passwordNote = '8-20位，数字、字母与标点符号至少含2种'

/** A password that the user chooses, and types twice. */
export class NewPassword {
  text = ''
  confirmation = ''

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  get isLongEnough(): boolean {
    return this.text.length >= 8 && this.confirmation.length >= 8
  }

  get isConfirmed(): boolean {
    return this.text !== '' && this.text === this.confirmation
  }

  /** Empty until both are typed. */
  get mismatch(): string {
    return this.text && this.confirmation && !this.isConfirmed ? '两次输入密码不一致' : ''
  }

  type(text: string): void {
    this.text = text
  }

  confirm(text: string): void {
    this.confirmation = text
  }

  /** Whether it may go to the server. If not, the user is told why. */
  check(): boolean {
    const fault = rule.test(this.text) ? this.mismatch : `${passwordNote}，支持符号.@$!%*#_~?&^`
    ZVToast.show(fault)
    return fault === ''
  }
}
