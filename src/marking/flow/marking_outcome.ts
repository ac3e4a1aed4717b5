import { ZVToast } from '../../kit/feedback/zv_toast'
import type { QorAnswer, QorFailure } from '../../net/ask'
import { ZVNetConfig } from '../../net/zv_net_config'

/** What has happened. The screen's coordinator knows what comes after each. */
export type MarkingEvent =
  /** The current question group is another one, or its missions are no longer true. */
  | 'questionChosen'
  /** The current group of students is another one. */
  | 'groupChosen'
  | 'answersCame'
  /** Everything on the screen has its score. */
  | 'scoresComplete'
  | 'submitWanted'
  /** The server has the results of the current group. */
  | 'saved'
  /** It may have a report of them, to which no reply came. */
  | 'reportDoubted'
  /** The last of the known missions is saved. */
  | 'missionsDone'
  /** The last student with the score that is filtered by is saved. */
  | 'bandDone'
  | 'helpWanted'
  /** Nothing is left to do for the question, help for others included. */
  | 'questionDone'
  | 'stayWanted'
  | 'nextQuestionWanted'
  /** Nothing of the teacher's own is left to mark. */
  | 'allMarked'
  /** No arbitration or problem paper waits. */
  | 'nothingWaits'
  /** The question was reset on the server; then: the teacher waits for its new work. */
  | 'questionReset'
  | 'resetAccepted'
  | 'leaveWanted'

/** How a step has ended: with an event, with a load that failed, or with nothing more to do. */
export type MarkingOutcome = MarkingEvent | QorFailure | undefined

/** The outcome of a load that has no value. */
export function failureOf(reply: QorAnswer<unknown>): QorFailure | undefined {
  return reply.status === 'failed' ? reply : undefined
}

/** The questions were reset, and their missions are gone. */
export function isNotPresent(reply: QorAnswer<unknown>): boolean {
  const code = failureOf(reply)?.code
  return code === 'MARKING_MISSION_NOT_PRESENT' || code === 'MARKING_QUESTION_NOT_PRESENT'
}

/** Whether a search for help ends the work here. From any other failure follows only that there is none. */
export function endsWork(reply: QorAnswer<unknown>): boolean {
  if (reply.status !== 'failed') return reply.status === 'dropped'
  return isNotPresent(reply) || isAboutLogin(reply)
}

/** An alert says so, and nothing may cover it. */
function isAboutLogin({ code }: QorFailure): boolean {
  return ZVNetConfig.instance.ignoreToastCode.includes(code)
}

/** A colleague has marked the answers, works on them, or was given them. The server has moved on. */
const codesOfOthers = [
  'MARKING_MISSION_MARKED',
  'MARKING_MISSION_ASSISTED',
  'MISSION_LOCKED_BY_OTHERS',
  'NO_PERMISSION',
  'PERMISSION_DENIED',
]

/** Trying again can't help: the teacher needs the work that is left. */
export function belongsToOthers({ code }: QorFailure): boolean {
  return codesOfOthers.includes(code)
}

/** A colleague has the answer, or it was given back to its student. */
export function isGone(failure: QorFailure): boolean {
  return belongsToOthers(failure) || isNotPresent(failure)
}

/** Tells the server's message, unless it is about the login. */
export function showFailure(failure: QorFailure, otherwise = ''): void {
  if (!isAboutLogin(failure)) ZVToast.show(failure.message || otherwise)
}

const submitRefusals: Partial<Record<string, string>> = {
  MARKING_MISSION_MARKED: '任务已被其他教师批阅',
  MARKING_STATUS_INVALID: '考试不在批阅状态',
}

export function showSubmitFailure(failure: QorFailure): void {
  const message = submitRefusals[failure.code] ?? failure.message
  showFailure({ ...failure, message }, '提交失败，请稍后再试')
}
