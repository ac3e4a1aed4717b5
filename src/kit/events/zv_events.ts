import type { QorId } from '../../json/qor_json'
import { ZVEvent } from './zv_event_bus'

// Login and the server's state

/** The account was used on another device. */
export class ZVNUserDidKickedOutEvent extends ZVEvent {}

/** The server has closed itself for maintenance. */
export class ZVNSystemUnusableEvent extends ZVEvent {}

export class ZVNAuthTokenUpdateSuccessEvent extends ZVEvent {
  readonly newToken: string

  constructor(newToken: string) {
    super()
    this.newToken = newToken
  }
}

/** The login can no longer be renewed. */
export class ZVNAuthTokenUpdateFailedEvent extends ZVEvent {}

/** Asks the first screen to log out. */
export class LogoutEvent extends ZVEvent {}

/** The scanner may go on. */
export class QorScanStartScanEvent extends ZVEvent {}

// Filters, complaints and feedback

/** The school year, semester, grades or subjects must be read again. */
export class FilterRefreshEvent extends ZVEvent {}

/** A complaint was handled. */
export class SuggestApplySolveEvent extends ZVEvent {}

/** Feedback was submitted. */
export class SRAddSuccessEvent extends ZVEvent {}

/** An announcement was published. */
export class NoticeAddSuccessEvent extends ZVEvent {}

// Marking exams

/** The marking screen was left. */
export class MarkingPageBackEvent extends ZVEvent {}

export class MarkingQuestionProgressRefresh extends ZVEvent {
  readonly questionIds: readonly QorId[]
  readonly exampaperId: string

  constructor(questionIds: readonly QorId[], exampaperId: string) {
    super()
    this.questionIds = questionIds
    this.exampaperId = exampaperId
  }
}

/** A score was chosen in the list of marked papers. */
export class MissionRefresh extends ZVEvent {
  readonly data: readonly unknown[]
  readonly score: string

  constructor(data: readonly unknown[], score: string) {
    super()
    this.data = data
    this.score = score
  }
}

/** The rule for exceptions was saved, or tasks were assigned. */
export class MarkingExceptionRuleChangeEvent extends ZVEvent {}

export class ExceptionPaperRefreshClassStateEvent extends ZVEvent {}

// Marking homework

/** The marking screen of a homework was left. No id: nothing was submitted. */
export class HomeworkMarkingPageBackEvent extends ZVEvent {
  readonly homeworkId: QorId | undefined

  constructor(homeworkId?: QorId) {
    super()
    this.homeworkId = homeworkId
  }
}

/** A recording starts; the others pause. */
export class HomeworkDetailAudioPlayEvent extends ZVEvent {
  readonly resource: unknown

  constructor(resource: unknown) {
    super()
    this.resource = resource
  }
}

/** A video starts; recordings pause. */
export class HomeworkDetailAudioPauseEvent extends ZVEvent {}

export class HomeworkDetailRefreshListPageEvent extends ZVEvent {}

/** A correction was saved. */
export class RefreshScheduleListEvent extends ZVEvent {}

// Reading and punch-in homework

/** The next student's reading homework is there. */
export class AHNextDataEvent extends ZVEvent {
  readonly data: unknown

  constructor(data: unknown) {
    super()
    this.data = data
  }
}

/** The next student's punch-in homework is there. */
export class PIHNextDataEvent extends ZVEvent {
  readonly data: unknown

  constructor(data: unknown) {
    super()
    this.data = data
  }
}

/** A recording starts; the others stop. */
export class AHPlayAudioEvent extends ZVEvent {
  readonly audioPath: string

  constructor(audioPath: string) {
    super()
    this.audioPath = audioPath
  }
}

export class AHStopPlayAudioEvent extends ZVEvent {}

export class AHChangeQuestionEvent extends ZVEvent {}

export class AHAudioRecordFinishEvent extends ZVEvent {}

export class OnlineHomeworkSubmitBackEvent extends ZVEvent {}

/** A picture drawn by the teacher was saved. */
export class PIHCreateImageSuccessEvent extends ZVEvent {
  readonly imageData: Uint8Array

  constructor(imageData: Uint8Array) {
    super()
    this.imageData = imageData
  }
}

// Drawing boards

/** Zoom and pan go back to their start. */
export class ZVWBInteractiveViewerInitEvent extends ZVEvent {}

/** The pan goes back to its start. */
export class ZVWBInteractiveViewerTranslateInitEvent extends ZVEvent {}

export class StuBoardRefreshToolBarEvent extends ZVEvent {}

// Questions and answers

export class StuQARefreshCountEvent extends ZVEvent {}

export class StuQAChatRefreshEvent extends ZVEvent {}

export class StuQAChatListRefreshEvent extends ZVEvent {}

export class StuQAModuleChatEditBackEvent extends ZVEvent {}

// Videos

/** Another video was chosen. */
export class VHChangeVideoEvent extends ZVEvent {
  readonly item: unknown

  constructor(item: unknown) {
    super()
    this.item = item
  }
}

export class VHChangeVideoPlayStateEvent extends ZVEvent {
  readonly isPlaying: boolean

  constructor(isPlaying: boolean) {
    super()
    this.isPlaying = isPlaying
  }
}

/** The filter of the explained videos was confirmed. */
export class VideoExplainRefreshEvent extends ZVEvent {
  readonly currentTerm: unknown
  readonly currentSeme: unknown
  readonly classId: QorId
  readonly subjectCode: string | undefined
  readonly gradeCode: string | undefined

  constructor(filter: {
    currentTerm: unknown
    currentSeme: unknown
    classId: QorId
    subjectCode?: string | undefined
    gradeCode?: string | undefined
  }) {
    super()
    this.currentTerm = filter.currentTerm
    this.currentSeme = filter.currentSeme
    this.classId = filter.classId
    this.subjectCode = filter.subjectCode
    this.gradeCode = filter.gradeCode
  }
}
