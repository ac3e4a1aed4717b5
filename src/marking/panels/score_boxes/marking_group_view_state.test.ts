/*
 * Tests the score boxes of a view state on top of a real QuestionManager that is fed by a fake
 * server. Most of it concerns places: each box position is kept with the item settings, and the
 * steps walk through the changes of screen size, question and direction that must or must not
 * bring back the grid. The rest covers scoring by tap, marking in batches and the names of boxes.
 */
import { beforeEach, expect, test } from 'vitest'
import { setSqliteEngine } from '../../../sql/sqlite_database'
import { FakeServer } from '../../../testing/fake_server'
import { answerRecord, questionRecord } from '../../../testing/marking_records'
import { QuestionManager } from '../../manager/question_manager'
import { StuQuestionInfo, StuQuestionRecord } from '../../models/stu_question_info'
import { resolveMarkingItemShowName } from './marking_group_item_model'
import { MarkingGroupViewState } from './marking_group_view_state'
import { screenLife } from '../../../testing/screen_life'

const upright = { width: 758, height: 1100, isLandscape: false }
const aside = { width: 1206, height: 700, isLandscape: true }
/**
 * The grid places of the two boxes, used when nothing has been put elsewhere.
 */
const [first, second] = [
  { x: 12, y: 12 },
  { x: 114, y: 12 },
]

let questions: QuestionManager
let view: MarkingGroupViewState
let life: AbortController

/** Question 1 has two scoring items, question 2 has one; both are marked with the screen aside. */
beforeEach(async () => {
  const server = new FakeServer()
  setSqliteEngine({ run: async () => [] })
  server.reply('question_info', [questionRecord(1, { itemScores: [2, 2.5] }), questionRecord(2)])
  questions = new QuestionManager({ examPaperId: 7 }, 'exam')
  await questions.loadDataFromAPI()
  // Opened after loading, since the boxes are built from the loaded questions and their settings.
  open()
})

/** The screen is opened upright, and turns when the setting says so. */
function open() {
  const itemInfoList = questions
    .getCurrentQuestions()
    .flatMap(({ items }) => items.map(({ score }) => ({ questionScore: score, score: '0.0' })))
  const answer = new StuQuestionInfo(StuQuestionRecord(answerRecord(1, { itemInfoList })))
  view = new MarkingGroupViewState(questions, {
    currentStuQuestionInfos: [answer],
    // The one answer on the board takes the score, so the answer passed in can be ignored.
    setItemScore: (_answer, indexRow, score) => answer.setItemScore(indexRow, score),
  })
  // Aborting this controller ends the reaction that watches the layout.
  life = screenLife()
  view.open(life.signal)
  view.places.setSize(upright)
}

function put(index: number, x: number, y: number) {
  view.places.drag(index, { x, y })
  view.places.drop()
}

const places = () => view.boxes.map((_, index) => view.places.placeOf(index))

test('a box stays where it was put, until the teacher turns the screen', () => {
  view.places.setSize(aside)
  expect(places()).toEqual([first, second])
  // The drag aims far outside the board and is held within it: 5000 becomes 1116, which is 90
  // short of the width 1206.
  put(1, 5000, 300)
  const kept = [first, { x: 1116, y: 300 }]
  expect(places()).toEqual(kept)

  // Leaving and reopening starts without a previous layout, so the first turn aside has nothing to
  // compare with and resets nothing.
  life.abort()
  open()
  view.places.setSize(aside)
  expect(places()).toEqual(kept)
  // the score columns give way to the keypad
  view.places.setSize({ ...aside, width: aside.width + 42 })
  // another question is marked upright
  questions.selectedQuestionAtIndex(1)
  // Turns only the second question upright. When the first one returns, the last layout belongs to
  // other question ids, so its boxes are not reset.
  questions.changeAllItemSetting({ appealDirection: 'vertical' })
  view.places.setSize(upright)
  questions.selectedQuestionAtIndex(0)
  view.places.setSize(aside)
  // the screen is left
  view.places.setSize(upright)
  // Between these two sizes the upright screen contradicts the horizontal setting. That gives no
  // layout, and the turn back equals the last one.
  view.places.setSize(aside)
  expect(places()).toEqual(kept)

  // The setting alone moves nothing: the screen is still aside, so there is no layout to follow
  // yet.
  questions.changeAllItemSetting({ appealDirection: 'vertical' })
  expect(places()).toEqual(kept)
  // Now screen and setting agree on upright, which differs from the last direction for the same
  // question, and the grid returns.
  view.places.setSize(upright)
  expect(places()).toEqual([first, second])
})

test('a tap on a box that has no marks gives all, and the next one takes them away', () => {
  // The item starts at '0.0', which counts as zero as a number, so the first tap gives its full
  // '2' and the second gives '0'. The box is read anew each time because it carries the score.
  const scores = [1, 2].map(() => {
    const [box] = view.boxes
    if (box) view.toggleScore(box)
    return view.boxes[0]?.score
  })
  expect(scores).toEqual(['2', '0'])
})

test('several students at once have no boxes', () => {
  expect(view.boxes).toHaveLength(2)
  questions.changeAllItemSetting({ batchMode: '1' })
  expect(view.boxes).toEqual([])
})

// A fill-in type with several names uses the item's own; a single name gives way to seqName. SOLVE
// is not a named type and ends at totalSequence, 4.
test.each([
  ['FILLBLANK', ['13(1)', '13(2)'], '13', '13(2)'],
  ['FILLBLANK', ['13(1)'], '13', '13'],
  ['SOLVE', ['13(1)', '13(2)'], '', '4'],
])(
  'the second item of a %s question named %j',
  (questionTypeCode, itemShowNames, seqName, name) => {
    const answer = { itemShowNames, seqName, totalSequence: 4 }
    expect(resolveMarkingItemShowName(questionTypeCode, answer, 1)).toBe(name)
  },
)
