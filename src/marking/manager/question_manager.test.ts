/*
 * Runs a QuestionManager against a fake server and an SQL engine that only records. A test sets
 * the server's reply first, then opens a manager, which loads at once, and checks groups, current
 * index or recorded writes. The server and the list of writes are shared by the helpers and
 * renewed before each test, so nothing carries over.
 */
import { beforeEach, expect, test } from 'vitest'
import { setSqliteEngine } from '../../sql/sqlite_database'
import type { SqliteRequest } from '../../sql/sqlite_files'
import { FakeServer } from '../../testing/fake_server'
import { questionRecord } from '../../testing/marking_records'
import { settle } from '../../testing/settle'
import { MarkingSetting } from '../models/marking_setting'
import type { PaperType } from '../models/paper_type'
import { QuestionManager } from './question_manager'

let server: FakeServer
let writes: SqliteRequest[]

beforeEach(() => {
  server = new FakeServer()
  writes = []
  setSqliteEngine({
    run: async (request) => {
      // Only requests with several statements count as writes here. The empty result means that no
      // stored settings are found, so every test starts from the settings a new item gets.
      if (request.statements.length > 1) writes.push(request)
      return []
    },
  })
})

async function open(paperType: PaperType = 'exam') {
  const questions = new QuestionManager({ examPaperId: 7 }, paperType)
  await questions.loadDataFromAPI()
  // Saving a setting is not awaited by the manager, so this lets pending writes arrive before a
  // test counts them.
  await settle()
  return questions
}

const groups = ({ groupList }: QuestionManager) =>
  groupList.map((group) => group.map(({ questionId }) => questionId))

const blank = { questionTypeCode: 'FILLBLANK', groupId: 7 }
/**
 * Can be marked, but has no unmarked answers, so it is chosen only when no group has work.
 */
const idle = { unMarkedCount: 0, taskCount: 1 }
/**
 * All 5 of 5 tasks lack their upload, which makes canAppeal false in an exam.
 */
const notScanned = { unMarkedCount: 0, taskCount: 5, unUploadCount: 5 }
// Each row holds a name, the paper type, what differs in each record, the expected question ids by
// group, and the starting index. Ids count from 1 by place in the list.
test.each<[string, PaperType, object[], number[][], number]>([
  ['neighbours of one kind', 'exam', [blank, blank, {}, {}], [[1, 2], [3], [4]], 0],
  ['0 is an id too', 'exam', [{ groupId: 0 }, { groupId: 0 }], [[1, 2]], 0],
  ['another type', 'exam', [blank, { groupId: 7 }], [[1], [2]], 0],
  ['arbitration', 'arbitration', [blank, blank], [[1], [2]], 0],
  ['work further back', 'exam', [idle, idle, {}], [[1], [2], [3]], 2],
  ['no work', 'exam', [idle, idle, idle], [[1], [2], [3]], 1],
  ['only the first is scanned', 'exam', [idle, notScanned], [[1], [2]], 0],
])('groups and start: %s', async (_name, paperType, records, expected, start) => {
  server.reply(
    'question_info',
    records.map((more, at) => questionRecord(at + 1, more as Record<string, number>)),
  )
  const questions = await open(paperType)
  expect(groups(questions)).toEqual(expected)
  expect(questions.currentGroupIndex).toBe(start)
})

test('questions that belong together are marked student by student', async () => {
  const together = { groupId: 7, batchMode: true }
  server.reply('question_info', [
    questionRecord(1, { ...together, questionTypeCode: 'FILLBLANK' }),
    questionRecord(2, { ...together, questionTypeCode: 'FILLBLANK' }),
    questionRecord(3, { batchMode: true, questionTypeCode: 'FILLBLANK' }),
  ])
  const questions = await open()
  // Loading turned batch mode off for the group of two, although both records ask for it. Question
  // 3 is alone and keeps it.
  expect([questions.isBatchMode(), questions.currentQuestionCanClickMarking()]).toEqual([
    false,
    false,
  ])
  questions.selectedQuestionAtIndex(1)
  expect([questions.isBatchMode(), questions.currentQuestionCanClickMarking()]).toEqual([
    true,
    true,
  ])
})

test('only the settings that changed are written, all in one transaction', async () => {
  server.reply('question_info', [questionRecord(1, { itemScores: [1, 2, 3] }), questionRecord(2)])
  const questions = await open()
  // Loading itself accounts for one write, so the later counts start from 1.
  expect(writes).toHaveLength(1)
  // The items already have this value; a change that alters nothing is not saved.
  questions.changeAllItemSetting({ appealType: 'score' })
  await settle()
  expect(writes).toHaveLength(1)

  const items = questions.getCurrentQuestionInfo()?.items ?? []
  const [first, second] = items.map(({ setting }) => setting)
  const edited = second && MarkingSetting.newSettingFromSetting(second)
  edited?.change({ step: '2' })
  // No settle comes between this and the replacement below, so both changes end up in one further
  // write.
  questions.changeAllItemSetting({ autoSubmit: true })
  // it belongs to the second item, also when another one is current
  if (edited) questions.replaceSetting(edited)
  await settle()
  expect([first?.step, second?.step]).toEqual(['1', '2'])
  expect(writes).toHaveLength(2)
  const [update] = writes[1]?.statements ?? []
  // The second item was changed twice but is stored once: three items give three entries, not
  // four.
  expect(JSON.parse(String(update?.values?.[0]))).toHaveLength(3)
})

test('a question that was reset is gone, and the others stay', async () => {
  server.reply('question_info', [questionRecord(1), questionRecord(2)])
  const questions = await open()
  questions.selectedQuestionAtIndex(1)
  server.reply('question_info', [questionRecord(1), questionRecord(3)])
  // Question 2 is missing from the new reply and no fallback is allowed, so the old groups stay.
  expect(await questions.refreshQuestionListBySeqNames(['2'], false)).toMatchObject({
    value: false,
  })
  expect(groups(questions)).toEqual([[1], [2]])
  const gone = { status: 'failed', code: 'MARKING_QUESTION_NOT_PRESENT' }
  // Unlike the refresh, a load by id takes over the new groups even when it fails, and leaves no
  // group current.
  expect(await questions.loadDataFromAPI(2)).toMatchObject(gone)
  expect(questions.hasUsableQuestionData()).toBe(false)
  expect(groups(questions)).toEqual([[1], [3]])
})
