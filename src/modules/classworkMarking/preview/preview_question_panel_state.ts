/*
 * Loads the questions of a group one at a time for the panel. Opening starts the load with the
 * first item and a selection starts it again with another; the load's query is the only record of
 * which item is chosen.
 */
import { QorLoad } from '../../../common/load/qor_load'
import type { QorId } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ask } from '../../../net/ask'
import { QorClassworkcenterNet } from '../../../net/qor_classworkcenter_net'

export interface PreviewQuestionItem {
  readonly name: string
  readonly totalSeq: number
}

const { text } = kind.lenient

/** Its content and its model answer are HTML. */
const PreviewQuestion = qorModel({ sectionName: text, content: text, answer: text })
export type PreviewQuestion = QorRead<typeof PreviewQuestion>

/** The chosen one of a group's questions, as it was set. */
export class PreviewQuestionPanelState implements ScreenState {
  readonly question = new QorLoad(({ totalSeq }: PreviewQuestionItem, signal) => {
    const sender = QorClassworkcenterNet.getClassworkOriginalQuestion(this.classworkId, totalSeq)
    // An absent reply is read as an empty record, so the model is not handed null.
    return ask(sender, (sent) => PreviewQuestion(sent ?? {}), signal)
  })
  private readonly classworkId: QorId
  private readonly items: readonly PreviewQuestionItem[]

  constructor(classworkId: QorId, items: readonly PreviewQuestionItem[]) {
    this.classworkId = classworkId
    this.items = items
  }

  open(signal: AbortSignal): void {
    // An empty group leaves first undefined, and nothing is requested.
    const [first] = this.items
    if (first) void this.question.endWith(signal).start(first)
  }

  select(item: PreviewQuestionItem): void {
    // Compared by identity: tapping the chosen item again sends no second request.
    if (item !== this.question.query) void this.question.start(item)
  }
}
