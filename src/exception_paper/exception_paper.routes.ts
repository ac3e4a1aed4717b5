import type { Pages, Route, Undeclared } from '../kit/navigation/qor_routes'

interface Own {
  '/ExceptionPaperEnterPage': Route<{
    schoolId: string
    semester: string
    year: string
    exampaperId: string
    isScanMarking: boolean
    exampaperTitle: string
    examStatus: string
  }>
  '/ExceptionPaperClassPage': Route<Undeclared>
}

declare module '../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {}
