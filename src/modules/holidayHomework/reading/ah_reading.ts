/*
 * Holds the load of one homework and reports to the server while it is in use. `open` ends the
 * load with the signal and `keepAlive` ends the timer with it, so a page has to call both.
 */
import { QorLoad } from '../../../common/load/qor_load'
import { kind } from '../../../json/qor_model'
import { every } from '../../../kit/life/lifetime'
import { ask, done } from '../../../net/ask'
import { QorHomeworkNet } from '../../../net/qor_homework_net'
import { AHInfoModel } from './ah_info_model'
import type { FetchedReading } from './reading_arguments'

/** The homework of a student's page. While it is open, the server hears that the student is there. */
export class AHReading {
  readonly load = new QorLoad(async ({ resultDic }: FetchedReading) =>
    done(await AHInfoModel.initWithMap(resultDic)),
  )

  open(signal: AbortSignal): void {
    this.load.endWith(signal)
  }

  keepAlive(signal: AbortSignal): void {
    // Each tick looks at the load anew. A timer that starts before the homework is there sends
    // nothing until it has arrived.
    every(20_000, () => this.refreshAnswerRecord(), signal)
  }

  refreshAnswerRecord(): void {
    const id = this.load.value?.info.homeworkId
    if (id === undefined) return
    void ask(QorHomeworkNet.post_homework_student_homework_refresh_answer_record(id), kind.nothing)
  }
}
