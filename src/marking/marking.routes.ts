import type { QorId } from '../json/qor_json'
import type { PaperType } from '../net/exam_marking_net'
import type { Pages, Route } from '../kit/navigation/qor_routes'

interface Own {
  '/MarkingPage': Route<{
    exam_paper_id: QorId
    /** Absent: the answers of all classes. */
    class_id?: QorId | undefined
    /** Absent: "exam". */
    paper_type?: PaperType
    /** How many tasks the list has promised. */
    entry_pending_count?: number
  }>
}

declare module '../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/MarkingPage': async () => (await import('./pages/marking_page')).MarkingPage,
}
