/*
 * Describes a homework as one pupil sees it in a list. Dates, run status and results come from the
 * module and work of the given piece, while the video and materials fields are looked up in all
 * modules of the homework. Statuses are worked out against the clock at each call, so a record can
 * pass from PENDING to RUNNING without a change to the data.
 */
import type { QorJsonMap } from '../../../src/json/qor_json'
import { schoolTime } from '../../exams/school_time'
import type { SandboxState } from '../../school/sandbox_state'
import type { Piece } from '../correcting/correction_records'
import type { HomeworkModule } from '../homework_module'

/**
 * A module without a period has not started; one whose start is this very moment has.
 */
export function hasStarted({ plan: { period } }: HomeworkModule): boolean {
  return period !== undefined && period.start <= Date.now()
}

/** None while the work is handed in. */
export function unSubmitStatusOf({ module, work }: Piece): string | null {
  const { period } = module.plan
  if (work.isHandedIn) return null
  if (!period) return 'UN_PUBLISH'
  // A reopened work gets past this line even in a closed module, and the next line then gives it
  // RESUBMIT if the end has passed.
  if (module.isClosed && !work.isReopened) return 'OVERDUE'
  // Before the end it is UN_SUBMIT, also for work that was sent back.
  return period.end < Date.now() ? 'RESUBMIT' : 'UN_SUBMIT'
}

/** A homework in the pupil's list. */
export function listItemRecord(state: SandboxState, piece: Piece): QorJsonMap {
  const { homework, module, work } = piece
  const { period, type, questions } = module.plan
  // The two plans come in the order of the names, each undefined if the homework has no such
  // module.
  const [video, materials] = ['VIDEO', 'MATERIALS'].map(
    (wanted) => homework.modules.find(({ plan }) => plan.type === wanted)?.plan,
  )
  const course = state.courses.find(
    ({ school, gradeCode, subjectCode }) =>
      school === homework.school &&
      gradeCode === homework.gradeCode &&
      subjectCode === homework.subjectCode,
  )
  // Work marked by a review alone, without questions, gets null for score and errors instead of a
  // misleading 0.
  const isScored = work.state === 'marked' && questions.length > 0
  // Anything short of full marks is an error: 4 points of 5 count, and so does half right on a
  // question without points. Unmarked answers would pass this filter too, but `isScored` holds the
  // count back until all are marked.
  const wrong = work.answers.filter(({ marking, question: { fullScore } }) =>
    fullScore === undefined ? marking?.verdict !== 1 : marking?.score !== fullScore,
  )
  return {
    homeworkId: homework.id,
    name: homework.name,
    // a topic of questions is an exercise, whatever else it holds
    homeworkType:
      homework.type === 'SCHEDULING' && type !== 'SCHEDULING' ? 'FREELY' : homework.type,
    course: course?.code ?? homework.subjectCode,
    startTime: timeText(period?.start),
    endTime: timeText(period?.end),
    serverTime: timeText(Date.now()),
    limitTime: homework.type === 'ONLINE' ? 45 * 60 : 0,
    answerPublishType: homework.type === 'ONLINE' ? 'AFTER_SUBMITTED' : 'AFTER_END_TIME',
    scorePublishType: 'ENABLE',
    studentStatus: work.submitStatus,
    unSubmitStatus: unSubmitStatusOf(piece),
    runStatus: hasStarted(module) ? 'RUNNING' : 'PENDING',
    // an online exercise has verdicts only
    score: isScored && homework.type !== 'ONLINE' ? work.total : null,
    errorCount: isScored ? wrong.length : null,
    level: work.review?.level ?? null,
    hasVideo: video !== undefined,
    videoType: homework.videoType,
    videoStartTime: timeText(video?.period?.start),
    videoEndTime: timeText(video?.period?.end),
    hasVideoResource: video !== undefined,
    resourceActive: materials !== undefined,
    hasResource: materials?.period !== undefined,
    active: work.takesPart,
  }
}

/**
 * A missing time becomes an empty string here, not null.
 */
function timeText(time: number | undefined): string {
  return time === undefined ? '' : schoolTime(time)
}
