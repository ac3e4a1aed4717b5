import { runInAction } from 'mobx'
import { ZVConfirm, type ZVQuestion } from '../../kit/alerts/zv_confirm'
import type { MarkingStep, MarkingStepOutcome } from './marking_steps'

interface LeftScreen<Event> {
  readonly signal: AbortSignal
  /** Everything on the screen has its score. */
  readonly canSubmit: boolean
  /** Submits it, and goes nowhere. */
  submitHere(): Promise<MarkingStepOutcome<Event | 'saved'>>
}

/**
 * The teacher has taken a way to another answer, or out. `isWaiting`: what was given to this one would
 * be lost with it. Whoever submits it goes on that way all the same.
 */
export function leaveAnswer<Event extends string>(
  page: LeftScreen<Event>,
  isWaiting: boolean,
  step: MarkingStep<Event>,
): ReturnType<MarkingStep<Event | 'saved'>> {
  return isWaiting ? askToSubmit(page, () => runInAction(step)) : step()
}

async function askToSubmit<Event extends string>(
  page: LeftScreen<Event>,
  leave: MarkingStep<Event>,
): Promise<MarkingStepOutcome<Event | 'saved'>> {
  const { signal, canSubmit } = page
  const right = canSubmit ? '提交' : '继续批阅'
  const question = { message: '当前批改尚未提交', left: '不提交', right, signal }
  const button = await ZVConfirm.choose(question)
  if (button === 'left') return leave()
  if (!button || !canSubmit) return undefined
  const outcome = await page.submitHere()
  return outcome === 'saved' ? leave() : outcome
}

/** On a phone the lines end where a clause does, and not inside a word. */
const messageStyle = { wordBreak: 'keep-all' } as const

/** What every marking screen asks at the end of a question. An alert goes away with the screen. */
export abstract class MarkingAlerts {
  protected signal: AbortSignal | undefined = undefined

  protected abstract get hasNextQuestion(): boolean

  endWith(signal: AbortSignal): void {
    this.signal = signal
  }

  /** Whether to help colleagues with this question. */
  allowAssistAlert(): Promise<'help' | 'nextQuestionWanted' | undefined> {
    const { where, right } = this.wayOn()
    const message = `您本题任务量已完成，继续批阅本题或${where}`
    const question = { message, messageStyle, left: '继续', right }
    return this.choose(question, 'help', 'nextQuestionWanted')
  }

  /** Answers to these questions were left with something that would go with the screen. */
  keptAlert(questions: readonly string[]): Promise<'leave' | 'goBack' | undefined> {
    const message = `${[...new Set(questions)].join('、')}还有批改尚未提交`
    const question = { message, messageStyle, left: '不提交', right: '继续批阅' }
    return this.choose(question, 'leave', 'goBack')
  }

  /** This answer can't be loaded or saved now, and no other can be had in its place. */
  async barredAlert(isHandedOut: boolean): Promise<'nextQuestionWanted' | undefined> {
    const others = isHandedOut ? '，其他作答由系统分配' : ''
    const wish = await this.askWayOn(`这份作答暂时无法批改${others}`)
    return wish === 'nextQuestionWanted' ? wish : undefined
  }

  /** `back`: the title of the button that leaves after the last question. */
  protected askWayOn(finished: string, back?: string) {
    const { where, right } = this.wayOn(back)
    const message = `${finished}，是否${where}`
    const question = { message, messageStyle, left: '留在本题', right }
    return this.choose(question, 'stayWanted', 'nextQuestionWanted')
  }

  protected askToClear(message: string): Promise<boolean> {
    return ZVConfirm.ask({ message, left: '不清空', right: '清空', signal: this.signal })
  }

  protected async choose<const T>(question: ZVQuestion, left: T, right: T): Promise<T | undefined> {
    const button = await ZVConfirm.choose({ ...question, signal: this.signal })
    return button && { left, right }[button]
  }

  private wayOn(back = '返回列表'): { where: string; right: string } {
    return this.hasNextQuestion
      ? { where: '切换到下一题', right: '下一题' }
      : { where: '返回任务列表', right: back }
  }
}
