/*
 * Runs the page state without drawing it, against a fake school server and the real navigator
 * object. Each test sets the replies it needs, opens the state and lets pending work settle, then
 * looks at the getters, the arguments of the opened marking page or the number of requests.
 */
import { beforeEach, expect, test } from 'vitest'
import { zvNavigator } from '../../../kit/navigation/zv_navigator'
import { FakeSchool, openedWith } from '../../../testing/fake_school'
import { screenLife } from '../../../testing/screen_life'
import { settle } from '../../../testing/settle'
import { ClassworkQuestionProgress } from '../models/classwork_question_section'
import {
  ClassworkMarkingOverviewPageState,
  progressOf,
} from './classwork_marking_overview_page_state'

/**
 * Class 1 is the one that cannot be marked.
 */
const classOptions = [1, 2, 3].map((classId) => ({
  classId,
  name: `${classId}班`,
  enabled: classId > 1,
}))
/**
 * Each pair becomes a section of its own with a single question, numbered from 1 by its place.
 */
const progress = (...counts: [number, number][]) => ({
  submitCount: 7,
  questionSections: counts.map(([markedCount, totalCount], at) => ({
    questions: [{ totalSeq: at + 1, markedCount, totalCount }],
  })),
})

let server: FakeSchool

async function open(classId = 3) {
  const args = { classworkId: 5, classId, classworkName: '', className: '', classOptions }
  const page = new ClassworkMarkingOverviewPageState(args)
  page.open(screenLife().signal)
  await settle()
  return page
}

beforeEach(() => {
  server = new FakeSchool()
  server.reply('getByQuestion', progress([1, 7]))
})

// The replies carry no class name, so the title falls back to the name of the chosen option and
// shows which class was taken.
test('it starts on the tapped class, unless that cannot be marked', async () => {
  expect([(await open(3)).classTitle, (await open(1)).classTitle]).toEqual(['3班', '2班'])
})

test("a class never shows another one's counts, nor its own after a failed refresh", async () => {
  const page = await open()
  // The answer for class 2 is held back until class 3 has been chosen. Arriving late, it must not
  // replace the counts of class 3.
  const answerLate = server.replyLate('getByQuestion', { submitCount: 2 })
  page.selectClass(1)
  await settle()
  expect([page.classTitle, page.overview, page.canStart]).toEqual(['2班', undefined, false])
  server.reply('getByQuestion', { submitCount: 3 })
  page.selectClass(2)
  await answerLate()
  expect([page.classTitle, page.overview?.submitCount]).toEqual(['3班', 3])
  server.cut('getByQuestion')
  await page.load.reload()
  expect(page.overview).toBeUndefined()
})

// In the second row nothing was handed in for question 1, which is 0 per cent and so still open.
// In the third, 8 of 7 is capped at 100, so all are done and the last is taken.
test.each([
  [progress([7, 7], [3, 7], [0, 7]), 2],
  [progress([0, 0], [7, 7]), 1],
  [progress([7, 7], [8, 7]), 2],
])('立即批改 takes the first open question, or the last (%#)', async (reply, totalSeq) => {
  server.reply('getByQuestion', reply)
  void (await open()).start()
  expect(openedWith('/ClassworkMarkingPage')).toMatchObject({ classId: 3, question: { totalSeq } })
})

test('with all students marked the last is marked again; only a save reloads', async () => {
  server.reply('getByStudent', {
    submitCount: 2,
    padStuDetailInfos: [{ stuId: 1, marked: true }],
    paperStuDetailInfos: [{ stuId: 2, marked: true }],
  })
  const page = await open()
  page.selectMode('byStudent')
  // The first visit closes without a save and the second with one. Together with the load by
  // `selectMode` that makes two requests.
  for (const hasSaved of [false, true]) {
    await settle()
    void page.start()
    const opened = openedWith('/ClassworkMarkingPage')
    expect(opened).toMatchObject({ mode: 'byStudent', student: { stuId: 2 }, reMark: true })
    zvNavigator.top?.close(hasSaved)
  }
  await settle()
  expect(server.requests('getByStudent')).toHaveLength(2)
})

test('after a visit the old counts stay until the new ones are there, which 立即批改 waits for', async () => {
  const page = await open()
  server.reply('getByQuestion', progress([1, 7], [0, 7]))
  await page.load.reload()
  void page.start()
  // Held back before the marking page closes, so the reload is still under way when the start
  // button is tapped.
  const answer = server.replyLate('getByQuestion', progress([7, 7], [0, 7]))
  zvNavigator.top?.close(true)
  await settle()
  expect([page.load.status, page.canStart]).toEqual(['loading', true])
  // Two taps during the reload may open only one marking page: closing one below must uncover the
  // home page.
  void page.start()
  void page.start()
  await answer()
  expect(openedWith('/ClassworkMarkingPage')).toMatchObject({ question: { totalSeq: 2 } })
  zvNavigator.top?.close(false)
  await settle()
  expect(zvNavigator.top?.options.name).toBe('/MyHomePage')
})

// In plain floating point 0.29 * 100 falls just short of 29 and would be cut to 28.
test.each([
  [29, 100, 29],
  [3, 7, 42],
  [0, 0, 0],
])('%i of %i is %i per cent', (markedCount, totalCount, percent) => {
  expect(progressOf(ClassworkQuestionProgress({ markedCount, totalCount }))).toBe(percent)
})
