/*
 * Checks the rules for leading an exam and for correcting answer cards directly on the sandbox's
 * objects, without a server call between. Each test builds its own state, so the changes of one do
 * not reach the other.
 */
import { expect, test } from 'vitest'
import { SandboxState } from '../school/sandbox_state'
import { AnswerCards, abnormalExamTitle } from './cards/answer_cards'
import { ExamLeader } from './exam_leader'

test('the school refuses what rights, state or a combined exam forbid', () => {
  const state = new SandboxState(() => {})
  const teacher = state.account('teacher')
  const paper = state.exams.of(teacher).find(({ plan }) => plan.combinedExams.length > 0)
  if (!paper) throw new Error('no combined exam')
  // The order of the classes matters: the first has published scores, the second is finished and
  // the third is still being marked.
  const [published = 0, finished = 0, marking = 0] = paper.plan.classes.map(
    (one) => one.classorg.id,
  )
  const leader = new ExamLeader(paper, teacher)
  expect(() => new ExamLeader(paper, state.account('md_j02_math_1'))).toThrow('学科组长')
  expect(() => leader.finish([marking])).toThrow('批阅进度未到100%')
  expect(() => leader.publish([marking], false)).toThrow('考试未结束')
  expect(() => leader.unpublish([published], true)).toThrow('公布范围已改变')
  expect(() => leader.reset(finished)).toThrow('不在批阅中')
  expect(() => leader.reopen([finished])).toThrow('已被组合')
  // No class is named, so the two that fit are published to three readers each, and the other two
  // are passed over.
  leader.publish(undefined, true)
  expect(paper.plan.classes.map(({ publishedTo }) => publishedTo.length)).toEqual([3, 3, 0, 0])
})

test('a choice that comes without a score is scored, and the card stays abnormal for the rest', () => {
  const state = new SandboxState(() => {})
  const paper = state.exams.titled(abnormalExamTitle)
  const cards = state.part(AnswerCards).of(paper, paper.plan.classes[0]?.classorg.id ?? 0)
  const card = cards.findLast(({ isAbnormal }) => isAbnormal)
  const correct = (at: number, updatedStuScore: number | null, updatedAnswer?: string) => {
    const id = card?.answers[at]?.id ?? 0
    card?.correct([
      { id, updatedStuScore, updatedAnswer, isChose: undefined, itemScores: undefined },
    ])
    return [card?.answers[at]?.score, card?.isAbnormal]
  }
  // 'AC' without a score earns 2, but the card stays abnormal until the answer at 7 gets its 4.5
  // below.
  expect(correct(1, null, 'AC')).toEqual([2, true])
  expect(() => correct(7, 5.5)).toThrow('分数有误')
  expect(correct(7, 4.5)).toEqual([4.5, false])
})
