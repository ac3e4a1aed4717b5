import type { Classwork } from '../../../sandbox/classwork/classwork'
import type { ClassworkClass } from '../../../sandbox/classwork/classwork_class'
import { Classworks } from '../../../sandbox/classwork/classworks'
import type { SandboxState } from '../../../sandbox/school/sandbox_state'

/**
 * Three students of a class, with every kind of question: one has photographed the answers, one lacks
 * an answer to question 2, and one was marked before, but for the last question. A few others are done, too.
 */
export function shortClasswork(state: SandboxState): { classwork: Classwork; of: ClassworkClass } {
  const classwork = state.part(Classworks).all[0]
  const of = classwork?.classes.find(({ classorg }) => classorg.name === '(3)班')
  if (!classwork || !of) throw new Error('nothing to mark')
  const [photographed, scanned] = ['PAD', 'PAPER'].map((way) =>
    of.handIns.find((one) => one.way === way && !one.isMarked),
  )
  const marked = of.handIns.find(({ isMarked }) => isMarked)
  for (const { student } of of.handIns) of.takeBack(student)
  for (const handIn of [photographed, scanned, marked]) {
    if (!handIn) throw new Error('too few hand-ins')
    const { student, way, time } = handIn
    const { missions } = classwork.handIn(of, { student, way, time }, handIn === scanned ? 2 : 0)
    const [from, to] = handIn === photographed ? [0, 0] : [handIn === scanned ? 2 : 0, -1]
    for (const one of missions.slice(from, to)) one.markAsDeserved(of.teacher)
  }
  return { classwork, of }
}
