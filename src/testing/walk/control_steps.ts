/*
 * Builds the steps for the controls that marking screens have in common: the buttons of a
 * question, the score columns and the keypad. A builder reads the state of its control when it is
 * called, so a list tells what can be done at that moment and has to be built again after an act.
 * Columns and keypad hand their work to the gate instead of doing it at once, and that work brings
 * the score to the screen through callBack.
 */
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import type { MarkingScoreColumnNotify } from '../../marking/controls/columns/marking_score_column_notify'
import type {
  MarkingScoreBoardKey,
  MarkingScoreBoardNotify,
} from '../../marking/controls/keypad/marking_score_board_notify'
import type { MarkingGate } from '../../marking/controls/marking_gate'
import { isClickValue } from '../../marking/controls/scores/score_values'
import type { WalkStep } from './walk'

// What can be tapped on the controls that marking screens share. Each does as its view, and takes the same

/** The buttons of the question that is asked. */
export function dialogSteps(): WalkStep[] {
  const { shown } = ZVConfirm
  if (!shown) return []
  const { left, right = '' } = shown
  const step = (side: 'left' | 'right', name: string): WalkStep => ({
    name,
    act: () => shown.press(side),
    submits: name === '提交',
    givesUp: name === '不提交',
    // the question may have come before another setting
    chooses: name === '不提交' || name === '提交',
    gives: name === '清空',
    clears: name === '清空',
  })
  // The left button counts only when it has a name; the right one is listed even when its name is
  // ''.
  return [...(left ? [step('left', left)] : []), step('right', right)]
}

interface Columns {
  notify: MarkingScoreColumnNotify
  gate: MarkingGate
  callBack: (score: string, rightWrong?: boolean) => void
}

export function columnSteps({ notify, gate, callBack }: Columns): WalkStep[] {
  const { fullScore, scores } = notify
  const whole = (name: string, act: () => void): WalkStep => ({
    name,
    gives: true,
    givesAll: true,
    act: () => gate.tap(act, { act: 'whole', view: null }),
  })
  // Right gives the full score, or '1' where there is none, and wrong gives '0'. The notifier
  // changes first, so the columns are up to date when the screen is called.
  const all = (isRight: boolean) => () => {
    if (isRight) notify.allCorrect()
    else notify.allWrong()
    callBack(isRight ? (fullScore ?? '1') : '0', isRight)
  }
  const choose = (score: string) => () => {
    notify.setCurrentScore(score)
    callBack(score)
  }
  // First, third and last score stand for the whole column. The Set drops repeats and flatMap
  // drops holes: of '0' and '1' the third is missing, which leaves two steps; of three scores the
  // third is also the last and counts once.
  const some = new Set([scores[0], scores[2], scores.at(-1)].flatMap((score) => score ?? []))
  return [
    whole('全对', all(true)),
    ...(fullScore === undefined ? [whole('半对', () => callBack('2'))] : []),
    { ...whole('全错', all(false)), weight: 0.5 },
    ...[...some].map((score): WalkStep => {
      const name = `打分栏 ${score}`
      if (isClickValue(score)) return { name, act: () => gate.pick(choose(score)) }
      return { name, gives: true, weight: 1.5, act: () => gate.tap(choose(score)) }
    }),
  ]
}

interface Keypad<SubmitKey> {
  notify: MarkingScoreBoardNotify
  gate: MarkingGate
  submitKey: SubmitKey
  canSubmit: boolean
  savedScore: string
  callBack: (score: string, key: MarkingScoreBoardKey | SubmitKey) => void
}

const keys: readonly [MarkingScoreBoardKey, name: string][] = [
  ['1', '1'],
  ['4', '4'],
  ['maxScore', '满分'],
  ['clear', '清空'],
]

export function keySteps<SubmitKey extends string>(props: Keypad<SubmitKey>): WalkStep[] {
  const { notify, gate, submitKey, canSubmit, savedScore, callBack } = props
  const press = (key: MarkingScoreBoardKey) => () => {
    // An undefined score means there is nothing to hand on, and the screen is not called.
    const score = notify.tapKey(key)
    if (score !== undefined) callBack(score, key)
  }
  const submit = () => {
    // savedScore is the one from when the steps were built, another reason not to keep an old
    // list.
    const score = notify.tapSubmit(savedScore)
    if (score !== undefined) callBack(score, submitKey)
  }
  const steps = keys.map(([key, name]) => ({
    name: `键盘 ${name}`,
    gives: true,
    weight: 0.5,
    act: () => gate.tap(press(key), { act: notify.actOf(key) }),
  }))
  if (!canSubmit) return steps
  const confirm = () => gate.tapSubmit(submit)
  return [...steps, { name: '键盘 提交', gives: true, submits: true, act: confirm }]
}
