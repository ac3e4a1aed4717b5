/*
 * Declares the task list and the summary screen, with what the summary needs from a task, and
 * loads both on demand.
 */
import type { QorId } from '../../json/qor_json'
import type { NextOf, Pages, Route } from '../../kit/navigation/qor_routes'
import type { ExamPaperModel } from '../analyse/exam_paper_model'

interface Own {
  '/ResourceAuditPage': Route
  '/RecommendGatherPage': Route<{
    /**
     * Three fields of a paper suffice: the id and the course code for the requests, the course
     * name for the subject picker.
     */
    summary_exam_papers: readonly Pick<ExamPaperModel, 'id' | 'courseCode' | 'courseName'>[]
    /** A combined task has none. */
    examination_id?: QorId
    recommend_type?: string
  }>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

export const pages: Pages<Own> = {
  '/ResourceAuditPage': async () => (await import('./resource_audit_page')).ResourceAuditPage,
  '/RecommendGatherPage': async () => (await import('./recommend_gather_page')).RecommendGatherPage,
}

/**
 * The summary is reached from the task list.
 */
export const next: NextOf<Own> = {
  '/ResourceAuditPage': ['/RecommendGatherPage'],
}
