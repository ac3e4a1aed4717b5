/*
 * Checks the supervision rules in a fresh sandbox: who may act, how tasks move between teachers,
 * what a draw returns and when an answer can go back. The helper builds the supervision as a
 * leader by default, and the tests read the outcome through marking desks and the missions'
 * scripts. Moving and sending back change the sandbox state, so it is rebuilt before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { testSandbox, type TestSandbox } from '../test_sandbox'
import { MarkingDesk } from './marking_desk'
import { MarkingSupervision } from './marking_supervision'

let sandbox: TestSandbox
beforeEach(async () => {
  sandbox = await testSandbox()
})

const account = (username: string) => sandbox.state.account(username)

function supervise(number: number, leader = 'teacher'): MarkingSupervision {
  const paper = sandbox.state.exams.paper(account(leader), 52_900)
  // Number 9 stands for the first group, so 12 picks index 3; without such a group the id is 0.
  const id = paper.plan.groups[number - 9]?.questions[0]?.id ?? 0
  return new MarkingSupervision(paper, account(leader), id)
}

test('only a leader moves tasks, all or none, and never more than are unmarked', () => {
  expect(() => supervise(12, 'md_j02_math_1')).toThrow('只有组长')
  const supervision = supervise(12)
  const { paper, group } = supervision
  const [origin, teacher] = [account('md_j02_physics_1'), account('md_j02_chinese_2')]
  const waiting = (who = teacher) => new MarkingDesk(paper, who, 'exam').waiting({ group }).length
  const all = waiting(origin)
  const move = (count: number) => supervision.reassign(origin, [{ teacher, count }], undefined)
  expect(() => move(all + 1)).toThrow('超出当前可指派任务量')
  move(all)
  // The receiver must have had no tasks here before, or the second count would exceed `all`.
  expect([waiting(origin), waiting()]).toEqual([0, all])
  expect(sandbox.state.exams.of(teacher)).toContain(paper)
})

test('a draw has no repeats; an answer goes back once, and takes its open arbitration along', () => {
  const supervision = supervise(16)
  const sample = { mode: 'exam', size: 50, marker: undefined, low: 0, high: Infinity } as const
  expect(new Set(supervision.draw(sample)).size).toBe(50)
  const missions = supervision.draw({ ...sample, size: 1000 }).map(({ mission }) => mission)
  // A script without an arbitration gives undefined here and so matches neither case.
  const [open, decided] = [false, true].map((isMarked) =>
    missions.find(({ script }) => script.arbitration?.isMarked === isMarked),
  )
  if (!open || !decided) throw new Error('The question lacks an arbitration')
  expect(() => supervision.sendBack(decided, '偏高')).toThrow('不能打回')
  supervision.sendBack(open, '偏高')
  expect([open.isWaiting, open.script.arbitration]).toEqual([true, undefined])
  expect(() => supervision.sendBack(open, '偏高')).toThrow('已被打回')
})
