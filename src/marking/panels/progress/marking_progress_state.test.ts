/*
 * Checks the teachers' progress from the server's reply to the texts of the table cells, and how
 * the load behaves when requests fail or come too late. Each test has a new fake server and a new
 * state, and starts loading by opening that state with a screen's signal.
 */
import { beforeEach, expect, test } from 'vitest'
import { FakeServer } from '../../../testing/fake_server'
import { settle } from '../../../testing/settle'
import { MarkingProgressState } from './marking_progress_state'
import { screenLife } from '../../../testing/screen_life'

const questions = { examPaperId: 7, questionIds: [1] }

let server: FakeServer
let state: MarkingProgressState

beforeEach(() => {
  server = new FakeServer()
  state = new MarkingProgressState(questions)
})

/**
 * Undefined as long as no list has ever been loaded, which differs from an empty list.
 */
const shown = () =>
  state.teachers.value?.map(({ tchName, average, progress }) => [tchName, average, progress])

test('shares are rounded, only complete work has 100%, and a teacher without work has no share', async () => {
  // 2 of 3 is rounded to 66.67%. 29 of 100 must not show the error of 0.29 * 100, which is
  // 28.999999999999996 in floating point. 19,999 of 20,000 is 99.995% and stays at 99.99%, because
  // rounding up would claim finished work. The last teacher has no counts and gets a dash and 0/0.
  server.reply('question_marking_progress', [
    { tchName: '林', markingedCount: 2, missionCount: 3, averageScore: 7.25 },
    { tchName: '周', markingedCount: 29, missionCount: 100, averageScore: 7 },
    { tchName: '郑', markingedCount: 19_999, missionCount: 20_000, averageScore: 7 },
    { tchName: '吴' },
  ])
  state.open(screenLife().signal)
  await settle()
  expect(shown()).toEqual([
    ['林', '7.25', '66.67%'],
    ['周', '7', '29%'],
    ['郑', '7', '99.99%'],
    ['吴', '-', '0/0'],
  ])
})

test('a first failure can be mended, and a later one leaves the rows', async () => {
  state.open(screenLife().signal)
  await settle()
  expect(state.teachers.status).toBe('failed')
  server.reply('question_marking_progress', [{ tchName: '林' }])
  void state.teachers.reload()
  expect(state.teachers.status).toBe('loading')
  await settle()
  // The refused refresh comes after a successful load, so the rows already there must survive it.
  server.refuse('question_marking_progress', 'BUSY')
  await state.head.refresh()
  expect(shown()).toEqual([['林', '-', '0/0']])
})

test('what comes after another question was chosen changes nothing', async () => {
  server.reply('question_marking_progress', [{ tchName: '林' }])
  // Holds the reply back, so that it can be released after the screen's life has ended; the value
  // must then still be undefined.
  const answer = server.hold('question_marking_progress')
  const life = screenLife()
  state.open(life.signal)
  life.abort()
  await answer()
  expect(shown()).toBeUndefined()
})
