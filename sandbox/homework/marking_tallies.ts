/*
 * Counts the marked, unmarked and correct answers of one monitored module and lays them out as
 * rows by marker, by class or by question. For each line a set of answers is chosen, from the
 * monitor's classes or from the pile of a unified module; `tallyOf` counts it and `row` adds the
 * lines up. Nothing is stored, so each call counts afresh from the answers as they stand.
 */
import type { QorId, QorJsonMap } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import { AnswerPile } from './answer_pile'
import type { HomeworkModule } from './homework_module'
import type { Monitor, MonitoredClass } from './monitor'
import type { WrittenAnswer } from './written_answer'

/**
 * `correctCount` stays in the single lines; `row` adds up the other two counts.
 */
type Tally = { markedCount: number; unMarkedCount: number; correctCount: number }
type Line = Tally & { name: string }

/** Each marker's own classes, or under a quota their share, question by question. */
export function byMarker({ module, classes }: Monitor): QorJsonMap[] {
  const { unified } = module.plan
  // The set gives a teacher of several classes one row, in the order of their first class. Under a
  // quota the listed markers each get a row, even with nothing marked yet.
  const markers = unified?.markers ?? [...new Set(classes.map(({ teacher }) => teacher))]
  return markers.map((marker) => {
    const own = classes.filter(({ teacher }) => teacher === marker)
    const tally = (seq: number) => (unified ? ofQuota(module, seq, marker) : ofClasses(own, seq))
    return row(marker.id, marker.name, questionLines(module, tally))
  })
}

export function byClass({ module, classes }: Monitor): QorJsonMap[] {
  return classes.map((one) => {
    const lines = questionLines(module, (seq) => ofClasses([one], seq))
    return row(one.classorg.id, one.classorg.name, lines)
  })
}

/** Under a quota. */
export function byQuestion({ module }: Monitor): QorJsonMap[] {
  return module.plan.questions.map(({ seq }) => {
    const lines = module.markers.map((one) => ({ name: one.name, ...ofQuota(module, seq, one) }))
    const answers = module.answersTo(seq)
    // A marking without a teacher can't be credited to a marker, so these answers get a line of
    // their own, if there are some.
    const bySystem = answers.filter(({ marking }) => marking && !marking.teacher)
    if (bySystem.length > 0) lines.push({ name: '系统批改', ...tallyOf(bySystem) })
    // The total is counted from the answers themselves, since the markers' unmarked counts come
    // from quotas and need not add up to it.
    return row(seq, String(seq), lines, tallyOf(answers))
  })
}

function questionLines({ plan }: HomeworkModule, tally: (seq: number) => Tally): Line[] {
  return plan.questions.map(({ seq }) => ({ name: String(seq), ...tally(seq) }))
}

function row(key: QorId, name: string, subItems: Line[], total?: Tally): QorJsonMap {
  // A given total wins even when it is 0, as `??` passes over undefined and null alone. Otherwise
  // lines of 3 and 4 give 7.
  const sum = (count: keyof Tally) =>
    total?.[count] ?? subItems.reduce((before, line) => before + line[count], 0)
  return {
    key,
    name,
    markedCount: sum('markedCount'),
    unMarkedCount: sum('unMarkedCount'),
    subItems,
  }
}

/**
 * Work that isn't handed in has no answers, so it adds nothing to the unmarked count either.
 */
function ofClasses(classes: MonitoredClass[], seq: number): Tally {
  const answers = classes.flatMap(({ works }) => works).flatMap((work) => work.answers)
  return tallyOf(answers.filter(({ question }) => question.seq === seq))
}

function ofQuota(module: HomeworkModule, seq: number, marker: Account): Tally {
  const pile = AnswerPile.unified(module, seq)
  const marked = pile.markedBy(marker)
  // What is left of the quota, not of the pile: a quota of 10 with 4 marked leaves 6, and with 12
  // marked 0 instead of -2.
  return { ...tallyOf(marked), unMarkedCount: Math.max(0, pile.quotaOf(marker) - marked.length) }
}

/**
 * Half right, verdict 2, counts as marked but not as correct.
 */
function tallyOf(answers: readonly WrittenAnswer[]): Tally {
  const markedCount = answers.filter(({ marking }) => marking).length
  return {
    markedCount,
    unMarkedCount: answers.length - markedCount,
    correctCount: answers.filter(({ marking }) => marking?.verdict === 1).length,
  }
}
