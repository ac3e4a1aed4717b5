import type { QorId } from '../../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../../json/qor_model'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import { body, query } from '../../../../net/qor_sender'
import type { ZVNetSender } from '../../../../net/zv_net_sender'
import { type ListedVideo, VideoModel } from '../../../ask/model/video_model'
import { type QuestionModel, SectionModel } from './section_model'

export interface AnswerVideoArguments {
  holiday_video_id: QorId
  homework_id: QorId
  name: string
  /** "holidayvideo" for a plan of videos; anything else is a homework. */
  task_type: string
}

/** What the server tells of a task's answer videos. */
export const AnswerVideoDetail = qorModel({
  /** From then on students may watch. 0: not set. */
  playStartDt: kind.int,
  quote: kind.flag,
  referSource: kind.text,
  type: kind.text,
  vodVideoPlan: kind.whole(VideoModel),
  exercisesContent: kind.optional(
    qorModel({ videos: kind.optional(kind.whole(VideoModel)), sections: kind.list(SectionModel) }),
  ),
})
export type AnswerVideoDetail = QorRead<typeof AnswerVideoDetail>

/** `oldVideoId`: the video whose place it takes. */
export type SavedVideo = VideoModel & { oldVideoId?: string }

/** The task whose answer videos are shown, and its requests. */
export class AnswerVideoTask {
  readonly name: string
  /** A plan of holiday videos, not a homework. */
  readonly isPlan: boolean
  readonly id: QorId
  private readonly basePath: string

  constructor({ name, task_type, holiday_video_id, homework_id }: AnswerVideoArguments) {
    this.name = name
    this.isPlan = task_type === 'holidayvideo'
    this.id = this.isPlan ? holiday_video_id : homework_id
    const manage = this.isPlan
      ? 'holidayvideo/teacher/holidayvideo/manage'
      : 'homework/teacher/homework/video/manage'
    this.basePath = `${manage}/${this.id}`
  }

  detailSender(): ZVNetSender {
    return query('GET', `${this.basePath}/detail`)
  }

  renameSender(videoId: string, newVideoName: string): ZVNetSender {
    return query('PUT', `${this.basePath}/rename`, { videoId, newVideoName })
  }

  /** Makes these the videos of the question, in this order. */
  generateSaveSender(videos: readonly SavedVideo[], question: QuestionModel): ZVNetSender {
    const items = videos.map(
      ({ videoId, oldVideoId = videoId, seq = null, title, oriFileName }) => ({
        videoId,
        ...(this.isPlan && { oldVideoId, seq }),
        title,
        filename: oriFileName,
      }),
    )
    const path = `${this.basePath}/${question.isGuide ? 0 : question.totalSeq}`
    return body('POST', this.isPlan ? `${path}/videos/save` : `${path}/save`, items)
  }

  play(videos: readonly ListedVideo[], currentVideoIndex: number): void {
    const resultDic = videos.map(({ title, showTitle = title, videoId, reviewStatus }) => ({
      title: showTitle,
      videoId,
      reviewStatus,
    }))
    void QorRouter.jumpToPageWithNavigator('/VideoPlayPage', {
      arguments: { navTitle: this.name, resultDic, currentVideoIndex },
    })
  }
}
