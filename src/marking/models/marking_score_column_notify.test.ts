/*
 * Checks which values the score column offers for a full score and a setting, and what marking all
 * wrong does to the chosen value. One helper loads a fresh notify from two stub managers for each
 * case.
 */
import { expect, test } from 'vitest'
import { MarkingSetting, type MarkingSettingValues } from '../manager/marking_setting'
import { StuQuestionItemInfo } from '../manager/stu_question_item_info'
import { MarkingScoreColumnNotify } from './marking_score_column_notify'

const key = { userid: 1, paperType: 'exam', paperid: 2, questionid: 3, itemindex: 0 } as const

/**
 * The item already has the score "2.0", which the test of marking all wrong replaces first.
 */
function columns(fullScore: string, values: MarkingSettingValues, appointScores: string[] = []) {
  const notify = new MarkingScoreColumnNotify()
  const setting = new MarkingSetting(key, values)
  notify.updateDataSource(
    { getCurrentQuestionItem: () => ({ score: fullScore, appointScores, setting }) },
    { getCurrentQuestionItemInfo: () => new StuQuestionItemInfo(0, fullScore, '2.0') },
  )
  return notify
}

// With full score 5 and step 2.0 the steps give 0, 2 and 4, and the full score 5 closes the list.
// Frequent scores lead and are not repeated: "3,5" leaves 0, 1, 2 and 4 to follow.
test.for([
  ['5', { step: '1' }, '0 1 2 3 4 5'],
  ['5', { step: '2.0' }, '0 2 4 5'],
  ['3.0', { step: '0.5' }, '0 0.5 1 1.5 2 2.5 3'],
  ['2.5', { step: '1' }, '0 1 2 2.5'],
  ['5', { step: '1', pointsStr: '3,5' }, '3 5 0 1 2 4'],
  ['5', { step: '0' }, ''],
  ['5', { appealType: 'right' }, ''],
  ['5', { appealType: 'click', selectedClickPlusScoreStr: '+1,+2' }, '+1 +2'],
  ['5', { appealType: 'click', clickType: 'sub' }, '-1 -2 -3'],
] as const)('of %s with %o', ([fullScore, values, scores]) => {
  expect(columns(fullScore, values).scores.join(' ')).toBe(scores)
})

test('appointed scores leave no others', () => {
  expect(columns('4', { pointsStr: '1' }, ['2.0', '4']).scores).toEqual(['2', '4'])
})

test.for([
  ['score', '', '0'],
  ['click', '+2', '+2'],
  ['click', '', ''],
] as const)('all wrong, in %s marking with %j chosen', ([appealType, chosen, current]) => {
  const notify = columns('5', { appealType })
  notify.setCurrentScore(chosen)
  notify.allWrong()
  expect(notify.currentScore).toBe(current)
})
