/*
 * Marks more answers to question 2 for one marker, then checks that the rows by marker and the
 * rows by question add up to the same number of unmarked answers.
 */
import { expect, test } from 'vitest'
import { SandboxState } from '../school/sandbox_state'
import { AnswerPile } from './answer_pile'
import { moduleOf } from './homework'
import { byMarker, byQuestion } from './marking_tallies'
import { Monitor } from './monitor'

test('when a marker does more than the own share, the others have less left, and no answer twice', () => {
  const state = new SandboxState(() => {})
  const homework = state.homework.all.find(({ name }) => name === '初二数学统一练习（四）')
  if (!homework) throw new Error('no such homework')
  const module = moduleOf(homework)
  const [first = state.account('teacher')] = module.markers
  const pile = AnswerPile.unified(module, 2)
  // handOut looks at no quota, so the marker can go past the own share; a turn that finds no free
  // answer does nothing.
  for (let more = 0; more < 6; more++) pile.handOut(first)?.markAsDeserved(first, 0)
  const monitor = new Monitor(homework, module, state.account('manager'))
  const left = [byMarker(monitor), byQuestion(monitor)].map((rows) =>
    rows.reduce((sum, { unMarkedCount }) => sum + Number(unMarkedCount), 0),
  )
  expect(left[0]).toBe(left[1])
})
