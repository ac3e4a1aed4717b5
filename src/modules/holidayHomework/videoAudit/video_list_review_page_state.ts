/*
 * Loads the videos of one plan and derives from that single answer the titles, the question links
 * and the arguments for the screens opened from the list. open starts the load, and two things
 * repeat it: a review screen that closes with 'refresh', and a LateReviewEvent, fired when a
 * review is settled after its screen has gone. The review screen's state reads the same answer
 * through ReviewInfo.
 */
import { QorLoad } from '../../../common/load/qor_load'
import type { QorId } from '../../../json/qor_json'
import { kind, qorModel } from '../../../json/qor_model'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { ask } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import { LateReviewEvent } from './late_review_event'
import { toJson, VideoPlanInfoBO } from './video_plan_info_bo'

/**
 * The fallback 'VIDEO' for studyType means numbered titles and no links to questions.
 */
export const ReviewInfo = qorModel({
  studyType: kind.orElse(kind.text, 'VIDEO'),
  videos: kind.named('vodVideoPlanInfoBOList', kind.list(VideoPlanInfoBO)),
  deleted: kind.named('deletedVodVideoPlanInfoBOList', kind.list(VideoPlanInfoBO)),
})

/** The videos of one plan, as their auditor sees them. */
export class VideoListReviewPageState {
  readonly info = new QorLoad(getData)
  private readonly planId: QorId
  private readonly planName: string

  constructor(planId: QorId, planName: string) {
    this.planId = planId
    this.planName = planName
  }

  open(signal: AbortSignal): void {
    void this.info.endWith(signal).start(this.planId)
    ZVEventBus.on(LateReviewEvent, () => void this.info.reload(), signal)
  }

  private get isByQuestion(): boolean {
    return this.info.value?.studyType === 'QUESTION_VIDEO'
  }

  getTitle({ title, questionId, questionName }: VideoPlanInfoBO, index: number): string {
    // The first video, titled A, becomes "1.A". In a plan by question the number is left out, and
    // the questionId decides which of two labels goes in front.
    if (!this.isByQuestion) return `${index + 1}.${title}`
    return questionId ? `【小题视频】 ${questionName ?? ''} - ${title}` : `【导学视频】 ${title}`
  }

  /** What the head of its records calls the video. */
  getTextWithType({ title, oriFileName }: VideoPlanInfoBO): string {
    return this.isByQuestion ? title || oriFileName : title
  }

  hasQuestion({ questionId }: VideoPlanInfoBO): boolean {
    // This rules out 'VIDEO' only, while isByQuestion asks for exactly 'QUESTION_VIDEO'. With a
    // third studyType the titles are numbered and the question link still shows.
    return this.info.value?.studyType !== 'VIDEO' && Boolean(questionId)
  }

  async gotoReviewPage(video: VideoPlanInfoBO, index: number): Promise<void> {
    const result = await QorRouter.jumpToPageWithNavigator('/VideoReviewPage', {
      arguments: {
        navTitle: this.planName,
        holidayvideoId: this.planId,
        reviewStatus: video.reviewStatus,
        videoTitle: this.getTitle(video, index),
        resultDic: [toJson(video)],
      },
    })
    // Any other result, such as undefined when the user leaves without deciding, keeps the list as
    // it was loaded.
    if (result === 'refresh') await this.info.reload()
  }

  gotoQuestion({ questionId, questionName }: VideoPlanInfoBO): void {
    void QorRouter.jumpToPageWithNavigator('/QuestionInfoPage', {
      arguments: {
        questionId: questionId ?? '',
        exampaperId: this.planId,
        resourceSource: 'HOLIDAY_COMMON',
        questionName: questionName ?? '',
      },
    })
  }

  gotoDeletePage(): void {
    // The deleted videos came with the same answer, so they are handed over and the next screen
    // needs no request.
    void QorRouter.jumpToPageWithNavigator('/VideoReviewDeleteListPage', {
      arguments: { deleteDataSource: this.info.value?.deleted ?? [] },
    })
  }
}

function getData(planId: QorId, signal: AbortSignal) {
  const sender = QorHolidayvideoNet.get_holidayvideo_teacher_holidayvideo_my_audit_detail(planId)
  return ask(sender, ReviewInfo, signal)
}
