/*
 * Keeps the videos attached to one task and takes them through review. A new file enters through
 * save with no reviews and waits; review then puts a decision in front, and after a pass only
 * notes are accepted. The status is not stored but read from the reviews each time. Both save and
 * review finish their checks before they change anything, and then bring the lesson, if there is
 * one, in line with the plan.
 */
import type { QorId } from '../../src/json/qor_json'
import type { ExerciseQuestion } from '../homework/exercise'
import type { Homework } from '../homework/homework'
import type { Account } from '../school/account'
import type { School } from '../school/school'
import { Refusal } from '../server/refusal'
import type { VideoLesson } from './video_lessons'
import type { StoredVideo } from './video_store'

export interface Review {
  auditor: Account
  time: number
  status: 'SUCCESS' | 'FAILURE' | 'APPEND'
  message: string
}

export interface PlanVideo {
  video: StoredVideo
  /** The number of the question that it explains; 0 for a guide video. */
  question: number
  filename: string
  uploader: Account
  uploadedAt: number
  /** Newest first. */
  reviews: Review[]
}

export interface PlanFacts {
  id: QorId
  name: string
  school: School
  gradeCode: string
  subjectCode: string
  playStart: number | undefined
  /** None: a plan of videos alone. */
  questions: readonly ExerciseQuestion[]
  homework?: Homework
  /** What is watched of it. */
  lesson?: VideoLesson | undefined
}

/** One entry of the list that a teacher saves. */
export interface SavedVideo {
  video: StoredVideo
  /** Whose place it takes, if that is said. */
  oldVideoId?: string | undefined
  filename: string
}

/**
 * The newest review that isn't a note decides, so this relies on the newest-first order. APPEND,
 * SUCCESS, FAILURE gives SUCCESS; no reviews, or notes alone, give WAITREVIEW.
 */
export function reviewStatus({ reviews }: PlanVideo): string {
  return reviews.find(({ status }) => status !== 'APPEND')?.status ?? 'WAITREVIEW'
}

/** The videos that teachers have attached to a task, and their reviews. */
export class VideoPlan {
  readonly facts: PlanFacts
  /** By question, the guide videos first. */
  videos: PlanVideo[] = []
  readonly deleted: (PlanVideo & { deleter: Account; deletedAt: number })[] = []

  constructor(facts: PlanFacts) {
    this.facts = facts
  }

  get studyType(): string {
    return this.facts.questions.length > 0 ? 'QUESTION_VIDEO' : 'VIDEO'
  }

  videosOf(question: number): PlanVideo[] {
    return this.videos.filter((one) => one.question === question)
  }

  /**
   * The title is set on the stored video itself, which the lesson shares, so the lesson needs no
   * update here.
   */
  rename(user: Account, videoId: string, title: string): void {
    const found = this.find(videoId)
    refuseUnlessOwn(user, found)
    if (title.trim() === '') throw new Refusal('VIDEO_TITLE_EMPTY', '请输入视频标题')
    found.video.title = title
  }

  /** What the list leaves out is deleted; a new file waits for its review. */
  save(user: Account, question: number, list: SavedVideo[]): void {
    // Questions count from 1 and 0 stands for the guide videos: with three questions, 0 to 3 pass
    // and 4 is refused.
    if (question > this.facts.questions.length)
      throw new Refusal('QUESTION_NOT_FOUND', '题目不存在')
    const before = this.videosOf(question)
    const after = list.map(({ video, oldVideoId, filename }): PlanVideo => {
      // Matched by object, not by id. A video that stays keeps its first filename, uploader and
      // reviews, whatever the list says.
      const kept = before.find((one) => one.video === video)
      if (!kept && oldVideoId && reviewStatus(this.find(oldVideoId)) === 'SUCCESS') {
        throw new Refusal('VIDEO_PASSED', '审核通过的视频不能重传')
      }
      return (
        kept ?? { video, question, filename, uploader: user, uploadedAt: Date.now(), reviews: [] }
      )
    })
    // With A and B before and a list of A and C, only B is gone.
    const gone = before.filter((one) => !after.includes(one))
    // Runs before the first change, so one video of somebody else's refuses the whole save.
    for (const one of gone) refuseUnlessOwn(user, one)
    this.deleted.unshift(...gone.map((one) => ({ ...one, deleter: user, deletedAt: Date.now() })))
    // The sort is stable, so within a question the videos keep the order of the saved list.
    this.videos = [...this.videos.filter((one) => !before.includes(one)), ...after].toSorted(
      byQuestion,
    )
    this.updateLesson()
  }

  review(videoIds: string[], review: Review): void {
    const videos = videoIds.map((videoId) => this.find(videoId))
    const isNote = review.status === 'APPEND'
    // A note needs every video to have passed, a decision needs none to have. One misfit refuses
    // the whole batch.
    if (videos.some((one) => (reviewStatus(one) === 'SUCCESS') !== isNote)) {
      const reason = isNote ? '视频尚未通过审核' : '视频已通过审核，只能追加说明'
      throw new Refusal('VIDEO_REVIEW_CHANGED', reason)
    }
    if (review.status === 'FAILURE' && review.message.trim() === '') {
      throw new Refusal('REVIEW_MESSAGE_EMPTY', '请输入审核意见')
    }
    for (const { reviews } of videos) reviews.unshift(review)
    if (!isNote) this.updateLesson()
  }

  private find(videoId: string): PlanVideo {
    const found = this.videos.find(({ video }) => video.videoId === videoId)
    if (!found) throw new Refusal('VIDEO_NOT_FOUND', '视频不存在或已被删除')
    return found
  }

  /**
   * One video that waits or has failed keeps the lesson in preparation; a plan without videos
   * doesn't.
   */
  private updateLesson(): void {
    const { lesson } = this.facts
    if (!lesson) return
    lesson.isBeingPrepared = this.videos.some((one) => reviewStatus(one) !== 'SUCCESS')
    // The old list is still in place while the new one is built, which is how isCommon carries
    // over.
    lesson.videos = this.videos.map(({ video, question }) => ({
      video,
      isCommon: lesson.videos.some((one) => one.video === video && one.isCommon),
      questionId: question > 0 ? String(question) : undefined,
    }))
  }
}

export function byQuestion(one: PlanVideo, other: PlanVideo): number {
  return one.question - other.question
}

function refuseUnlessOwn(user: Account, { uploader }: PlanVideo): void {
  if (uploader !== user) throw new Refusal('NO_PERMISSION', '只能修改自己上传的视频')
}
