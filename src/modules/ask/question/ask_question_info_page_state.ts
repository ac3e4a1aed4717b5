/*
 * Loads the HTML of one topic's question. `open` ties the load to the screen's signal and starts
 * it. `fetch` then picks the request by `resourceType`: holiday homework answers with its HTML as
 * text, other work with a detail record that `questionHtml` joins into HTML. A topic that lacks an
 * id its request needs gives an empty string without asking.
 */
import { QorLoad } from '../../../common/load/qor_load'
import { kind } from '../../../json/qor_model'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { ask, done, type QorAnswer } from '../../../net/ask'
import { QorHomeworkNet } from '../../../net/qor_homework_net'
import { QorQACenterNet } from '../../../net/qor_qacenter_net'
import { counterpartOf, type QorAskModel } from '../model/qor_ask_model'
import { QorAskQuestionDetail, questionHtml } from './qor_ask_question_detail'

/**
 * The fallback is the same empty string that `questionHtml` gives for a question without text, so
 * the page shows both alike.
 */
const DetailHtml = kind.orElse(kind.into(QorAskQuestionDetail, questionHtml), '')

/** The question of a paper or a homework that a topic is about. */
export class AskQuestionInfoPageState {
  /** Empty when the question has not been entered. */
  readonly html = new QorLoad((_: void, signal) => this.fetch(signal))
  private readonly topic: QorAskModel

  constructor(topic: QorAskModel) {
    this.topic = topic
  }

  get isHoliday(): boolean {
    return this.topic.resourceType === 'HOMEWORK_HOLIDAY'
  }

  open(signal: AbortSignal): void {
    void this.html.endWith(signal).start()
  }

  private async fetch(signal: AbortSignal): Promise<QorAnswer<string>> {
    const { paperId, resourceId: questionId, resourceType } = this.topic
    if (paperId === undefined || questionId === '') return done('')
    if (this.isHoliday) {
      return ask(QorHomeworkNet.getHolidayHtmlByQuestionId(paperId, questionId), kind.text, signal)
    }
    const stuId = counterpartOf(this.topic)?.id
    if (stuId === undefined) return done('')
    const question = { paperId, questionId, resourceType, stuId }
    const sender = QorQACenterNet.post_qacenter_teacher_question_viewQuestion(question)
    const answer = await ask(sender, DetailHtml, signal)
    // `QUESTION_NOT_PRESENT` stays silent because the page shows its empty view for a failed load
    // anyway; other failures also show their message.
    if (answer.status === 'failed' && answer.code !== 'QUESTION_NOT_PRESENT') {
      ZVToast.show(answer.message)
    }
    return answer
  }
}
