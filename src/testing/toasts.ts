import { ZVToast } from '../kit/feedback/zv_toast'

/** The texts of the toasts that show, the newest last. */
export function toasts(): string[] {
  return ZVToast.messages.map(({ text }) => text)
}

export function lastToast(): string | undefined {
  return toasts().at(-1)
}
