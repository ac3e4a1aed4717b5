/*
 * Keeps a lesson for each homework with a video module: its videos, its notices and the teachers'
 * play logs. The constructor builds the lessons from `lessonFacts`, and users reach them through
 * `of` and `find`, limited to the homework open to them. Lessons, notices, logs and example
 * pictures draw their ids from one counter. Homework without a lesson can still have notices,
 * which `noticesOf` keeps apart.
 */
import type { QorId } from '../../src/json/qor_json'
import { schoolTime } from '../exams/school_time'
import { type Homework, moduleOf } from '../homework/homework'
import type { Sitting } from '../homework/student_work'
import type { Account } from '../school/account'
import type { SandboxState } from '../school/sandbox_state'
import { Refusal } from '../server/refusal'
import { Chance } from '../sheets/chance'
import { equation } from '../sheets/questions/math_questions'
import { lessonFacts } from './first_lessons'
import { type StoredVideo, VideoStore } from './video_store'

export interface LessonVideo {
  video: StoredVideo
  isCommon: boolean
  /** The question that it explains. */
  questionId: string | undefined
}

export interface LessonNotice {
  id: QorId
  author: Account
  time: number
  content: string
  /** In the storage. */
  picturePaths: string[]
}

/** A teacher's sitting. Students' lie with their work, where the monitors count them. */
export interface PlayLog extends Sitting {
  id: QorId
  user: Account
  videoId: string
  lastPlayPointSec: number
}

/** The videos of a homework, and what belongs to them. */
export interface VideoLesson {
  holidayvideoId: QorId
  homework: Homework
  isBeingPrepared: boolean
  videos: LessonVideo[]
  /** Newest first. */
  notices: LessonNotice[]
  /** The one that was written last comes first. */
  logs: PlayLog[]
}

/** One lesson for each homework that has a video module. */
export class VideoLessons {
  readonly all: VideoLesson[]
  /**
   * Filled on first request, with the homework object itself as the key.
   */
  private readonly otherNotices = new Map<Homework, LessonNotice[]>()
  private lastId = 1846302517780000000n
  private readonly state: SandboxState

  constructor(state: SandboxState) {
    this.state = state
    // `state` has to be set before this, since `firstLesson` reads it. The filter runs once, over
    // the homework that exists at this moment.
    this.all = state.homework.all
      .filter(({ modules }) => modules.some(({ plan }) => plan.type === 'VIDEO'))
      .map((homework) => this.firstLesson(homework))
  }

  newId(): QorId {
    return ++this.lastId
  }

  of(user: Account): VideoLesson[] {
    const homework = this.state.homework.openTo(user)
    return this.all.filter((lesson) => homework.includes(lesson.homework))
  }

  find(user: Account, homeworkId: QorId): VideoLesson {
    // A homework that isn't open to the user is refused in the same way as one without videos.
    const found = this.of(user).find(({ homework }) => homework.id === homeworkId)
    if (!found) throw new Refusal('VIDEO_NOT_FOUND', '该作业没有视频')
    return found
  }

  /** The list itself, to be changed. A homework without videos has one too. */
  noticesOf(homework: Homework): LessonNotice[] {
    const lesson = this.all.find((one) => one.homework === homework)
    if (lesson) return lesson.notices
    // The first notices are made once and then kept. Made anew on each call, they would get other
    // ids, and what a caller had changed in the list would be lost.
    const notices = this.otherNotices.get(homework) ?? this.firstNotices(homework)
    this.otherNotices.set(homework, notices)
    return notices
  }

  /** With the id of an earlier log it takes that one's place, whatever video that named. */
  log(lesson: VideoLesson, log: Omit<PlayLog, 'id' | 'time'>, id: QorId | null): QorId {
    // The user has to match as well, so nobody can overwrite another's log by its id.
    const earlier = lesson.logs.find((one) => one.id === id && one.user === log.user)
    if (id !== null && !earlier) throw new Refusal('PLAY_LOG_NOT_FOUND', '观看记录不存在')
    // A replaced log keeps its id and its first time, so repeated reports don't move the start of
    // the sitting.
    const taken = { ...log, id: id ?? this.newId(), time: earlier?.time ?? Date.now() }
    // The log written last moves to the front: with the logs b, a, a new report for a gives a, b.
    // The array is replaced, not changed, so a reference taken earlier keeps the old state.
    lesson.logs = [taken, ...lesson.logs.filter((one) => one !== earlier)]
    return taken.id
  }

  private firstLesson(homework: Homework): VideoLesson {
    const { videos, isBeingPrepared = false } = lessonFacts(homework.name)
    const store = this.state.part(VideoStore)
    return {
      holidayvideoId: this.newId(),
      homework,
      isBeingPrepared,
      videos: videos.map(({ clip, title, isCommon = false, questionId }) => ({
        video: store.add(clip, title),
        isCommon,
        questionId,
      })),
      notices: this.firstNotices(homework),
      logs: [],
    }
  }

  private firstNotices({ name }: Homework): LessonNotice[] {
    const author = this.state.account('teacher')
    return (lessonFacts(name).notices ?? []).map(({ hoursAgo, content, pictures = 0 }) => {
      // Counted back from the moment of the call, so the notices have the same age whenever the
      // sandbox starts.
      const time = Date.now() - hoursAgo * 3600_000
      // Each call of `example` stores one photo and returns its path. A notice without `pictures`
      // gets an empty list.
      const picturePaths = Array.from({ length: pictures }, () => this.example(author, time))
      return { id: this.newId(), author, time, content, picturePaths }
    })
  }

  /** The photo of a worked example. */
  example(author: Account, time: number): string {
    // The fresh id keeps the paths of two examples apart, even with the same author and time.
    const path = `notices/${this.newId()}.jpg`
    this.state.storage.photos.set(path, {
      student: { id: String(author.id), name: author.name },
      classorg: '例题',
      date: schoolTime(time).slice(5, 10).replace('-', '.'),
      number: '1.',
      prompt: equation.prompt,
      lines: equation.answer(new Chance(path)).lines,
      degrees: 0,
      isBlurred: false,
    })
    return path
  }
}

export function isInPlayPeriod({ homework }: VideoLesson): boolean {
  const { period } = moduleOf(homework, 'VIDEO').plan
  // Without a period the answer is false; both ends belong to the period.
  return period !== undefined && period.start <= Date.now() && Date.now() <= period.end
}
