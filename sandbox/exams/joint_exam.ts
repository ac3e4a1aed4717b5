// 初二数学两校期末模拟联考: `teacher` leads 12 teachers of two schools through 12 questions, and sees the
// whole monitor; `md_j02_math_1` leads only 16 and 17. These and 20 have two markers, 20 without a
// rule for marking exceptions. The machine marked some of 9, 18 has problem papers, and 19 no
// answers.

import type { Account } from '../school/account'
import type { Classorg } from '../school/school'
import type { Paper } from '../sheets/paper'
import * as math from '../sheets/questions/math_questions'
import type { Sheets } from '../sheets/sheets'
import { EarlierWork } from './earlier_work'
import { groupsOf, ordinaryExam, wholeClass } from './exam_builder'
import { ExamPaper } from './exam_paper'
import type { QuestionGroup } from './exam_plan'
import { IdSource } from './id_source'
import { machineAccount } from './machine/machine_job'
import type { Script } from './script'

const moreBlanks = [
  math.blank('', '计算：(－2a^2)^3＝', 3, [
    ['－8a^6', 3],
    ['－6a^6', 0],
    ['8a^6', 0],
  ]),
  math.blank('', '正八边形的每个外角的度数为', 3, [
    ['45°', 3],
    ['135°', 0],
  ]),
  math.blank('', '点(2，－5)关于x轴对称的点的坐标为', 3, [
    ['(2，5)', 3],
    ['(－2，－5)', 0],
    ['(－2，5)', 0],
  ]),
  math.blank('', '若a＋b＝5，ab＝6，则a^2＋b^2＝', 3, [
    ['13', 3],
    ['19', 0],
    ['25', 0],
  ]),
]

const sheet: Paper = {
  id: 'joint',
  title: '初二数学两校期末模拟联考',
  boxes: [
    ...math.blanks,
    ...moreBlanks,
    math.equation,
    math.straightLine,
    ...math.calculations,
    math.roadWorks,
  ].map((question, at) => [{ ...question, seqName: String(at + 9) }]),
}

/** The leader first, then the leader of two questions. The last three come from the other school. */
const usernames = [
  'teacher',
  'md_j02_math_1',
  'md_j01_math_1',
  'md_j01_math_2',
  'md_j03_math_1',
  'md_j03_math_2',
  'md_j02_physics_1',
  'md_j03_physics_2',
  'md_j03_chemistry_1',
  'qh_j01_math_1',
  'qh_p06_math_1',
  'qh_p05_math_1',
]

/** Who marks each question, by their places in `usernames`. */
const teams: Record<string, number[]> = {
  9: [0, 6, 9],
  10: [1, 7, 10],
  11: [2, 8, 11],
  12: [0, 3, 6],
  13: [1, 4, 7],
  14: [5, 8, 9],
  15: [0, 10, 11],
  16: [2, 3, 4, 9],
  17: [4, 5, 10, 11],
  18: [0, 1, 6, 7],
  19: [1, 8],
  20: [2, 3, 5, 9],
}

/** How much of their work the teachers have done, in the order of `usernames`. */
const paces = [0.4, 0.75, 0.9, 0.65, 1, 0.8, 0.3, 0.55, 0.2, 0.85, 0.7, 0.6]

/** Twelve teachers of two schools share twelve questions: there is much to watch and to move. */
export function jointExam(
  sheets: Sheets,
  classorgs: readonly Classorg[],
  account: (username: string) => Account,
  startTime: number,
): ExamPaper {
  const id = 52_900
  const ids = new IdSource(id * 1_000_000)
  sheets.add(sheet)
  const groups = groupsOf(sheet, ids, {
    16: { arbitrationLimit: 1, exceptionDifference: 1.5 },
    17: { arbitrationLimit: 1, exceptionDifference: 2 },
    19: { isUploaded: false },
    20: { arbitrationLimit: 2 },
  })
  const markers = usernames.map(account)
  const leader = account('teacher')
  const led = groups.filter((group) => ['16', '17'].includes(numberOf(group)))
  const plan = ordinaryExam(
    {
      id,
      sheet,
      groups,
      startTime,
      classes: classorgs.map((classorg) => wholeClass(classorg, 'MARKINGPROCESS')),
      isUnion: true,
      distributeWay: 'BY_QUESTION',
      subjectLeader: leader,
      questionLeaders: new Map([[account('md_j02_math_1'), led]]),
    },
    markers,
  )
  const machine = machineAccount(account('operator'))
  return new ExamPaper(plan, {
    ids,
    markersOf: (group, { at }) => {
      const team = (teams[numberOf(group)] ?? []).flatMap((place) => markers[place] ?? [])
      const turns = group.arbitrationLimit === undefined ? [at] : [at, at + 1]
      return turns.flatMap((turn) => team[turn % team.length] ?? [])
    },
    begin: (scripts) => {
      const work = new EarlierWork(sheets, startTime + 26 * 3600_000)
      for (const group of groups) {
        const open = scripts.filter((script) => script.group === group && script.isOpen)
        beginQuestion(work, open, { markers, leader, machine })
      }
    },
  })
}

function beginQuestion(
  work: EarlierWork,
  scripts: Script[],
  { markers, leader, machine }: { markers: Account[]; leader: Account; machine: Account },
): void {
  for (const [at, script] of scripts.entries()) {
    const number = numberOf(script.group)
    for (const [turn, mission] of script.missions.entries()) {
      const { assignee } = mission
      const pace = paces[markers.findIndex((one) => one === assignee)] ?? 0
      if (at >= pace * scripts.length) continue
      const isOff = turn === 1 && at % 7 === 3
      const difference = isOff ? (script.group.arbitrationLimit ?? 0) + 0.5 + (at % 3) / 2 : 0
      if (number === '9' && at % 5 === 0) work.mark(mission, machine)
      else if (number === '18' && at % 12 === 1) work.report(mission, assignee, 3)
      else work.mark(mission, assignee, { difference })
    }
    const decision = script.arbitration ?? script.problem?.mission
    if (decision && at < scripts.length / 2) work.mark(decision, leader)
  }
}

function numberOf({ questions }: QuestionGroup): string {
  return questions[0]?.onSheet.seqName ?? ''
}
