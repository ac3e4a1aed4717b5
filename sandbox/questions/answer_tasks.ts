/*
 * Chooses the homework whose questions a teacher answers, and describes each as a record for the
 * app. The choice and the record share the same tests for questions and for the period, so a
 * change to one of these shows in both. Videos come from a lesson that is tied to the homework.
 */
import type { QorId, QorJsonMap } from '../../src/json/qor_json'
import { type Homework, isFinished, moduleOf } from '../homework/homework'
import type { Account } from '../school/account'
import type { SandboxState } from '../school/sandbox_state'
import { subjectNames } from '../school/school'
import { VideoLessons } from '../videos/video_lessons'

/** The homework whose questions a teacher answers: all of the holidays, and the newest other. */
export function answerTasksOf(state: SandboxState, user: Account): Homework[] {
  // The slice below takes the first twelve, so the order of this list decides which ordinary
  // homework counts as newest.
  const all = state.homework.of(user)
  const ordinary = all.filter(
    (one) => !one.holidayTask && !moduleOf(one).plan.unified && hasQuestions(one),
  )
  const tasks = [...all.filter(({ holidayTask }) => holidayTask), ...ordinary.slice(0, 12)]
  // Those that have begun come first; within both halves the order stays as it was.
  return [...tasks.filter(hasBegun), ...tasks.filter((one) => !hasBegun(one))]
}

export function hasBegun(homework: Homework): boolean {
  // Without a period the start is taken as infinite, so the homework has not begun.
  return (playPeriod(homework)?.start ?? Infinity) < Date.now()
}

/** A homework without videos has an empty plan. */
export function videoPlanId(state: SandboxState, homework: Homework): QorId {
  // Without a lesson the id is derived from the homework's: 500 gives 501n, and the same at each
  // call.
  return lessonOf(state, homework)?.holidayvideoId ?? BigInt(homework.id) + 1n
}

/** When its video can be watched, or else its main part be done. */
export function playPeriod(homework: Homework): { start: number; end: number } | undefined {
  // The video's period wins, even if the main module has another.
  const video = homework.modules.find(({ plan }) => plan.type === 'VIDEO')
  return (video ?? moduleOf(homework)).plan.period
}

export function answerTaskRecord(state: SandboxState, homework: Homework): QorJsonMap {
  const { holidayTask, type } = homework
  // A scheduling homework of the holidays is itself the plan, so its record has no
  // `holidayTaskId`.
  const isPlan = holidayTask !== undefined && type === 'SCHEDULING'
  const period = playPeriod(homework)
  return {
    holidayvideoId: videoPlanId(state, homework),
    holidayTaskId: isPlan ? null : (holidayTask?.id ?? null),
    homeworkId: homework.id,
    name: homework.name,
    courseName: subjectNames[homework.subjectCode] ?? '',
    type,
    noticeCount: state.part(VideoLessons).noticesOf(homework).length,
    taskType: isPlan ? 'holidayvideo' : 'homework',
    division: homework.source === 'TEACHER' ? '' : isPlan ? 'SCHOOL_BASED' : 'MUNICIPAL',
    playStartTime: period?.start ?? null,
    playEndTime: period?.end ?? null,
    finished: isFinished(homework),
    studyType: hasQuestions(homework) ? 'QUESTION_VIDEO' : 'VIDEO',
  }
}

function lessonOf(state: SandboxState, homework: Homework) {
  // Compared by identity: a copy of the homework would find no lesson.
  return state.part(VideoLessons).all.find((lesson) => lesson.homework === homework)
}

function hasQuestions(homework: Homework): boolean {
  // Only the main module counts; questions in others don't make it a homework with questions.
  return moduleOf(homework).plan.questions.length > 0
}
