/*
 * Drives the operations of both pages against a fake server and checks buttons, questions,
 * requests and reloads. Builders turn partial JSON facts into classes whose ids run from 1, so an
 * expected id list tells which positions were picked. Most operations are started without waiting
 * for them, and `agree` then presses through their alerts. The fake server and the reload spy are
 * shared by the tests and set anew before each.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { FakeSchool } from '../../../testing/fake_school'
import { settle } from '../../../testing/settle'
import { lastToast } from '../../../testing/toasts'
import { ClassProgressModel } from '../models/class_progress_model'
import { ScreenWriter } from '../../../common/load/screen_writer'
import { ClassListOperations } from './class_list_operations'
import type { ExamOperations } from './exam_operations'
import { FinishPageOperations } from './finish_page_operations'
import { ScorePublishAlert } from './score_publish_alert'

let server: FakeSchool
const reload = vi.fn()

const ready = { status: 'MARKINGPROCESS', myClassTypeMarkRadio: 1, showFinish: true }
const finished = { status: 'FINISHED', showReOpen: true, publishedToTeacher: true }
const forStudents = { status: 'SCOREPUBLISHED', publishedToStudent: true }
const forParents = { ...forStudents, publishedToParent: true }

/**
 * `map` passes the index as `at`, so the third class gets id 3 and the name 3班. The facts are
 * spread last and override the defaults.
 */
function classOf(facts: QorJsonMap, at = 0) {
  const uploads = { uploadStudentCount: 40, totalStudentCount: 40 }
  const className = `${at + 1}班`
  return ClassProgressModel({
    classId: at + 1,
    className,
    canOperation: true,
    ...uploads,
    ...facts,
  })
}

/**
 * `value` is fixed and `reload` is a bare spy, so the classes stay as built even after a write.
 * The tests therefore look at what was sent, not at changed classes.
 */
function needs(classes: QorJsonMap[], isUnion = false) {
  const load = { value: classes.map(classOf), reload }
  return { examPaperId: 7, isUnion, classes: load, writer: new ScreenWriter(() => [], reload) }
}

const classList = (classes: QorJsonMap[], value: { name: string }[] = []) =>
  new ClassListOperations(needs(classes), { value })
const finishPage = (classes: QorJsonMap[], isUnion = false, distributeWay = 'BY_CLASS') =>
  new FinishPageOperations(needs(classes, isUnion), { scanMarking: true, distributeWay })

/** Presses the right button of each alert that comes, and answers their messages. */
async function agree(): Promise<unknown[]> {
  // Settling first lets pending work bring up its alert. The recursion ends when none is shown, so
  // an empty list means that nothing was asked.
  await settle()
  const { shown } = ZVConfirm
  shown?.press('right')
  return shown ? [shown.message, ...(await agree())] : []
}

/**
 * Answers in place of the audience dialog, so that publishing and cancelling go straight on to
 * their guards and confirmation.
 */
const choose = (withParent: boolean) =>
  vi.spyOn(ScorePublishAlert, 'show').mockResolvedValue(withParent)

beforeEach(() => {
  server = new FakeSchool()
  reload.mockClear()
  for (const name of ['publish', 'unpublish', 'finish_by_class']) server.reply(name)
})

test.each<[ExamOperations, string]>([
  [classList([{ status: 'MARKINGPROCESS' }]), ''],
  [classList([ready]), '结束考试'],
  [classList([{ ...finished, canOperation: false }]), ''],
  [classList([finished]), '回退未结束 公布成绩 (取消公布)'],
  [classList([finished], [{ name: '总分' }]), '结束考试 (回退未结束) 公布成绩 (取消公布)'],
  [classList([forParents, {}]), '结束考试 (回退未结束) 公布成绩 取消公布'],
  [finishPage([]), ''],
  [finishPage([ready]), '结束考试'],
  [finishPage([{ ...ready, unDealMarkExceptionCount: 1 }]), ''],
  [finishPage([forParents]), '(回退未结束) (公布成绩) 取消公布'],
  [finishPage([forParents, ready], true), '公布成绩 取消公布'],
  [finishPage([forStudents, finished], false, 'BY_QUESTION'), '(回退未结束) 公布成绩 取消公布'],
])('the batch row %#', (page, expected) => {
  // A name in brackets is shown but disabled, and a missing name is not shown at all. An absent
  // `isEnabled` counts as enabled.
  const buttons = page.batchButtons
    .filter(({ isShown }) => isShown)
    .map(({ name, isEnabled = true }) => (isEnabled ? name : `(${name})`))
  expect(buttons.join(' ')).toBe(expected)
})

test('the line above counts all classes, whoever may operate them', () => {
  const foreign = [forParents, forStudents, finished, {}].map((one) => ({
    ...one,
    canOperation: false,
  }))
  // Three are over (one finished, two published), one of them is published to students only, one
  // to parents as well, and there are four in all. The class list still shows no button, because
  // none of the four may be operated.
  for (const page of [classList, finishPage]) expect(page(foreign).summary).toMatch(/：3\/1\/1\/4$/)
  expect(classList(foreign).batchButtons.filter(({ isShown }) => isShown)).toEqual([])
})

