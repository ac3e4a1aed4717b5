import { kind, qorModel, type QorRead } from '../../json/qor_model'
import { ClassorgInfoModel } from './classorg_info_model'

const views = {
  showTabMonitorOnline: kind.flag,
  showTabMonitorMarkingTeacher: kind.flag,
  showTabMonitorMarkingClass: kind.flag,
  showTabMonitorStudentAnswer: kind.flag,
  classOrgList: kind.list(ClassorgInfoModel),
}

/** Which views of a homework's monitor the user may see. */
export const MonitorInfoModel = qorModel({
  ...views,
  showTabMonitorMarkingQuestion: kind.flag,
  type: kind.text,
  source: kind.text,
  grade: kind.text,
  distributeWay: kind.text,
})
export type MonitorInfoModel = QorRead<typeof MonitorInfoModel>

/** The same for one module of a holiday homework. */
export const HomeworkModuleModel = qorModel({
  ...views,
  showMonitorWatchDetail: kind.orElse(kind.flag, true),
  type: kind.text,
  /** To whom it was published. */
  rangeType: kind.text,
})
export type HomeworkModuleModel = QorRead<typeof HomeworkModuleModel>

export const HolidayHomeworkModulesModel = qorModel({ modules: kind.list(HomeworkModuleModel) })
export type HolidayHomeworkModulesModel = QorRead<typeof HolidayHomeworkModulesModel>
