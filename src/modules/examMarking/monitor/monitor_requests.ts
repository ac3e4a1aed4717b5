/*
 * Builds the monitor's read requests and turns their answers into the records of the models. Each
 * function picks a sender from the network layer, pairs it with a reader and hands both to ask
 * together with the caller's signal, so a screen that goes away can abort its requests. Nothing is
 * stored here; the states that call these functions keep the results.
 */
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ask } from '../../../net/ask'
import { QorExamcenterNet as Net } from '../../../net/qor_examcenter_net'
import {
  MarkingProgressByQuestionModel,
  MarkingProgressByTeacherModel,
  OnlineTeachers,
  QuestionMarkReviewModel,
  TeacherSchoolProgressModel,
} from './models/monitor_records'

/** What is watched: a paper, or one of its classes. */
export interface MonitorScope {
  examPaperId: QorId
  /**
   * Left out, the requests concern the whole paper.
   */
  classId?: QorId | undefined
}

export function askOnline(examPaperId: QorId, signal: AbortSignal) {
  const sender = Net.get_examcenter_teacher_monitor_teacher_online_static(examPaperId)
  // A set makes it cheap to look up each teacher of a list. An answer without a record is read as
  // an empty one first.
  const read = kind.into(OnlineTeachers, ({ onlineTeacherIds }) => new Set(onlineTeacherIds))
  return ask(sender, read, signal)
}

/**
 * The paper's id is split off and the remaining fields go out together as one object, so a field
 * added to this type is sent without further change.
 */
export function askQuestions(
  {
    examPaperId,
    ...part
  }: MonitorScope & { teacherId?: QorId | undefined; questionIds?: QorId[] | undefined },
  signal: AbortSignal,
) {
  const sender = Net.post_examcenter_teacher_markingprogress_by_question_new(examPaperId, part)
  return ask(sender, kind.list(MarkingProgressByQuestionModel), signal)
}

/**
 * An undefined schoolId asks for the teachers without choosing a school.
 */
export function askTeachers(examPaperId: QorId, schoolId: QorId | undefined, signal: AbortSignal) {
  const sender = Net.post_examcenter_teacher_markingprogress_teacher_school_progress(
    examPaperId,
    schoolId,
  )
  return ask(sender, kind.list(TeacherSchoolProgressModel), signal)
}

export function askMarkers(scope: MonitorScope, questionId: QorId, signal: AbortSignal) {
  const { examPaperId } = scope
  const sender = Net.post_examcenter_teacher_markingprogress_by_teacher_new(
    examPaperId,
    questionId,
    scope,
  )
  return ask(sender, kind.list(MarkingProgressByTeacherModel), signal)
}

/** A row for each question, or for each teacher of one question. */
export function askReview(scope: MonitorScope, questionId: QorId | undefined, signal: AbortSignal) {
  // The missing question id chooses the endpoint. Both answers fit one model because the names of
  // question, teacher and school are optional in it.
  const { examPaperId } = scope
  const sender =
    questionId === undefined
      ? Net.get_examcenter_teacher_markingprogress_monitoring_total_review(examPaperId, scope)
      : Net.get_examcenter_teacher_markingprogress_monitoring_question_review(
          examPaperId,
          questionId,
          scope,
        )
  return ask(sender, kind.list(QuestionMarkReviewModel), signal)
}
