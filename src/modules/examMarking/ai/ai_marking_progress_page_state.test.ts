/*
 * Drives AiMarkingProgressPageState against a fake school server and checks which class, question
 * type and setting ids it ends up with. beforeEach sets the replies and opens the page, so each
 * test starts on class 2 with FILLBLANK. A test then changes, holds back or cuts a reply, acts on
 * the page and lets it settle before reading it. The setting ids made up by detailOf reveal which
 * type and class a detail was asked for.
 */
import { beforeEach, expect, test } from 'vitest'
import type { QorJsonMap } from '../../../json/qor_json'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { FakeSchool } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { AiMarkingProgressPageState } from './ai_marking_progress_page_state'

let server: FakeSchool
let page: AiMarkingProgressPageState

function offer(...types: string[]) {
  // Without a startButton the model reads show as false, so each job counts as started; FINISHED
  // lets a reset get as far as its confirmation.
  const questionInfoList = types.map((questionType) => ({ questionType, status: 'FINISHED' }))
  const aiClassProgresses = [1, 2].map((classId) => ({
    classId,
    className: `${classId}班`,
    questionInfoList,
  }))
  server.reply('aiClassProgress', { aiClassProgresses })
}

/** Its setting id tells whose it is: 21 is of the second type in class 1. */
function detailOf({ questionType, classId }: QorJsonMap) {
  const id = (JSON.stringify(questionType).includes('BLANK') ? 10 : 20) + Number(classId)
  // Covers each source of a row's label: joined names, seq before totalSeq, seq2 before seq, and
  // '-' for a null row.
  const rows = [{ itemShowNames: [1, 2] }, { seq: 4, totalSeq: 9 }, { seq2: 5, seq: 4 }, null]
  return { aiMarkingSettings: [{ id }, 'x'], aiMarkingClassProgressInfos: rows }
}

beforeEach(async () => {
  server = new FakeSchool()
  offer('FILLBLANK', 'CCOMPOSITION', 'SHORTANSWER')
  server.reply('my_class_progress', [])
  server.reply('examPaperAIClassInfo', [
    { id: 2, name: '2班', seq: 2, enable: true },
    { id: 1, name: '1班', seq: 1, enable: true },
    { id: 3, name: '3班', seq: 0 },
  ])
  server.reply('progress/info', detailOf)
  await open()
})

async function open(): Promise<void> {
  const paper = { examPaperId: 7, subjectName: '英语', classAuth: undefined, aiClasses: [] }
  page = new AiMarkingProgressPageState({ ...paper, classId: 2, questionType: 'FILLBLANK' })
  page.open(screenLife().signal)
  await settle()
}

test('it opens on the given class; a failed load of the classes leaves none', async () => {
  // CCOMPOSITION belongs to 语文, so a paper in 英语 leaves it out.
  expect(page.questionTypes).toEqual(['FILLBLANK', 'SHORTANSWER'])
  expect(page.detail).toMatchObject({ settingIds: [12], isComplete: false })
  expect(page.detail?.rows.map((row) => row.displayQuestionNo)).toEqual(['1、2', '4', '5', '-'])
  server.cut('examPaperAIClassInfo')
  void page.refreshAll()
  await settle()
  expect([page.selectedClassDisplayName, page.detail]).toEqual(['暂无可用班级', undefined])
})

test('the late detail of one type never shows under another', async () => {
  const release = server.hold('progress/info')
  void page.refreshAll()
  await settle()
  // The switch forgets class 2; class 1 is the first enabled one by seq, so the detail's id is 20
  // + 1 = 21.
  page.selectQuestionType('SHORTANSWER')
  await release(1)
  await release()
  expect([page.selectedClassDisplayName, page.detail?.settingIds]).toEqual(['1班', [21]])
})

test('a type that takes the place of a withdrawn one is reset with its own settings', async () => {
  offer('SHORTANSWER')
  void page.refreshAll()
  await settle()
  void page.reset()
  ZVConfirm.shown?.press('right')
  await settle()
  expect(server.requests('reset')).toMatchObject([
    { questionType: ['SHORTANSWER'], classId: ['1'], settingIds: ['21'] },
  ])
})

test('who resets at once is asked about the class by its name', async () => {
  // With the options held back there is no selectedOption, so the name has to come from the class
  // progress.
  server.hold('examPaperAIClassInfo')
  await open()
  void page.reset()
  await settle()
  expect(ZVConfirm.shown?.message).toBe('2班回退智能网阅，将清空本班填空题智能批阅结果')
})
