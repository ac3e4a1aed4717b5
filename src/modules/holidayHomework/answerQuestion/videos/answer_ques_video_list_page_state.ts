/*
 * Loads the answer videos of one task as a single flat list, together with the time from which
 * students may watch. Opening the state starts the request, and the answer is cut down at once to
 * these two values. A plan uses the list that the server sends, while a homework may have its list
 * gathered from its questions.
 */
import { QorLoad } from '../../../../common/load/qor_load'
import { kind } from '../../../../json/qor_model'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import { ask } from '../../../../net/ask'
import type { ListedVideo } from '../../../ask/model/video_model'
import { AnswerVideoDetail, type AnswerVideoTask } from './answer_video_task'
import { guideSection, numberedVideos } from './section_model'

/** The answer videos of a task as one list. */
export class AnswerQuesVideoListPageState {
  readonly detail = new QorLoad((_: void, signal) => this.requestDataSource(signal))
  readonly task: AnswerVideoTask

  constructor(task: AnswerVideoTask) {
    this.task = task
  }

  open(signal: AbortSignal): void {
    void this.detail.endWith(signal).start()
  }

  private requestDataSource(signal: AbortSignal) {
    const { isPlan } = this.task
    const read = kind.into(AnswerVideoDetail, (detail) => ({
      playStartDt: isPlan ? detail.playStartDt : 0,
      videos: isPlan ? detail.vodVideoPlan : videosOfHomework(detail),
    }))
    const asked = ask(this.task.detailSender(), read, signal)
    // Only a plan's request runs under the loading indicator.
    return isPlan ? ZVLoading.whileReading(asked, { signal }) : asked
  }
}

/** A special homework keeps its videos with its questions. */
function videosOfHomework(detail: AnswerVideoDetail): ListedVideo[] {
  const { referSource, type, vodVideoPlan, exercisesContent } = detail
  // Both conditions must hold: a special homework of type FREELY still gets `vodVideoPlan`.
  const isSpecial = referSource === 'SPECIAL_HOMEWORK' && ['ONLINE', 'SCHEDULING'].includes(type)
  if (!isSpecial) return vodVideoPlan
  // Without content both lists are empty. The guide videos go in front of the questions' videos.
  const { videos = [], sections = [] } = exercisesContent ?? {}
  return numberedVideos([guideSection(videos), ...sections])
}
