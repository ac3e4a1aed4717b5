import { makeAutoObservable } from 'mobx'

/**
 * The overlay that blocks all touches while a screen waits for the server, with an optional text
 * and progress. Whoever shows it hides it, also when the answer is a failure.
 */
class ZVLoadingOverlay {
  visible = false
  text = ''
  /** From 0 to 1; absent while there is no known end. */
  progress: number | undefined

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  show(text = '', progress?: number): void {
    this.visible = true
    this.text = text
    this.progress = progress
  }

  hide(): void {
    this.visible = false
  }
}

export const ZVLoading = new ZVLoadingOverlay()
