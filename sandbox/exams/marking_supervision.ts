/*
 * Moves unmarked exam tasks between teachers, draws random samples of marked answers and sends
 * single missions back. The constructor fixes the question and its group and refuses users who may
 * not change them, so the methods check only the request itself. Tasks are counted and moved by
 * group, since a mission covers a whole group, while samples are narrowed to the one question.
 * Results land in the missions, their scripts and the paper's plan.
 */
import { randomInt } from 'node:crypto'
import type { QorId } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import { Refusal } from '../server/refusal'
import type { ExamPaper } from './exam_paper'
import type { QuestionGroup } from './exam_plan'
import { MarkingDesk } from './marking_desk'
import { MarkingRefusal } from './marking_refusal'
import type { MarkingMode } from './mission'
import type { Mission, MissionDetail } from './script'
import { MarkingMonitor } from './monitor/marking_monitor'
import { isAutomatic, ownerOf } from './monitor/tally'

export interface Share {
  teacher: Account
  count: number
}

export interface Sample {
  mode: MarkingMode
  size: number
  /** Absent: anybody's. */
  marker: Account | undefined
  /**
   * Both bounds are inclusive and apply to the total of the one question's answer.
   */
  low: number
  high: number
}

/** What a leader does with the markers' work on one question: move it, sample it, send it back. */
export class MarkingSupervision {
  readonly paper: ExamPaper
  readonly group: QuestionGroup
  private readonly questionId: QorId

  constructor(paper: ExamPaper, user: Account, questionId: QorId) {
    this.paper = paper
    this.group = paper.groupOf([questionId])
    this.questionId = questionId
    // The monitor itself throws for users who may not watch at all; this check also stops a mere
    // reviewer and the leaders of other groups.
    if (!new MarkingMonitor(paper, user).mayChange(this.group)) {
      throw new Refusal('NO_PERMISSION', '只有组长可以指派和抽样')
    }
  }

  /** Everybody who has work at the question. */
  get markers(): Account[] {
    const missions = this.paper.allScripts({ group: this.group }).flatMap((one) => one.missions)
    return [...new Set(missions.flatMap((mission) => ownerOf(mission) ?? []))]
  }

  /** All shares are moved, or none. What the teacher would have come to last goes first. */
  reassign(origin: Account, shares: readonly Share[], classId: QorId | undefined): void {
    const { paper, group } = this
    // `waiting` puts answers that were sent back first, so the reversal leaves them to the end.
    // Tasks that another teacher holds on a running lease are not in it and can't be moved.
    const waiting = new MarkingDesk(paper, origin, 'exam').waiting({ group, classId }).toReversed()
    if (shares.length === 0 || shares.some(({ count }) => count < 1)) refuse('指派任务量不能为0')
    if (shares.some(({ teacher }) => teacher === origin)) refuse('不能指派给原阅卷老师')
    const wanted = shares.reduce((sum, { count }) => sum + count, 0)
    if (wanted > waiting.length) refuse(`超出当前可指派任务量，最多可指派${waiting.length}份`)
    const open = waiting.filter(isBeingMarked)
    if (wanted > open.length) throw new MarkingRefusal('MARKING_STATUS_INVALID')
    // Moves are only collected at first, so a later share that can't be met refuses before
    // anything has changed. With 5 open tasks and shares of 3 and 2, the second choice skips the 3
    // already planned.
    const moves = new Map<Mission, Account>()
    for (const { teacher, count } of shares) {
      // nobody marks an answer twice
      const free = open.filter(
        (one) => !moves.has(one) && !one.script.missions.map(ownerOf).includes(teacher),
      )
      if (free.length < count) refuse(`${teacher.name}最大可分配数量为：${free.length}`)
      for (const mission of free.slice(0, count)) moves.set(mission, teacher)
    }
    for (const [mission, teacher] of moves) {
      mission.moveTo(teacher)
      if (!paper.plan.markers.includes(teacher))
        paper.plan.markers = [...paper.plan.markers, teacher]
    }
  }

  /** Answers that teachers have scored, at random and none twice. */
  draw({ mode, size, marker, low, high }: Sample): MissionDetail[] {
    const pool = this.paper
      .missions(mode, { group: this.group })
      .filter((mission) => isSampled(mission) && (!marker || mission.marker === marker))
      .flatMap(({ details }) => details)
      .filter(({ answer }) => answer.question.id === this.questionId)
      .filter(({ marking }) => Number(marking?.total) >= low && Number(marking?.total) <= high)
    const length = Math.min(size, pool.length)
    // `splice` takes the drawn answer out of the local pool, so it can't come again: size 50 with
    // a pool of 3 gives 3 answers, picked from 3, then 2, then 1.
    return Array.from({ length }).flatMap(() => pool.splice(randomInt(pool.length), 1))
  }

  sendBack(mission: Mission, reason: string): void {
    if (!isBeingMarked(mission)) throw new MarkingRefusal('MARKING_STATUS_INVALID')
    if (!isSampled(mission)) refuse('该任务未批阅或已被打回')
    if (mission.mode === 'exam' && mission.script.isDecided) refuse('该任务已有裁定结果，不能打回')
    if (reason.trim() === '') refuse('请输入打回原因')
    mission.script.sendBack(mission, reason)
  }
}

/**
 * Sending back clears the markings, so such a mission drops out until it is marked anew.
 */
function isSampled(mission: Mission): boolean {
  return mission.isMarked && !mission.isReported && !isAutomatic(mission)
}

function isBeingMarked({ script }: Mission): boolean {
  return script.examClass.status === 'MARKINGPROCESS'
}

function refuse(message: string): never {
  throw new Refusal('FAILURE', message)
}
