/*
 * Read-only access to the tasks of recommending questions: a paged search, the version of a task's
 * data, and summaries by class and by school. Each handler takes the Recommendations part of the
 * state and starts from what belongs to the user. The three routes for one recommendation first
 * resolve recommendId with find, then ask the same object for the result.
 */
import { Recommendations, recommendTaskRecord } from '../../analysis/recommendations'
import { fits } from '../../analysis/work_filter'
import { endpoint, type Endpoint } from '../../server/endpoint'
import { id, int, oneOf, optional, text } from '../../server/kinds'
import { page } from '../../server/page'

/**
 * These are the fields that the shared work filter gets, plus the paging. The whole query is
 * handed to fits, so a renamed key would have to change there too.
 */
const taskQuery = {
  page: int,
  size: int,
  year: text,
  semester: text,
  startTime: text,
  endTime: text,
  grade: optional(text),
  subject: optional(text),
}

const summaries = 'examcenter/teacher/exampaper/question/recommend'
const summaryQuery = {
  examinationId: optional(id),
  recommendId: id,
  recommendType: optional(oneOf('EXAM', 'MIXED')),
}

/** The tasks of recommending questions, and their summaries. */
export const recommendEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    'resources/recommend/complex/task/search',
    { query: taskQuery },
    ({ state, user }, query) => {
      const found = state
        .part(Recommendations)
        .of(user)
        .filter(({ exam }) => fits(exam.plan, query))
      // The paging keys have other names in this request than page expects, hence the translation.
      return page(found, { pageNum: query.page, pageSize: query.size }, recommendTaskRecord)
    },
  ),
  endpoint(
    'GET',
    'resources/recommend/exam/data/version',
    { query: { recommendId: id } },
    ({ state, user }, { recommendId }) => {
      const all = state.part(Recommendations)
      return all.dataVersion(all.find(user, recommendId).task)
    },
  ),
  endpoint(
    'GET',
    `${summaries}/class/summary/list`,
    { query: { course: text, ...summaryQuery } },
    ({ state, user }, { recommendId }) => {
      const all = state.part(Recommendations)
      // A recommendId leads to a task and a part. The class summary needs both, whereas the school
      // summary and the data version depend on the task alone.
      const { task, part } = all.find(user, recommendId)
      return all.classSummary(task, part)
    },
  ),
  endpoint(
    'GET',
    `${summaries}/school/summary/list`,
    { query: summaryQuery },
    ({ state, user }, { recommendId }) => {
      const all = state.part(Recommendations)
      return all.schoolSummary(all.find(user, recommendId).task)
    },
  ),
]
