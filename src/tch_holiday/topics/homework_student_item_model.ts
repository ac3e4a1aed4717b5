import { kind, qorModel, type QorRead } from '../../json/qor_model'

const VideoInfo = qorModel({
  videoStartTime: kind.optional(kind.int),
  videoEndTime: kind.optional(kind.int),
  /** "VIDEO": a recording for the player. All others are shown on a web page. */
  homeworkStudyType: kind.text,
})

const ResourceInfo = qorModel({ homeworkStatus: kind.text, hasResource: kind.flag })

/** A topic of a holiday task, as the students get it. */
export const HomeworkStudentItemModel = qorModel({
  homeworkId: kind.id,
  courseName: kind.text,
  name: kind.text,
  homeworkType: kind.text,
  homeworkStatus: kind.text,
  videoInfo: kind.optional(VideoInfo),
  resourceInfo: kind.optional(ResourceInfo),
})
export type HomeworkStudentItemModel = QorRead<typeof HomeworkStudentItemModel>
