/*
 * Lists classworks as paged tasks for teachers and staff, lists analysis rows, and puts a handbook
 * among the school's files for download. The lists share one filter for grade, subject and start
 * time, though they send its bounds under different names. Rows are filtered first and then handed
 * to `page` with the request's page fields.
 */
import type { Classwork } from '../../classwork/classwork'
import { ClassworkRefusal } from '../../classwork/classwork_refusal'
import { Classworks } from '../../classwork/classworks'
import { handbookOf } from '../../classwork/handbooks'
import { analysisRecords, taskRecord } from '../../classwork/task_records'
import { isStaff } from '../../exams/task_record'
import { SchoolFiles } from '../../files/school_files'
import { bodyEndpoint, endpoint, type Endpoint } from '../../server/endpoint'
import { flag, id, int, list, map, nullable, oneOf, optional, text } from '../../server/kinds'
import { page } from '../../server/page'
import { classworkOf } from './classwork_of'

const taskFilter = map({
  pageNum: int,
  pageSize: int,
  gradeCode: nullable(text),
  courseCode: nullable(text),
  startDateTime: text,
  endDateTime: text,
  scanMark: flag,
  type: oneOf('REGULAR', 'QUICK_REVIEW'),
})

const analysisFilter = {
  pageNum: int,
  pageSize: int,
  gradeCode: text,
  courseCode: text,
  year: text,
  semester: text,
  startDayMs: text,
  endDayMs: text,
  createMode: text,
}

const handbookWish = map({
  classworkId: id,
  userType: optional(oneOf('student', 'teacher')),
  personalParts: optional(list(oneOf('extraContents', 'extraAnswers', 'wrongs', 'explains'))),
})

/** What is empty asks for all. */
function fits(
  { plan }: Classwork,
  filter: { gradeCode: string | null; courseCode: string | null },
  [from, to]: [string, string],
): boolean {
  // Both ends of the time range count. An empty `from` becomes 0 and an empty `to` becomes
  // Infinity, so with '1000' and '' a start of 1000 fits and 999 does not.
  return (
    (!filter.gradeCode || filter.gradeCode === plan.gradeCode) &&
    (!filter.courseCode || filter.courseCode === plan.subjectCode) &&
    plan.start >= Number(from) &&
    plan.start <= Number(to || Infinity)
  )
}

/**
 * Builds the same endpoint for two audiences, which differ only in path and in who may ask.
 */
function taskList(path: string, forStaff: boolean): Endpoint {
  return bodyEndpoint('POST', path, { body: taskFilter }, ({ state, user }, filter) => {
    // Refuses in both directions: staff on the teachers' path and teachers on the staff's.
    if (isStaff(user) !== forStaff) throw new ClassworkRefusal('PERMISSION_DENIED')
    // `QUICK_REVIEW` selects the handbooks and `REGULAR` all other classworks, so no classwork is
    // in both lists.
    const found = state
      .part(Classworks)
      .of(user)
      .filter((one) => one.isHandbook === (filter.type === 'QUICK_REVIEW'))
      .filter((one) => fits(one, filter, [filter.startDateTime, filter.endDateTime]))
    return page(found, filter, (classwork) => taskRecord(classwork, user))
  })
}

export const listEndpoints: Endpoint[] = [
  taskList('classworkcenter/teacher/marking/myClassworkTask', false),
  taskList('classworkcenter/operation/marking/operationTask', true),
  bodyEndpoint(
    'POST',
    'classworkcenter/teacher/markingV2/recommendDownload',
    { body: handbookWish },
    (call, wish) => {
      const { path, content } = handbookOf(classworkOf(call, wish.classworkId), wish)
      const files = call.state.part(SchoolFiles)
      // The file is stored under the same path that the address is then made from; the reply is
      // only that address.
      files.add(path, { content })
      return files.address(call.origin, path)
    },
  ),
  endpoint(
    'GET',
    'classworkcenter/teacher/classwork/analysislist',
    { query: analysisFilter },
    ({ state, user }, filter) => {
      // `createMode` holds several modes parted by commas: 'A,B' admits plans of either. One
      // classwork can give several rows or none, so paging has to come after `flatMap` to count
      // rows and not classworks.
      const rows = state
        .part(Classworks)
        .all.filter(({ plan }) => filter.createMode.split(',').includes(plan.createMode))
        .filter((one) => fits(one, filter, [filter.startDayMs, filter.endDayMs]))
        .flatMap((one) => analysisRecords(one, user))
      return page(rows, filter, (row) => row)
    },
  ),
]
