/*
 * Checks that a monitor shows new marking at its next call and that several reports on the same
 * work agree. The first test marks one waiting task and reads the same monitor again. The second
 * compares, teacher by teacher, the paper's rows with the task record, the progress per question
 * and the teacher rows per question.
 */
import { expect, test } from 'vitest'
import type { QorJsonMap } from '../../../src/json/qor_json'
import { SandboxState } from '../../school/sandbox_state'
import { sum } from '../../school/sum'
import { EarlierWork } from '../earlier_work'
import { taskRecord } from '../task_record'
import { MarkingMonitor } from './marking_monitor'
import { paperSummary } from './paper_summary'

test('the monitor moves when somebody marks, and a marker may not watch', () => {
  const state = new SandboxState(() => {})
  const [leader, guest] = [state.account('teacher'), state.account('qh_p05_math_1')]
  const paper = state.exams.paper(guest, 52_900)
  // The guest is neither staff nor a leader or reviewer of this exam, so the constructor refuses.
  expect(() => new MarkingMonitor(paper, guest)).toThrow('权限')
  const monitor = new MarkingMonitor(paper, leader)
  const marked = () =>
    Number(monitor.teachersOfPaper(guest.job.school.id).at(-1)?.['markedTaskCount'])
  const before = marked()
  const mission = paper.missions('exam').find((one) => one.isWaiting && one.isOf(guest))
  if (mission) new EarlierWork(state.sheets, 0).mark(mission, guest)
  expect(marked()).toBe(before + 1)
})

const sumOf = (rows: QorJsonMap[], key: string) => sum(rows.map((row) => Number(row[key])))

test("the list, the monitor and the questions agree on each marker's work and on the problem papers", () => {
  const state = new SandboxState(() => {})
  const leader = state.account('teacher')
  const paper = state.exams.paper(leader, 52_900)
  const monitor = new MarkingMonitor(paper, leader)
  for (const row of monitor.teachersOfPaper(undefined)) {
    const teacher = state.accounts.find(({ id }) => id === row['teacherId']) ?? leader
    const questions = monitor.questions.map((one) => monitor.questionProgress(one, teacher))
    // One row for each question at which this teacher has work.
    const lines = monitor.questions.flatMap((one) =>
      monitor.teachersOfQuestion(one).filter(({ tchUserId }) => tchUserId === teacher.id),
    )
    // `teachersOfQuestion` adds the automatic marks to both of its counts and the other reports
    // leave them out, so they are subtracted before comparing: 13 of 15 with 5 automatic becomes 8
    // of 10.
    const automatic = sumOf(lines, 'autoMarkedCount')
    const figures = [row['markedTaskCount'], row['totalTaskCount']]
    const { markedCount, totalCount } = taskRecord(paper, teacher)
    expect([markedCount, totalCount]).toEqual(figures)
    expect([sumOf(questions, 'markingedCount'), sumOf(questions, 'missionCount')]).toEqual(figures)
    expect(['markingedCount', 'missionCount'].map((key) => sumOf(lines, key) - automatic)).toEqual(
      figures,
    )
  }
  // two of its questions are marked together
  const literacy = state.exams.titled('初二年级第一学期综合素养测评')
  const reviewer = state.account('md_j02_physics_2')
  expect(
    paperSummary(new MarkingMonitor(literacy, reviewer), undefined)['waitExceptionCount'],
  ).toBe(taskRecord(literacy, reviewer)['unSolveIssueCount'])
})
