/*
 * Builds a small exam, partly marked already, and puts it first among the papers of the sandbox.
 * The fixed sheet is registered, then planned for a few students of one class, and the plan
 * becomes a paper. The paper receives two callbacks: one names the markers of an answer, the other
 * gives the first marks and reports through `mark`. Ids of the plan and the paper come from one
 * shared source.
 */
import { classOf, groupsOf, ordinaryExam } from '../../../sandbox/exams/exam_builder'
import { ExamPaper } from '../../../sandbox/exams/exam_paper'
import { IdSource } from '../../../sandbox/exams/id_source'
import type { Marking } from '../../../sandbox/exams/mission'
import type { Mission, MissionDetail, Script } from '../../../sandbox/exams/script'
import type { Account } from '../../../sandbox/school/account'
import { sum } from '../../../sandbox/school/sum'
import type { SandboxState } from '../../../sandbox/school/sandbox_state'
import type { Paper } from '../../../sandbox/sheets/paper'
import {
  blank,
  equation,
  roadWorks,
  straightLine,
} from '../../../sandbox/sheets/questions/math_questions'

/**
 * Doubled where the class is cut, so up to 8 students take part, and alternating between two
 * markers leaves each about 4.
 */
const students = 4
/**
 * `itemScores` stands after the spread so that it wins over what `blank` returns. Two entries mean
 * two scored items of 2 points each.
 */
const twoBlanks = { ...blank('2', 'x＝，y＝', 2, [['1；2', 2]]), itemScores: [2, 2] }
const sheet: Paper = {
  id: 'walk',
  title: '短卷',
  boxes: [
    // several students can be marked at once
    [{ ...equation, seqName: '1' }],
    [{ ...twoBlanks, answer: () => ({ lines: ['1；2'], scores: [2, 2] }) }],
    // blanks that are marked together
    [blank('3', 'a＝', 3, [['3', 3]]), blank('4', 'b＝', 3, [['4', 3]])],
    // two markers for each answer
    [{ ...straightLine, seqName: '5' }],
    [{ ...roadWorks, seqName: '6' }],
  ],
}

/** The people of the exam: `leader` decides what the markers leave open. */
export const examPeople = {
  marker: 'teacher',
  colleague: 'md_j02_math_1',
  leader: 'md_j02_chinese_2',
}

/** Adds an exam with every kind of question, short enough to be marked to the end. */
export function addShortExam(state: SandboxState): ExamPaper {
  // Relies on the key order of `examPeople`: reordering its keys would swap the roles without an
  // error.
  const [marker, colleague, leader] = Object.values(examPeople).map((name) => state.account(name))
  const classorg = state.classorgs.find(
    ({ gradeCode, name }) => gradeCode === 'J02' && name === '(3)班',
  )
  if (!marker || !colleague || !classorg) throw new Error('nobody to mark')
  const ids = new IdSource(900_000_000)
  state.sheets.add(sheet)
  const plan = ordinaryExam(
    {
      id: ids.next(),
      sheet,
      groups: groupsOf(sheet, ids, {
        5: { arbitrationLimit: 1 },
        6: { appointedScores: [[0, 4, 8]] },
      }),
      classes: [classOf(classorg, classorg.students.slice(0, students * 2), 'MARKINGPROCESS')],
      startTime: Date.now(),
      distributeWay: 'BY_QUESTION',
      subjectLeader: leader,
    },
    [marker, colleague],
  )
  const paper = new ExamPaper(plan, {
    ids,
    // Question 5 has a limit, so both people mark it. The others alternate: `at` 0 goes to the
    // marker, 1 to the colleague, 2 to the marker again. Comparing with undefined keeps a limit of
    // 0 meaningful.
    markersOf: ({ arbitrationLimit }, { at }) => {
      if (arbitrationLimit !== undefined) return [marker, colleague]
      return [at % 2 === 0 ? marker : colleague]
    },
    begin,
  })
  ;(state.exams.papers as ExamPaper[]).unshift(paper)
  return paper
}

/** Of each question the marker has done one, and the colleague has left some to the leader. */
function begin(scripts: readonly Script[]): void {
  for (const { missions, examClass, student } of scripts) {
    const at = examClass.students.indexOf(student)
    const [first, second] = missions
    if (!first?.assignee) continue
    // Only answers with a single mission are reported, for the students at 1, 3 and 5.
    const isReported = !second && at % 2 === 1 && at < 6
    if (at === 0 || second) mark(first, first.assignee)
    // With two missions the first gets full scores. The second agrees for students 0 to 3 and gets
    // zeros from 4 on, so the two results then differ by the full score.
    if (second?.assignee) mark(second, second.assignee, at > 3 ? 'wrong' : 'right')
    if (isReported) first.script.report(first, first.assignee, 3, '')
  }
}

/** Without a trace on the answer. */
export function mark(mission: Mission, by: Account, as: 'right' | 'wrong' = 'right'): void {
  const markings = mission.details.map((detail): [MissionDetail, Marking] => {
    const full = detail.answer.question.onSheet.itemScores
    const itemScores = full.map((score) => (as === 'right' ? score : 0))
    return [detail, { itemScores, total: sum(itemScores), markingDataUrl: '' }]
  })
  // A mission can hold several answers, so all their markings go into one save.
  mission.script.save(mission, by, new Map(markings))
}
