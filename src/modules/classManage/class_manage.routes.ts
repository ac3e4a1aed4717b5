import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'

interface Own {
  '/ClassManagePage': Route
  '/ClassStudentManagePage': Route<Undeclared>
  '/ClassStudentSearchPage': Route<Undeclared>
  '/SetClassPositionsPage': Route<Undeclared>
  '/StudentPickerPage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
