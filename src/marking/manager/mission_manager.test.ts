import { beforeEach, expect, test, vi } from 'vitest'
import { OssManager } from '../../common/oss_manager'
import type { QorJsonMap, QorJsonValue } from '../../common/qor_json'
import { useMemorySqlite } from '../../sql/memory_sqlite'
import { testImage } from '../../whiteboard/board_test_image'
import type { MarkedBoard } from './marked_board'
import type { MarkingSettingValues } from './marking_setting'
import {
  answerRecord,
  MarkingTestServer,
  missionRecord,
  questionRecord,
  settle,
} from './marking_test_server'
import { MissionManager } from './mission_manager'
import type { PaperType } from './paper_type'
import { QuestionManager } from './question_manager'

let server: MarkingTestServer

beforeEach(async () => {
  await useMemorySqlite()
  server = new MarkingTestServer()
  server.reply('stu_question_info', ({ markingMissionDetailIds }) =>
    (markingMissionDetailIds as string[]).map((id) => answerRecord(Number(id))),
  )
  server.reply('batch_save_marking_exception_info', null)
})

/** A marking screen whose first group is loaded. A mission is its score, or undefined: unmarked. */
async function open(
  scores: (number | undefined)[],
  setting: MarkingSettingValues = {},
  question: QorJsonMap = {},
) {
  server.reply('question_info', [questionRecord(1, question)])
  server.reply(
    'question_missions_app',
    scores.map((score, at) => missionRecord(at + 1, score)),
  )
  const questions = new QuestionManager()
  await questions.initManagerWithPaperid('7', 'exam', undefined)
  questions.changeAllItemSetting(setting)
  const missions = new MissionManager(questions)
  await missions.loading.initManagerWith()
  await missions.loading.loadCurrentGroupStuQuestionDetail()
  await settle()
  return { questions, missions }
}

const _ = undefined
const batch = (appealCount: number) => ({ batchMode: '1', appealCount }) as const
const shownIds = ({ currentStuQuestionInfos }: MissionManager) =>
  currentStuQuestionInfos.map(({ markingMissionDetailId }) => markingMissionDetailId)

const board = (more: Partial<MarkedBoard> = {}): MarkedBoard => ({
  loadState: 'ready',
  images: [],
  ...more,
})
const drawn = () => {
  const image = testImage()
  image.penDown({ x: 1, y: 1 })
  image.penMove({ x: 50, y: 50 })
  image.penUp()
  return board({ images: [image] })
}
const saves = () => server.requests('batch_save_marking_exception_info') as QorJsonMap[]
const saved = () => saves().flatMap(({ markingInfos }) => markingInfos as QorJsonMap[])

test.each([
  { scores: [1, 1, 1, 1, _, _, _], size: 3, groups: [[1], [2, 3, 4], [5, 6, 7]], current: 2 },
  { scores: [1, 1, 1, 1, 1], size: 2, groups: [[1], [2, 3], [4, 5]], current: 2 },
  { scores: [_, _, _], size: 2, groups: [[1, 2], [3]], current: 0 },
  { scores: [], size: 2, groups: [], current: -1 },
])('$scores by $size', async ({ scores, size, groups, current }) => {
  const { missions } = await open(scores, batch(size))
  const ids = missions.missionGroups.map((group) => group.map((mission) => mission.index + 1))
  expect(ids).toEqual(groups)
  expect(missions.currentGroupIndex).toBe(current)
})

test('a late reply never puts another student on the screen', async () => {
  const { missions, questions } = await open([_, _, _, _])
  const release = server.hold('stu_question_info')
  const load = () => {
    missions.nextGroup()
    return missions.loading.loadCurrentGroupStuQuestionDetail()
  }
  const [first, second] = [load(), load()]
  await release()
  expect(shownIds(missions)).toEqual([1])
  await release()
  expect(await first).toEqual({ status: 'outdated' })
  expect(await second).toMatchObject({ status: 'done' })
  expect(shownIds(missions)).toEqual([3])

  const late = load()
  questions.selectedQuestionAtIndex(0)
  server.reply('question_missions_app', [])
  await missions.loading.initManagerWith()
  await release()
  expect(await late).toEqual({ status: 'outdated' })
  expect(shownIds(missions)).toEqual([])
})
