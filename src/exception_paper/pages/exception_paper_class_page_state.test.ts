/*
 * Drives the page state without a page: `showSheet` and `close` are mocks, and the fake server
 * answers with lists that depend on the class. The cases cover late answers, the reload after a
 * student and the end of the class list.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { FakeSchool } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { EPClassModel } from '../models/ep_class_model'
import { EPStudentModel } from '../models/ep_student_model'
import { ExceptionPaperClassPageState } from './exception_paper_class_page_state'

const [first, second] = [EPClassModel({ classId: 1 }), EPClassModel({ classId: 2 })]
const classListParams = {
  exampaperId: '7',
  isScanMarking: false,
  schoolId: '',
  semester: '',
  year: '',
}
const view = { showSheet: vi.fn(), close: vi.fn() }

let server: FakeSchool
let page: ExceptionPaperClassPageState
const ids = () => page.students.value?.map(({ stuExampaperId }) => stuExampaperId)

beforeEach(() => {
  server = new FakeSchool()
  // The id tells whose list is shown: 10 for class 1, 20 for class 2. Student 99 has no exception
  // and must not appear.
  server.reply('stulist', ({ classId }) => [
    { stuExampaperId: Number(classId) * 10, hasException: true },
    { stuExampaperId: 99 },
  ])
  page = new ExceptionPaperClassPageState(
    { currentClass: first, classes: [first, second], classListParams },
    view,
  )
})

test('the late students of one class never show under another', async () => {
  const release = server.hold('stulist')
  page.open(screenLife().signal)
  page.selectClass(second)
  await release(1)
  await release()
  expect(ids()).toEqual([20])
})

test('who comes back from a student finds the others where they were', async () => {
  page.open(screenLife().signal)
  await settle()
  server.reply('update', { stuQuestions: [] })
  server.reply('classlist', [{ classId: 1 }, { classId: 2 }])
  // The reload's student request is held back, so the check below sees the old list still in place
  // while the new one is on its way.
  const release = server.hold('stulist')
  await page.openStudent(EPStudentModel({ stuExampaperId: 10 }))
  expect(ids()).toEqual([10])
  await release()
})

test('with nothing to correct the lists are reloaded, until no class is left', async () => {
  page.open(screenLife().signal)
  server.reply('update', { stuQuestions: [] })
  server.reply('classlist', [{ classId: 2 }])
  await page.openStudent(EPStudentModel({ stuExampaperId: 10 }))
  // `openStudent` starts loading the new class's students without waiting for them, so the list is
  // complete only after this.
  await settle()
  expect([page.currentClass.classId, ids(), view.close.mock.calls]).toEqual([2, [20], []])
  // With no class to fall back on, the page closes. The empty cards never led to a sheet.
  server.reply('classlist', [])
  await page.openStudent(EPStudentModel({ stuExampaperId: 20 }))
  expect(view.close).toHaveBeenCalledOnce()
  expect(view.showSheet).not.toHaveBeenCalled()
})
