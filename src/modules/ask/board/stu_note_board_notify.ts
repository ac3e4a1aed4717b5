import { makeAutoObservable } from 'mobx'

type Fields = Omit<StuNoteBoardNotify, 'set'>

/** What the board pages show around the board. */
export class StuNoteBoardNotify {
  /** In seconds. */
  recordTime = 0
  /** False while recording: the clock stands in for the nav bar's buttons. */
  showBottomBtn = true
  /** The board is not empty. */
  canSubmit = false
  showScaleView = false
  scaleEnable = true
  scale = 1

  constructor() {
    makeAutoObservable(this)
  }

  set(fields: Partial<Fields>): void {
    Object.assign(this, fields)
  }
}
