import { expect, test } from 'vitest'
import { SandboxState } from '../../school/sandbox_state'
import { EarlierWork } from '../earlier_work'
import { MarkingMonitor } from './marking_monitor'

test('the monitor moves when somebody marks, and a marker may not watch', () => {
  const state = new SandboxState(() => {})
  const [leader, guest] = [state.account('teacher'), state.account('qh_p05_math_1')]
  const paper = state.exams.paper(guest, 52_900)
  expect(() => new MarkingMonitor(paper, guest)).toThrow('权限')
  const monitor = new MarkingMonitor(paper, leader)
  const marked = () =>
    Number(monitor.teachersOfPaper(guest.job.school.id).at(-1)?.['markedTaskCount'])
  const before = marked()
  const mission = paper.missions('exam').find((one) => one.isWaiting && one.isOf(guest))
  if (mission) new EarlierWork(state.sheets, 0).mark(mission, guest)
  expect(marked()).toBe(before + 1)
})
