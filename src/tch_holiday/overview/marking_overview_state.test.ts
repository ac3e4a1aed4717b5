/*
 * Checks the marking overview against a fake school that answers its requests. Each test opens a
 * page, changes the class, the way or the replies, lets the pending work settle and compares what
 * the page would show or where it would go. The cases guard two rules above all: a detail stands
 * under its own class, and marking opens with the class that is shown.
 */
import { beforeEach, expect, test } from 'vitest'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { HomeworkMarkingPageBackEvent } from '../../modules/homeworkMarking/homework_marking_events'
import { FakeSchool, openedWith } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { MarkingOverviewState } from './marking_overview_state'

/**
 * One more than 2 to the 53rd, which a number cannot hold: it would become 9007199254740992. The
 * tests thus notice an id that loses its last digit on the way.
 */
const homework_id = '9007199254740993'
const unifiedDetail = 'my_homework_question_mark_detail'
const classes = (...ids: number[]) =>
  ids.map((classId) => ({ classId, gradeName: '初二', name: `${classId}班` }))

let server: FakeSchool

/**
 * The first load has settled when the page is returned, so a test starts from a shown detail.
 */
async function open(marking_mode = 'IMMEDIATELY', marking_type?: string) {
  const page = new MarkingOverviewState({
    homework_id,
    homework_name: '',
    marking_mode,
    marking_type,
  })
  page.open(screenLife().signal)
  await settle()
  return page
}

/** The deadline stands for the whole detail. */
const shown = (page: MarkingOverviewState) => [page.classLabels[page.classIndex], page.deadline]

/**
 * Stands for the return from the marking page, whose event makes the state read classes and detail
 * again.
 */
async function comeBack(): Promise<void> {
  ZVEventBus.fire(new HomeworkMarkingPageBackEvent())
  await settle()
}

beforeEach(() => {
  server = new FakeSchool()
  server.reply('class_info', classes(1, 2, 3))
  server.reply('marking/get', { endTime: '一' })
})

test("a class never shows another one's detail, whether its own is late or fails", async () => {
  const page = await open()
  // This reply is held back, so the second class is chosen and shown without a deadline. It
  // arrives after the third class has been chosen and must not appear there.
  const answerLate = server.replyLate('marking/get', { endTime: '二' })
  page.selectClass(1)
  await settle()
  expect(shown(page)).toEqual(['初二2班', ''])
  server.cut('marking/get')
  page.selectClass(2)
  await answerLate()
  expect([...shown(page), page.hasCanMarkData]).toEqual(['初二3班', '', false])
})

// The chosen class moves from index 2 to index 0 and is still found, as it is looked up by id and
// not by place.
test('after marking the chosen class is read again, or the first when it is gone', async () => {
  const page = await open()
  page.selectClass(2)
  server.reply('class_info', classes(3, 2))
  server.reply('marking/get', { endTime: '三' })
  await comeBack()
  expect(shown(page)).toEqual(['初二3班', '三'])
  // A failed reload keeps the old detail, since the class is still the same.
  server.cut('marking/get')
  await comeBack()
  expect(shown(page)).toEqual(['初二3班', '三'])
  // Now class 3 is gone and class 2 takes its place. The detail request still fails, so the
  // deadline has to be empty and not the one of class 3.
  server.reply('class_info', classes(2))
  await comeBack()
  expect(shown(page)).toEqual(['初二2班', ''])
})

// The student without a marked flag counts as waiting, so marking starts with 5 and not with 4,
// though the whole list is handed on.
test('by student, marking begins with the first who waits, in the class and module shown', async () => {
  const stuDetailInfos = [
    { stuId: 4, marked: true },
    { stuId: 5, stuName: '陈晨' },
  ]
  server.reply('get_by_student', { stuDetailInfos })
  const page = await open('IMMEDIATELY', 'EXERCISES')
  page.selectClass(1)
  page.selectWay('byPerson')
  await settle()
  expect(server.requests('get_by_student')).toEqual([
    { homeworkId: [homework_id], classId: ['2'], studentHomeworkType: ['EXERCISES'] },
  ])
  page.markNow()
  expect(openedWith('/HomeworkMarkingPage')).toMatchObject({
    homework_id,
    marking_type: 'EXERCISES',
    marking_mode: 'byPerson',
    class_id: 2,
    stu_list: stuDetailInfos,
    stu_id: 5,
    stu_name: '陈晨',
  })
})

// Months count from 0 in a Date, so 8 is September. Both null and 0 mean that there is no end to
// show.
test.each([
  [new Date(2026, 8, 1, 8, 5).getTime(), '2026.09.01 08:05'],
  [null, ''],
  [0, ''],
])('a quota that ends at %j reads %j, and is marked without a class', async (endTime, text) => {
  server.reply(unifiedDetail, { endTime })
  const page = await open('UNIFIED')
  expect([page.deadline, server.requests('class_info')]).toEqual([text, []])
  // toEqual passes over keys that are undefined, so the missing marking_type does not matter, but
  // a class_id would fail the test.
  page.markQuestion(3)
  expect(openedWith('/HomeworkMarkingPage')).toEqual({
    homework_id,
    is_online_homework: false,
    marking_mode: 'unified',
    question_seq: 3,
  })
})
