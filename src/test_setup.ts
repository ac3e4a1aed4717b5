import { beforeEach } from 'vitest'
import { ZVToast } from './kit/feedback/zv_toast'

// the toasts of one test must not answer for the next
beforeEach(() => {
  ZVToast.messages = []
})
