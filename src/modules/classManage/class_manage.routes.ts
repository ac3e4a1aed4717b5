/*
 * Ties the screens of class management to the router. One type gives the arguments and the closing
 * result of each path, and is merged into the shared route table; the value maps then have to
 * match it.
 */
import type { QorId } from '../../json/qor_json'
import type { NextOf, Pages, Route } from '../../kit/navigation/qor_routes'
import type { UserClassBean } from './model/user_class_bean'

/** The classes of the top bar's menu, and the place of the one to begin with. */
interface Classes {
  info: readonly UserClassBean[]
  index: number
}

interface Own {
  '/ClassManagePage': Route
  '/ClassStudentManagePage': Route<Classes>
  '/ClassStudentSearchPage': Route<UserClassBean>
  '/SetClassPositionsPage': Route<Classes, true>
  /** True: the choice was saved. */
  '/StudentPickerPage': Route<
    { subject_name: string; subject_code: string; classorg_id: QorId; student_ids: QorId[] },
    true
  >
}

/**
 * Merged into the router's own interface, so that PageProps and RouteArguments know these paths.
 */
declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

/**
 * Each import stands inside a function, so a screen's module is loaded when its function is called
 * and not with this table.
 */
export const pages: Pages<Own> = {
  '/ClassManagePage': async () => (await import('./class_manage_page')).ClassManagePage,
  '/ClassStudentManagePage': async () =>
    (await import('./students/class_student_manage_page')).ClassStudentManagePage,
  '/ClassStudentSearchPage': async () =>
    (await import('./students/class_student_search_page')).ClassStudentSearchPage,
  '/SetClassPositionsPage': async () =>
    (await import('./positions/set_class_positions_page')).SetClassPositionsPage,
  '/StudentPickerPage': async () =>
    (await import('./positions/student_picker_page')).StudentPickerPage,
}

/**
 * The class list leads here when a card is tapped.
 */
export const next: NextOf<Own> = {
  '/ClassManagePage': ['/ClassStudentManagePage'],
}
