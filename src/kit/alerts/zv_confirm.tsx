import type { CSSProperties, ReactNode } from 'react'
import { type ZVLayer, zvNavigator } from '../navigation/zv_navigator'
import { RQDAlert } from './rqd_alert'
import { ZVAlert } from './zv_alert'
import { ZVDialog } from './zv_dialog'

export interface ZVQuestion {
  title?: string | undefined
  /** A text, or a view where parts of it stand out. */
  message: ReactNode
  /** In the middle, unless it is a long text to read. */
  align?: 'center' | 'start' | undefined
  messageStyle?: CSSProperties | undefined
  /** With one button, as wide as with two. */
  maxWidth?: boolean | undefined
  /** `wide`: as the pages of reading and punch-in homework ask. */
  look?: 'wide' | undefined
  /** The titles of the buttons. */
  left?: string | undefined
  right?: string | undefined
  /** What the right button does in place of answering: the alert stays. */
  onRight?: (() => void) | undefined
  /** A tap beside the alert closes it, unanswered. */
  barrierDismissible?: boolean | undefined
  /** The screen's signal: the alert goes away with it, unanswered. */
  signal?: AbortSignal | undefined
}

/** The button that was pressed. Undefined: the alert went away unanswered. */
export type ZVAnswer = 'left' | 'right' | undefined

interface ShownQuestion extends ZVQuestion {
  press: (button: 'left' | 'right') => void
}

const questions = new WeakMap<ZVLayer, ShownQuestion>()

/** Asks or tells the user something in an alert, and waits for the answer. */
export class ZVConfirm {
  /** Whether the user agrees. The buttons read 取消 and 确定 unless they are named. */
  static async ask(question: ZVQuestion): Promise<boolean> {
    return (await ZVConfirm.choose({ ...question, left: question.left ?? '取消' })) === 'right'
  }

  /** A notice with one button. Whether that was pressed. */
  static async tell(notice: Omit<ZVQuestion, 'left'>): Promise<boolean> {
    return (await ZVConfirm.choose(notice)) === 'right'
  }

  /** For a question whose left button does something too. Without `left` there is none. */
  static async choose(question: ZVQuestion): Promise<ZVAnswer> {
    const { title, message, align = 'center', left, right = '确定', signal } = question
    const { barrierDismissible = false, maxWidth } = question
    const plain = title ? undefined : { fontSize: 15, color: 'var(--dark-text-color)' }
    if (signal?.aborted) return undefined
    let answer: ZVAnswer
    const press = (button: ZVAnswer) => {
      if (button === 'right' && question.onRight) {
        question.onRight()
        return
      }
      answer ??= button
      alert.close()
    }
    const alert = ZVDialog.show(
      () =>
        question.look === 'wide' ? (
          <RQDAlert
            title={title}
            richMessage={message}
            cancelBtnTitle={left}
            cancelCallback={() => press('left')}
            sureBtnTitle={right}
            sureCallback={() => press('right')}
          />
        ) : (
          <ZVAlert
            title={title}
            message={message}
            messageAlign={align}
            messageStyle={{ ...plain, ...question.messageStyle }}
            maxWidth={maxWidth}
            leftBtnTitle={left}
            leftCallback={() => press('left')}
            rightBtnTitle={right}
            rightBtnPop={false}
            rightCallback={() => press('right')}
          />
        ),
      { barrierDismissible },
    )
    questions.set(alert, { ...question, right, press })
    alert.closeWith(signal)
    await alert.result
    return answer
  }

  /** The question on top of the screen. A test reads it, and answers with `press('right')`. */
  static get shown(): ShownQuestion | undefined {
    return zvNavigator.top && questions.get(zvNavigator.top)
  }
}
