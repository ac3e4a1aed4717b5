/*
 * Lists homeworks for teachers along two ways: the marking list starts from
 * state.homework.of(user), the shelf from openTo(user). In both, a homework must pass fits and
 * then hasContent before it goes to page together with a record function. The shelf's query names
 * some fields differently, so it is first mapped onto the filter that these two functions read.
 * The holiday tasks have two routes with one handler, and the subjects of a task are derived from
 * its homeworks.
 */
import type { QorJsonMap } from '../../../src/json/qor_json'
import type { Homework } from '../../homework/homework'
import { shelvedRecord, taskRecord } from '../../homework/records'
import { subjectNames } from '../../school/school'
import { currentSemester, currentYear } from '../../school/school_years'
import { endpoint, type Call, type Endpoint } from '../../server/endpoint'
import { id, int, optional, text, type Values } from '../../server/kinds'
import { page } from '../../server/page'

const listQuery = {
  pageNum: int,
  pageSize: int,
  holidayTaskId: optional(id),
  holidayTaskType: optional(int),
  id: optional(id),
  gradeCode: optional(text),
  subjectCode: optional(text),
  year: optional(text),
  semester: optional(text),
  startTime: optional(int),
  endTime: optional(int),
  keyword: optional(text),
  videoStartDatetime: optional(int),
  videoEndDatetime: optional(int),
}
type Filter = Partial<Values<typeof listQuery>>

const shelf = 'homework/appoint/holidayTask'
const shelfQuery = {
  pageNum: int,
  pageSize: int,
  holidayTaskId: id,
  type: optional(int),
  subjectCode: optional(text),
  videoStartDatetime: optional(int),
  videoEndDatetime: optional(int),
  nameLike: optional(text),
}

/** By "holidayTaskType". */
const contents: Record<number, RegExp> = {
  1: /SCHEDULING/,
  2: /VIDEO/,
  3: /EXERCISES/,
  4: /MATERIALS/,
}

export const listEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    'homework/teacher/homework/marking/list',
    { query: listQuery },
    ({ state, user }, filter) => {
      const found = state.homework
        .of(user)
        .filter((one) => fits(one, filter) && hasContent(one, filter))
      return page(found, filter, (homework) => taskRecord(homework, user))
    },
  ),
  endpoint('POST', 'homework/teacher/homework/marking/holiday/list', {}, holidayTasks),
  endpoint('GET', `${shelf}/listshelvedtask`, {}, holidayTasks),
  endpoint(
    'GET',
    `${shelf}/listshelvedcourse`,
    { query: { holidayTaskId: id } },
    (call, { holidayTaskId }) => {
      const topics = call.state.homework
        .openTo(call.user)
        .filter((one) => one.holidayTask?.id === holidayTaskId)
      // The Set keeps one entry per subject, in the order in which the homeworks first show it.
      const codes = new Set(topics.map(({ subjectCode }) => subjectCode))
      return [...codes].map((code) => ({ code, name: subjectNames[code] ?? '' }))
    },
  ),
  endpoint('GET', `${shelf}/homework/list`, { query: shelfQuery }, (call, query) => {
    // fits and hasContent look for holidayTaskType and keyword. Without these two copies the
    // shelf's type and nameLike would be ignored silently.
    const filter = { ...query, holidayTaskType: query.type, keyword: query.nameLike }
    const found = call.state.homework
      .openTo(call.user)
      .filter((one) => fits(one, filter) && hasContent(one, filter))
    return page(found, query, shelvedRecord)
  }),
]

function holidayTasks({ state, user }: Call): QorJsonMap[] {
  return state.homework.holidayTasksOf(user).map(({ id, name, school, gradeCode, start, end }) => ({
    id,
    name,
    schoolId: school.id,
    gradeCode,
    startDatetime: start,
    endDatetime: end,
  }))
}

/** An empty text asks for all. Without a holiday task the list holds ordinary homework only. */
function fits(homework: Homework, filter: Filter): boolean {
  const { createdAt } = homework
  // A missing time bound leaves its side open: from 0 upwards, or up to Infinity.
  const { startTime = 0, endTime = Infinity, keyword = '' } = filter
  // Year and semester are derived from the creation time. The year becomes a string because the
  // filter holds a text, and === would never match that with a number.
  const pairs = [
    [filter.id, homework.id],
    [filter.gradeCode, homework.gradeCode],
    [filter.subjectCode, homework.subjectCode],
    [filter.year, String(currentYear(createdAt))],
    [filter.semester, currentSemester(createdAt)],
  ]
  return (
    homework.holidayTask?.id === filter.holidayTaskId &&
    pairs.every(([wanted, own]) => !wanted || wanted === own) &&
    createdAt >= startTime &&
    createdAt <= endTime &&
    homework.name.includes(keyword)
  )
}

function hasContent({ modules }: Homework, filter: Filter): boolean {
  const { holidayTaskType, videoStartDatetime: from, videoEndDatetime: to } = filter
  const plans = modules.map(({ plan }) => plan)
  // A number without a pattern, such as 9, matches no plan and so empties the list, while 0 or a
  // missing type skips this test.
  if (holidayTaskType && !plans.some(({ type }) => contents[holidayTaskType]?.test(type)))
    return false
  if (from === undefined && to === undefined) return true
  // the day on which the video goes on air
  const { start = NaN } = plans.find(({ type }) => type === 'VIDEO')?.period ?? {}
  // Homework without a video period has NaN as its start, and comparisons with NaN are false, so
  // it drops out as soon as one bound is given. Both bounds are inclusive: with from at 100 and no
  // end, a start of 100 passes and 99 does not.
  return start >= (from ?? 0) && start <= (to ?? Infinity)
}
