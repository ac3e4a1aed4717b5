import { kind, qorModel, type QorRead } from '../../../json/qor_model'

const { id, int, text } = kind

/** A homework whose answer videos, questions and announcements the teacher looks after. */
export const TeacherQnaTaskModel = qorModel({
  holidayvideoId: kind.orElse(id, 0),
  /** Set, its questions are answered from the holiday task. */
  holidayTaskId: kind.optional(id),
  homeworkId: kind.orElse(id, 0),
  name: text,
  courseName: text,
  type: text,
  noticeCount: int,
  taskType: text,
  division: text,
  playStartTime: kind.optional(int),
  playEndTime: kind.optional(int),
  studyType: text,
})
export type TeacherQnaTaskModel = QorRead<typeof TeacherQnaTaskModel>
