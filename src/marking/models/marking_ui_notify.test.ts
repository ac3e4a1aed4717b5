/*
 * Checks how the two flag tools follow an answer's saved tag and each other, and which tools a
 * fill-in question shows. A helper builds an answer without scoring items, gives it the tag and
 * loads it into a new notify.
 */
import { expect, test } from 'vitest'
import { StuQuestionInfo } from '../manager/stu_question_info'
import { MarkingUINotify } from './marking_ui_notify'

function open(questionTypeCode: string, stuAnswerFlag: string) {
  const notify = new MarkingUINotify()
  const answer = new StuQuestionInfo(
    { questionId: 1, itemInfoList: [], stuAnswerFlag },
    questionTypeCode,
    0,
  )
  notify.updateDataSource({ getCurrentQuestionInfo: () => answer })
  return notify
}

test('an answer is excellent or a typical mistake, not both', () => {
  const notify = open('SOLVE', 'TYPICAL_MISTAKE')
  const flags = () => [notify.isToolSelected('right'), notify.isToolSelected('wrong')]
  expect(flags()).toEqual([false, true])
  expect(notify.tapTool('right')).toBe(true)
  expect(flags()).toEqual([true, false])
  // A second tap on the selected tool takes the flag away and returns false, leaving neither
  // selected.
  expect(notify.tapTool('right')).toBe(false)
  expect(flags()).toEqual([false, false])
})

test('the answer to a fill-in question can be neither', () => {
  const tools = open('FILLBLANK', 'EXCELLENT').boardControllerButtons
  expect(tools.filter(({ show }) => show).map(({ name }) => name)).toEqual(['pen', 'eraser'])
})
