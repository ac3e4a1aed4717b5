import { kind, qorModel, type QorRead } from '../../json/qor_model'

export const ScheduleOrReadingStuInfo = qorModel({
  stuId: kind.id,
  stuName: kind.text,
  status: kind.text,
  level: kind.optional(kind.int),
})
export type ScheduleOrReadingStuInfo = QorRead<typeof ScheduleOrReadingStuInfo>

const names = kind.list(kind.into(qorModel({ stuName: kind.text }), ({ stuName }) => stuName))

/** How one class stands with a punch-in or a reading. */
export const ScheduleOrReadingDetailModel = qorModel({
  homeworkType: kind.text,
  unJoinCount: kind.int,
  unSubmitCount: kind.int,
  unMarkedCount: kind.int,
  /** The machine can check the photos. */
  aimarking: kind.flag,
  /** The instructions. */
  comment: kind.text,
  submittedStuInfos: kind.list(ScheduleOrReadingStuInfo),
  unJoinNames: kind.named('unJoinStuInfos', names),
  unSubmitNames: kind.named('unSubmitStuInfos', names),
})
export type ScheduleOrReadingDetailModel = QorRead<typeof ScheduleOrReadingDetailModel>
