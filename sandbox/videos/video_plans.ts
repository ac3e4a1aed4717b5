/*
 * Builds the sandbox's plans once, from the homework and from fixed series, and afterwards only
 * looks them up. Each lookup starts from the plans that concern the user, so a plan of others is
 * refused just like one that doesn't exist. The first videos get made-up upload and review times,
 * counted back from the start of the sandbox.
 */
import type { QorId } from '../../src/json/qor_json'
import { concerns, type Homework, moduleOf } from '../homework/homework'
import { playPeriod, videoPlanId } from '../questions/answer_tasks'
import type { Account } from '../school/account'
import type { SandboxState } from '../school/sandbox_state'
import { Refusal } from '../server/refusal'
import { homeworkVideos, type VideoFacts, videoSeries } from './first_plans'
import { VideoLessons } from './video_lessons'
import { byQuestion, type PlanVideo, VideoPlan } from './video_plan'
import { type StoredVideo, VideoStore } from './video_store'

/**
 * In milliseconds, like Date.now().
 */
const hour = 3600_000

/** A plan for each homework, most of them empty, and some of videos alone. */
export class VideoPlans {
  readonly all: VideoPlan[]
  private readonly state: SandboxState

  constructor(state: SandboxState) {
    this.state = state
    const { school } = state.account('md_j02_math_1').job
    const series = videoSeries.map(({ videos, ...facts }, at) => {
      // A bigint, because a number can't hold this many digits exactly. The series get consecutive
      // ids.
      const id = 1846302517785000001n + BigInt(at)
      return this.withVideos(
        new VideoPlan({ ...facts, id, school, playStart: undefined, questions: [] }),
        videos,
      )
    })
    this.all = [...state.homework.all.map((one) => this.firstPlan(one)), ...series]
  }

  find(user: Account, id: QorId | undefined): VideoPlan {
    return present(this.of(user).find(({ facts }) => facts.id === id))
  }

  ofHomework(user: Account, id: QorId | undefined): VideoPlan {
    return present(this.of(user).find(({ facts }) => facts.homework?.id === id))
  }

  /** Only the holidays' videos are audited. */
  toAudit(user: Account): VideoPlan[] {
    // A plan without homework passes this test too; one with homework needs holidayTask.
    return this.of(user).filter(
      ({ facts: { homework }, videos }) =>
        user.videoAuditor && videos.length > 0 && (!homework || homework.holidayTask),
    )
  }

  findToAudit(user: Account, id: QorId): VideoPlan {
    if (!user.videoAuditor) throw new Refusal('NO_PERMISSION', '您不是该专题的审核人')
    return this.find(user, id)
  }

  /**
   * Homework decides for itself whom it concerns; a plan of videos alone is for everybody whose
   * job is at its school.
   */
  private of(user: Account): VideoPlan[] {
    return this.all.filter(({ facts: { homework, school } }) =>
      homework ? concerns(homework, user) : school === user.job.school,
    )
  }

  private firstPlan(homework: Homework): VideoPlan {
    const { name, school, gradeCode, subjectCode } = homework
    const lesson = this.state.part(VideoLessons).all.find((one) => one.homework === homework)
    const id = videoPlanId(this.state, homework)
    const playStart = playPeriod(homework)?.start
    const { questions } = moduleOf(homework).plan
    const plan = new VideoPlan({
      id,
      name,
      school,
      gradeCode,
      subjectCode,
      playStart,
      questions,
      homework,
      lesson,
    })
    // The reverse of updateLesson: the lesson's videos become the plan's, with reviews that fit
    // the lesson's state.
    plan.videos = (lesson?.videos ?? []).map(({ video, questionId }, at, all) => {
      // In a lesson in preparation just the last video waits, and the others have passed.
      const waits = lesson?.isBeingPrepared && at === all.length - 1
      // A video without a questionId becomes a guide video, question 0.
      const question = Number(questionId ?? 0)
      return this.upload(video, { question, reviews: waits ? [] : [['SUCCESS', '']] }, at)
    })
    // Needed even when there is nothing to add, since it also sorts the lesson's videos by
    // question.
    return this.withVideos(plan, homeworkVideos[name] ?? [])
  }

  private withVideos(plan: VideoPlan, videos: VideoFacts[]): VideoPlan {
    for (const [at, facts] of videos.entries()) {
      const { clip, title, isDeleted } = facts
      // The plan's id is part of the key, so the same title in two plans gives two videos, and
      // renaming one leaves the other alone.
      const stored = this.state.part(VideoStore).add(clip, title, `${plan.facts.id}/${title}`)
      const video = this.upload(stored, facts, at)
      const { uploader: deleter, uploadedAt } = video
      // A deleted video counts as deleted by its uploader, 30 hours after the upload.
      if (isDeleted) plan.deleted.push({ ...video, deleter, deletedAt: uploadedAt + 30 * hour })
      else plan.videos.push(video)
    }
    plan.videos = plan.videos.toSorted(byQuestion)
    return plan
  }

  private upload(
    video: StoredVideo,
    facts: Omit<VideoFacts, 'title' | 'clip'>,
    at: number,
  ): PlanVideo {
    const { question = 0, by = 'teacher', reviews = [] } = facts
    // Fifteen days ago, and 17 minutes later for each place in the list: the third video comes 34
    // minutes after the first.
    const uploadedAt = Date.now() - 15 * 24 * hour + at * 17 * 60_000
    const auditor = this.state.account('operator')
    return {
      video,
      question,
      filename: `${video.title}.mp4`,
      uploader: this.state.account(by),
      uploadedAt,
      reviews: reviews
        .map(([status, message], day) => {
          // The first review comes 23.5 hours after the upload, the second after 47. They are
          // listed oldest first, so the result is reversed to put the newest in front.
          const time = uploadedAt + (day + 1) * 23.5 * hour
          return { auditor, time, status, message }
        })
        .toReversed(),
    }
  }
}

function present(plan: VideoPlan | undefined): VideoPlan {
  if (!plan) throw new Refusal('VIDEO_PLAN_NOT_FOUND', '专题不存在')
  return plan
}
