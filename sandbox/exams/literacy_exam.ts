// 初二年级第一学期综合素养测评, the newest exam: every kind of question, and work in all three modes.
// - `teacher` marks half of it, and has ten arbitrations and ten problem papers to decide.
// - `md_j02_math_1` and `md_j02_english_2` mark; `md_j02_physics_2` reviews the problem papers.
// - `md_j02_chinese_2` leads: she shares the decisions, finishes the exam and resets questions.
// Questions 13, 17 and 19 have two markers. 16 is finished for `teacher`, who may help others with it;
// 18 has not been scanned. A problem paper of 14 and an arbitration of 13 are decided already.

import type { Account } from '../school/account'
import type { Classorg } from '../school/school'
import { firstPaper } from '../sheets/first_paper'
import type { Sheets } from '../sheets/sheets'
import { EarlierWork } from './earlier_work'
import { classOf, groupsOf, ordinaryExam } from './exam_builder'
import { ExamPaper } from './exam_paper'
import type { QuestionGroup } from './exam_plan'
import { IdSource } from './id_source'
import type { Script } from './script'

/** The people of the exam that has every kind of work. */
export interface LiteracyStaff {
  /** The first one also decides about the others' arbitrations and problem papers. */
  teachers: [Account, Account, Account]
  leader: Account
  reviewer: Account
}

const sampleSize = 10
/** How many answers the demo account has marked of each question. */
const demoMarked = 3
/** Ten of each wait, over three questions. One more arbitration of 13 is decided. */
const problemPapers: Record<string, number> = { 12: 4, 14: 3, 16: 3 }
const arbitrations: Record<string, number> = { 13: 5, 17: 3, 19: 3 }
const problems: [label: number, comment: string][] = [
  [1, '答案写在下一题'],
  [2, ''],
  [3, '铅笔作答，扫描后看不清'],
  [5, '有两种解法，不知按哪种给分'],
]

/** Ten students of each class take part, and three teachers share every question. */
export function literacyExam(
  sheets: Sheets,
  classorgs: readonly Classorg[],
  { teachers, leader, reviewer }: LiteracyStaff,
  startTime: number,
): ExamPaper {
  // above 2^53: rounded, neighbouring answers would be one
  const ids = new IdSource(1846302517741000000n)
  const id = ids.next()
  const groups = groupsOf(firstPaper, ids, {
    13: { arbitrationLimit: 1 },
    16: { appointedScores: [[0, 2, 4, 6]] },
    17: { arbitrationLimit: 2 },
    18: { isUploaded: false },
    19: { arbitrationLimit: 6 },
  })
  const [demo, ...others] = teachers
  const plan = ordinaryExam(
    {
      id,
      sheet: firstPaper,
      groups,
      startTime,
      classes: classorgs.map((classorg) =>
        classOf(classorg, classorg.students.slice(0, sampleSize), 'MARKINGPROCESS'),
      ),
      subjectCodes: ['MATH', 'ENGLISH', 'CHINESE'],
      subjectName: '综合',
      distributeWay: 'BY_QUESTION',
      subjectLeader: leader,
      questionLeaders: new Map([[demo, groups.slice(1)]]),
      reviewer,
    },
    teachers,
  )
  return new ExamPaper(plan, {
    ids,
    markersOf: (group, { at }) => share(group, at, demo, others),
    begin: (scripts) => {
      const work = new EarlierWork(sheets, startTime + 26 * 3600_000)
      for (const group of groups) {
        const open = scripts.filter((script) => script.group === group && script.isOpen)
        if (group.arbitrationLimit === undefined) beginShared(work, open, { demo, reviewer })
        else beginDouble(work, open, { demo, leader, limit: group.arbitrationLimit })
      }
    },
  })
}

/** The demo account gets half of the answers, and two thirds of those that two teachers mark. */
function share(group: QuestionGroup, at: number, demo: Account, others: Account[]): Account[] {
  if (group.arbitrationLimit === undefined) {
    const other = others[(at >> 1) % 2]
    return at % 2 === 0 || !other ? [demo] : [other]
  }
  const other = others[(at % 3) - 1]
  return other ? [demo, other] : others
}

function beginShared(
  work: EarlierWork,
  scripts: Script[],
  { demo, reviewer }: { demo: Account; reviewer: Account },
): void {
  const missions = scripts.flatMap((script) => script.missions)
  const own = missions.filter(({ assignee }) => assignee === demo)
  const rest = missions.filter(({ assignee }) => assignee !== demo)
  const number = numberOf(scripts)
  const reported = problemPapers[number] ?? 0
  for (const [at, mission] of rest.slice(0, reported).entries()) {
    const [label, comment] = problems[at] ?? [5, '']
    work.report(mission, mission.assignee, label, comment)
  }
  for (const mission of rest.slice(reported, reported + 4)) work.mark(mission, mission.assignee)
  const dealt = number === '14' ? rest[reported] : undefined
  if (dealt) work.report(dealt, dealt.assignee, 2)
  if (dealt?.script.problem) work.mark(dealt.script.problem.mission, reviewer)
  // one question is finished, so that there is something to help with
  for (const mission of number === '16' ? own : own.slice(0, demoMarked)) work.mark(mission, demo)
  if (number === '12') own[1]?.sendBack('漏看了学生的检验过程，请重新给分')
}

function beginDouble(
  work: EarlierWork,
  scripts: Script[],
  { demo, leader, limit }: { demo: Account; leader: Account; limit: number },
): void {
  const number = numberOf(scripts)
  const clicks = number === '17'
  const isOwn = ({ missions }: Script) => missions.some(({ assignee }) => assignee === demo)
  for (const [at, { missions }] of scripts.filter(isOwn).entries()) {
    for (const mission of missions) {
      const isDone = mission.assignee !== demo || at < demoMarked
      if (isDone) work.mark(mission, mission.assignee, { clicks })
    }
  }
  const others = scripts.filter((script) => !isOwn(script))
  for (const [at, { missions }] of others.entries()) {
    const difference = at < (arbitrations[number] ?? 0) ? limit * 1.5 : 0
    const [first, second] = missions
    if (first) work.mark(first, first.assignee, { clicks })
    if (second) work.mark(second, second.assignee, { difference })
  }
  const settled = number === '13' ? others[4]?.arbitration : undefined
  if (settled) work.mark(settled, leader)
  const decided = number === '19' ? others[0]?.arbitration : undefined
  if (!decided) return
  work.mark(decided, leader)
  decided.sendBack('偏题作文不应高于36分，请重新仲裁')
}

function numberOf([script]: Script[]): string {
  return script?.group.questions[0]?.onSheet.seqName ?? ''
}
