import type { QorId } from '../../json/qor_json'
import type { Pages, Route } from '../../kit/navigation/qor_routes'
import type { StuInfoModel } from './models/homework_detail_model'
import type { HomeworkMarkingMode } from './models/homework_marking_mode'

interface Own {
  '/HomeworkMarkingPage': Route<{
    homework_id: string
    /** Absent: "byQuestion". */
    marking_mode?: HomeworkMarkingMode
    /** By question and by student. */
    class_id?: QorId
    /** The question to begin with. Absent: the first that is still to mark. */
    question_seq?: number
    /** By student: all who have handed in, and the one to begin with. */
    stu_list?: readonly StuInfoModel[]
    stu_id?: QorId
    stu_name?: string
    /** A student has a rate in place of a total. */
    is_online_homework?: boolean
    /** The module of a holiday homework, such as "EXERCISES". */
    marking_type?: string | undefined
  }>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/HomeworkMarkingPage': async () =>
    (await import('./pages/homework_marking_page')).HomeworkMarkingPage,
}
