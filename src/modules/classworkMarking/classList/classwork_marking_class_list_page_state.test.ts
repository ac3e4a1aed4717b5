/*
 * Runs the page state against a fake server, without drawing the page. The tests open it with
 * made-up classes and then look at the batch's buttons and counts, the toasts, the questions and
 * the requests that went out. The server is shared by openPage and the tests and is replaced
 * before each test, so requests don't add up between them.
 */
import { beforeEach, expect, test } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { zvNavigator } from '../../../kit/navigation/zv_navigator'
import { FakeSchool, openedWith } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import type { ClassOperation } from './class_operations'
import { ClassworkMarkingClassListPageState } from './classwork_marking_class_list_page_state'

const progress = 'myClassProgress'
/**
 * The status and the scores are separate things: an open class has the status PUBLISHED, while one
 * with published scores is FINISHED and has publishedToStu.
 */
const open = { status: 'PUBLISHED', canOperation: true, finishEnabled: true }
const finished = {
  status: 'FINISHED',
  canOperation: true,
  showReOpen: true,
  showPublish: true,
  publishEnabled: true,
}
const published = { status: 'FINISHED', canOperation: true, publishedToStu: true }

let server: FakeSchool
beforeEach(() => {
  server = new FakeSchool()
})

async function openPage(classes: QorJsonMap[], scopeType = 'CLASS') {
  // The answer has to be ready before page.open asks for it. Ids follow the position, so the first
  // class is 1 and is called 1班.
  server.reply(
    progress,
    classes.map((one, at) => ({ classId: at + 1, className: `${at + 1}班`, ...one })),
  )
  const page = new ClassworkMarkingClassListPageState({
    classwork_id: 7,
    classwork_name: '分式',
    pad_support: false,
    scopeType,
    groupOperation: true,
    show_setting: false,
  })
  page.open(screenLife().signal)
  await settle()
  return page
}

test.each([
  [[open, open, {}], '结束作业'],
  [[open, finished], '结束作业 回退未结束 公布成绩 (取消公布)'],
  [[published, published], '(回退未结束) (公布成绩) 取消公布'],
  [[{ ...published, canOperation: false }], ''],
])('batch buttons for %j: %s', async (classes, buttons) => {
  // Hidden buttons drop out of the text, and a disabled one stands in brackets.
  const shown = (await openPage(classes)).batch.operations.filter(({ isShown }) => isShown)
  const names = shown.map(({ name, isEnabled = true }) => (isEnabled ? name : `(${name})`))
  expect(names.join(' ')).toBe(buttons)
})

test.each<[ClassOperation, QorJsonMap[], string, string]>([
  ['结束作业', [{ ...open, finishEnabled: false }], 'GROUP', '当前无分组需结束作业'],
  // an empty list of classes would mean all
  ['回退未结束', [{ ...finished, showReOpen: false }], '', '需回退的班级，请取消公布成绩'],
  ['公布成绩', [{ ...finished, showPublish: false }, published], '', '当前无班级需公布成绩'],
])('%s with nothing to do only says so', async (operation, classes, scopeType, text) => {
  await (await openPage(classes, scopeType)).operateOnAll(operation)
  // The 1 is the request for the classes on opening, so the operation itself has sent nothing.
  expect([ZVToast.messages.at(-1)?.text, server.names.length]).toEqual([text, 1])
})

test('a batch goes out once, for the classes that allow it; a failed reload keeps the counts', async () => {
  const page = await openPage([finished, published, finished])
  server.reply('reopenFinishedClasswork')
  // Cut only after the page has opened, so that the first load succeeds and the reload after the
  // batch fails.
  server.cut(progress)
  // The second call comes while the first question is still open, yet one request is expected. Of
  // 3 finished classes 1 is published, hence the 2 in the question; class 2 has no showReOpen,
  // hence the ids 1 and 3.
  const both = Promise.all([page.operateOnAll('回退未结束'), page.operateOnAll('回退未结束')])
  expect(ZVConfirm.shown?.message).toBe('现有2个班级已结束作业，确定回退作业?')
  ZVConfirm.shown?.press('right')
  await both
  await settle()
  expect(server.requests('reopenFinishedClasswork')).toEqual([{ classworkId: 7, classIds: [1, 3] }])
  expect(page.classes.status).toBe('failed')
  expect(page.batch).toMatchObject({ finishedCount: 3, operablePublishedCount: 1, total: 3 })
})

test('the overview opens on the tapped class, and the counts follow it', async () => {
  const markable = { gradeCode: 'J02', showPadMark: true }
  const page = await openPage([markable, { ...markable, uploadStudentCount: 2 }])
  // Opens only the second class. It isn't awaited, because the overview is closed further down.
  for (const one of page.classes.value?.slice(1) ?? []) void page.openOverview(one)
  expect(openedWith('/ClassworkMarkingOverviewPage')).toMatchObject({
    classId: 2,
    classOptions: [
      { name: '初二1班', enabled: false },
      { name: '初二2班', enabled: true },
    ],
  })
  zvNavigator.top?.close(true)
  await settle()
  // One request comes from opening the page, the other from closing the overview.
  expect(server.requests(progress)).toHaveLength(2)
})
