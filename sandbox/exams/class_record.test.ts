/*
 * Checks that the class record and the marking monitor agree on the progress of each class, though
 * they count it by different fields.
 */
import { expect, test } from 'vitest'
import { SandboxState } from '../school/sandbox_state'
import { sum } from '../school/sum'
import { classRecord } from './class_record'
import { MarkingMonitor } from './monitor/marking_monitor'

test('a class stands at one figure, however its work is counted', () => {
  const state = new SandboxState(() => {})
  const manager = state.account('manager')
  const monthly = state.exams.of(manager).filter(({ plan }) => plan.examType === 'MONTHLY')
  const classes = monthly.flatMap((paper) => paper.plan.classes.map((one) => ({ paper, one })))
  // Fixes the number of classes, so the loop cannot pass by having nothing to compare.
  expect(classes).toHaveLength(8)
  for (const { paper, one } of classes) {
    const monitor = new MarkingMonitor(paper, manager, one.classorg.id)
    const questions = monitor.questions.map((watched) => monitor.questionProgress(watched))
    const ofQuestions = (key: string) => sum(questions.map((question) => Number(question[key])))
    const done = ofQuestions('markingedCount') + ofQuestions('totalMarkedIssueCount')
    const total = ofQuestions('totalCount') + ofQuestions('totalIssueCount')

    const row = classRecord(paper, one, manager)
    const [marked = 0, tasks = 0, problems = 0, open = 0] = [
      'markedTaskCount',
      'totalTaskCount',
      'exceptionCount',
      'unDealMarkExceptionCount',
    ].map((key) => Number(row[key]))
    // Settled problems count as done and all problems as work: with 10 of 20 tasks marked and 1 of
    // 3 problems open, 12 of 23 are done.
    expect([marked + problems - open, tasks + problems]).toEqual([done, total])
    // With no work at all the expected figure is 0, not the NaN of 0 / 0.
    expect(row['classTypeMarkRadio']).toBe(total && done / total)
  }
})
