/*
 * Drives MarkingSettingViewState the way the sheet does: each test opens a state, makes choices
 * and reads the setting, the offers or the result of confirm. A refused value or confirmation is
 * also checked through the last toast.
 */
import { expect, test } from 'vitest'
import { lastToast } from '../../testing/toasts'
import { MarkingSetting, type MarkingSettingValues } from '../models/marking_setting'
import { type MarkingSettingQuestion, MarkingSettingViewState } from './marking_setting_view_state'

const key = { userid: 1, paperType: 'exam', paperid: 2, questionid: 3, itemindex: 0 } as const

function open(values: MarkingSettingValues = {}, question: Partial<MarkingSettingQuestion> = {}) {
  return new MarkingSettingViewState(new MarkingSetting(key, values), {
    paperType: 'exam',
    fullScore: '5',
    appointScores: [],
    isFill: false,
    isGroup: false,
    canClickMarking: true,
    doubleMarking: false,
    hasMarked: false,
    ...question,
  })
}

test('batch marking shows at least three students and gives scores', () => {
  const state = open({ appealType: 'click', autoSubmit: true })
  state.chooseBatchMode('1')
  expect(state.setting).toMatchObject({ appealCount: 3, appealType: 'score', autoSubmit: false })
  state.setting.change({ appealCount: 5, autoSubmit: true })
  state.chooseBatchMode('0')
  expect(state.setting).toMatchObject({ appealCount: 1, autoSubmit: false })
})

test('another step drops the common scores that it does not reach', () => {
  const state = open({ step: '2.0', pointsStr: '0,2,4' })
  expect(state.pointsOnOffer).toEqual(['0', '2', '4', '5'])
  // The step becomes "1.0" and 2 and 4 stay, while 0 goes because chooseStep skips the first score
  // on offer. Then 3 and 1 are added, and 4, being chosen already, is taken out.
  state.chooseStep(1)
  for (const point of ['3', '1', '4']) state.switchPoint(point)
  expect(state.confirm()?.pointsStr).toBe('1,2,3')
})

// Number reads "2." as 2, so only the check for a trailing dot refuses it.
test.for([
  ['1.50', '+1.5', undefined],
  ['1', undefined, '该分值已存在'],
  ['0', undefined, '请输入0.5的倍数'],
  ['0.3', undefined, '请输入0.5的倍数'],
  ['2.', undefined, '请输入0.5的倍数'],
] as const)('the click value %j', ([text, added, message]) => {
  const state = open({ appealType: 'click' })
  state.setCustomScore(text)
  state.saveCustomScore()
  // A new setting offers four plus values, so an added one lands at index 4 and a refused one
  // leaves that place empty.
  expect(state.offeredClickScores[4]?.score).toBe(added)
  if (message) expect(lastToast()).toBe(message)
})

test('nothing is confirmed without click values, or without the default score', () => {
  const clicks = open({ appealType: 'click', selectedClickPlusScoreStr: '+1' })
  for (const one of clicks.offeredClickScores) if (one.selected) clicks.switchClickScore(one)
  expect([clicks.confirm(), lastToast()]).toEqual([undefined, '请选择打分分值'])
  const batch = open({ batchMode: '1', defaultValue: 'score' })
  expect([batch.confirm(), lastToast()]).toEqual([undefined, '请选择分值'])
  // Outside batch mode the same missing score does not hold up the confirmation.
  batch.chooseBatchMode('0')
  expect(batch.confirm()).toBeDefined()
})

test('click marks of several questions would lie on one answer', () => {
  expect(open({}, { isGroup: true }).canClick).toBe(false)
})