test.each([classList, finishPage])(
  'a batch names who offers it, or else who needs it, and asks about as many: %#',
  async (page) => {
    // Only the finish page asks for bound exams; the empty list lets its reopening go on.
    for (const name of ['get_paper_bind_exam_info', 'reopen_finished_exam_paper'])
      server.reply(name, [])
    // No row offers either operation, so both batches fall back on the state of the classes.
    // Finishing takes 1 and 4 and passes over the unopened 3; reopening takes 2 and 5, as 6 is
    // already published.
    const marked = { ...ready, showFinish: false }
    const over = { ...finished, showReOpen: false }
    const unopened = { ...marked, status: 'MARKINGSETTING' }
    const classes = page([marked, over, unopened, marked, over, forStudents])
    void classes.operate('结束考试')
    await agree()
    expect(server.requests('publish')).toMatchObject([{ classorgId: ['1', '4'] }])
    void classes.operate('回退未结束')
    expect(await agree()).toEqual([expect.stringContaining('现有2个班级')])
    expect(server.requests('reopen_finished_exam_paper')).toMatchObject([{ classIds: [2, 5] }])
    // One row offers reopening now, so the finished class beside it is left out: one class, not
    // two.
    void page([finished, over]).operate('回退未结束')
    expect(await agree()).toEqual([expect.stringContaining('现有1个班级')])
  },
)

test('where no row offers it, the class list finishes what is marked', async () => {
  // The first class has 7 tasks unmarked and is passed over. The second has 9 tasks and none left,
  // so its id 2 is the one sent.
  const marked = { ...ready, showFinish: false, scanMarking: true, totalTaskCount: 9 }
  void classList([{ ...marked, unMarkedTaskCount: 7 }, marked]).operate('结束考试')
  await agree()
  expect(server.requests('publish')).toMatchObject([{ classorgId: ['2'] }])
})

test('a batch finishes the classes that offer it, once, and never the whole paper', async () => {
  for (const page of [classList, finishPage]) {
    // The class neither offers finishing nor has started, so the batch ends in a toast, and the
    // empty list of server names shows that no request went out.
    await page([{ ...ready, showFinish: false, status: 'MARKINGSETTING' }]).operate('结束考试')
    expect([lastToast(), server.names]).toEqual(['当前暂无结束批阅的班级', []])
  }
  const page = finishPage([finished, ready, ready])
  // The second call comes while the first is still under way. One message, one request and one
  // reload are expected from the two.
  void page.operate('结束考试')
  void page.operate('结束考试')
  expect(await agree()).toHaveLength(1)
  expect(server.requests('publish')).toEqual([
    { exampaperId: ['7'], publicType: ['TEACHER'], classorgId: ['2', '3'] },
  ])
  expect(reload).toHaveBeenCalledOnce()
})

// Running AI marking ends the opening without a question or a request. The last case asks twice,
// as 38 of 40 cards leave 2 students unscanned.
test.each([
  [{ aimark: false }, 40, ['确定1班试卷已上传完成']],
  [{ aimark: true, aistatus: 'MARKING' }, 40, []],
  [{ aimark: true, aistatus: 'FINISHED', existUnStart: true }, 40, ['1班暂未启动']],
  [{ aimark: true, aistatus: 'FINISHED', existUnStart: true }, 38, ['1班暂未启动', '本班还有2个']],
])('开启网阅 after %o with %i cards keeps its own class', async (ai, uploaded, asked) => {
  const page = classList([])
  // The AI answer is held back, so the second class is tapped while the first still waits.
  // Questions and request must still name class 1.
  const arrive = server.replyLate('validateAIStat', ai)
  const facts = { uploadStudentCount: uploaded, unUploadStudentCount: 40 - uploaded }
  void page.operateOn(classOf(facts), '开启网阅')
  void page.operateOn(classOf({}, 1), '开启网阅')
  await arrive()
  expect(await agree()).toEqual(asked.map((text) => expect.stringContaining(text)))
  expect(server.requests('finish_by_class')).toEqual(
    asked.length > 0 ? [{ examPaperId: ['7'], classId: ['1'] }] : [],
  )
})

test('scores are taken back from the chosen audience only; a refusal loads anew', async () => {
  const alert = choose(true)
  server.refuse('unpublish', 'FAILED', '拒绝')
  const foreign = { ...forStudents, canOperation: false }
  void classList([forParents, foreign, forParents]).operate('取消公布')
  expect(await agree()).toEqual([
    '现有 2 个班级已对学生及家长公布成绩，确定后，对应班级学生及家长不可查看本次考试成绩',
  ])
  // The one class published to students only may not be operated, so it doesn't enable that
  // option.
  expect(alert.mock.lastCall?.[0].isEnabled(false)).toBe(false)
  expect(server.requests('unpublish')).toMatchObject([{ classorgId: ['1', '3'] }])
  expect([lastToast(), reload.mock.calls]).toEqual(['拒绝', [[]]])
})

test('the bureau and a combined exam stop the finish page before anything is sent', async () => {
  choose(false)
  // A finished class that was not published to teachers is what holds the scores back.
  const page = finishPage([{ ...finished, publishedToTeacher: false }])
  void page.operate('公布成绩')
  expect(await agree()).toEqual(['教育局未发布成绩，无法公布给学生'])
  server.reply('get_paper_bind_exam_info', [{ name: '总分' }])
  void page.operate('回退未结束')
  expect(await agree()).toEqual([expect.stringContaining('已被组合总分使用')])
  // The list covers both attempts: publishing sent nothing, and reopening got no further than its
  // read.
  expect(server.names).toEqual(['get_paper_bind_exam_info'])
})
