import type { QorId } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import { Refusal } from '../server/refusal'
import type { ExamPaper, Part } from './exam_paper'
import type { ExamQuestion } from './exam_plan'
import { checkedMarking, type MarkingEntry } from './marking_entry'
import { MarkingRefusal } from './marking_refusal'
import type { MarkingMode } from './mission'
import type { Mission, MissionDetail } from './script'

/** An answer that the marker can't mark, and why. */
export interface Report {
  missionDetailId: QorId
  label: number
  comment: string
}

interface Besides {
  reports?: readonly Report[]
  writtenAt?: QorId | undefined
}

/** One person's work on an exam, in one of the three modes. */
export class MarkingDesk {
  readonly paper: ExamPaper
  readonly user: Account
  readonly mode: MarkingMode

  constructor(paper: ExamPaper, user: Account, mode: MarkingMode) {
    this.paper = paper
    this.user = user
    this.mode = mode
  }

  /** What the user has done, in the order in which it was done first. */
  finished(part: Part = {}): Mission[] {
    return this.paper
      .missions(this.mode, part)
      .filter((mission) => mission.isMarked && mission.marker === this.user)
      .toSorted((one, other) => one.markedAt - other.markedAt)
  }

  /** The user's own work that is left, or what leaders share among them; sent back answers first. */
  waiting(part: Part = {}): Mission[] {
    const all = this.paper
      .missions(this.mode, part)
      .filter((mission) => mission.isWaiting && this.isMeant(mission))
    return [...all.filter(({ sentBack }) => sentBack), ...all.filter(({ sentBack }) => !sentBack)]
  }

  /** What others have left, for a teacher who has finished. */
  assistable(part: Part = {}): Mission[] {
    if (!this.paper.plan.markers.includes(this.user)) return []
    return this.paper.missions('exam', part).filter(
      (mission) =>
        mission.isWaiting &&
        mission.script.examClass.status === 'MARKINGPROCESS' &&
        // nobody marks an answer twice
        mission.script.missions.every(({ assignee, marker }) => (marker ?? assignee) !== this.user),
    )
  }

  /** Gives the user the next missions that nobody works on: first those given before, if wanted. */
  handOut(from: Mission[], count: number, { onlyNew }: { onlyNew: boolean }): Mission[] {
    const free = from.filter((mission) => !mission.isTakenFrom(this.user))
    const [given, fresh] = [true, false].map((isGiven) =>
      free.filter((mission) => mission.isLentTo(this.user) === isGiven),
    )
    const next = [...(onlyNew ? [] : (given ?? [])), ...(fresh ?? [])].slice(0, count)
    for (const mission of next) mission.lendTo(this.user)
    return next
  }

  /** The user wants to see these answers, and marks them next if they aren't marked yet. */
  open(ids: readonly QorId[]): MissionDetail[] {
    const details = ids.map((id) => {
      const detail = this.detail(id)
      const { mission } = detail
      if (this.mode === 'arbitration' && mission.script.isWithdrawn(mission)) {
        throw new Refusal('FAILURE', '仲裁任务不存在')
      }
      if (mission.isTakenFrom(this.user)) {
        const isExam = this.mode === 'exam'
        throw new MarkingRefusal(isExam ? 'MARKING_MISSION_ASSISTED' : 'MISSION_LOCKED_BY_OTHERS')
      }
      this.refuseStranger(mission)
      return detail
    })
    for (const { mission } of details) mission.lendTo(this.user)
    return details
  }

  /**
   * All results are stored, or none. `writtenAt`: an answer of the same student whose pictures hold
   * what is scored here.
   */
  save(entries: readonly MarkingEntry[], { reports = [], writtenAt }: Besides = {}): void {
    const results = entries.map((entry) => {
      const detail = this.openForResult(entry.markingMissionDetailId)
      return { detail, marking: checkedMarking(entry, detail), tag: entry.stuQuestionTag }
    })
    const reported = new Map(
      reports.map((report) => [this.openForResult(report.missionDetailId).mission, report]),
    )
    const missions = new Set(results.map(({ detail }) => detail.mission))
    const place = writtenAt === undefined ? undefined : this.placeOf(writtenAt, missions)
    // nothing is refused from here on
    for (const { detail, tag } of results) if (tag) detail.answer.tag = tag.answerFlag
    const markings = new Map(results.map(({ detail, marking }) => [detail, marking]))
    for (const mission of missions) {
      mission.script.writtenAt = place ?? mission.script.writtenAt
      mission.script.save(mission, this.user, markings)
    }
    for (const [mission, { label, comment }] of reported) {
      mission.script.report(mission, this.user, label, comment)
    }
  }

  private placeOf(writtenAt: QorId, missions: ReadonlySet<Mission>): ExamQuestion {
    const detail = this.paper.detail(writtenAt)
    const owner = detail?.mission.script.student
    if (!detail || [...missions].some(({ script }) => script.student !== owner)) {
      throw new Refusal('PICTURE_NOT_FOUND', '置换的图片不属于该学生')
    }
    return detail.answer.question
  }

  private openForResult(id: QorId): MissionDetail {
    const detail = this.detail(id)
    const { mission } = detail
    const { script } = mission
    if (script.examClass.status !== 'MARKINGPROCESS') {
      throw new MarkingRefusal('MARKING_STATUS_INVALID')
    }
    const isWithdrawn = script.isWithdrawn(mission)
    if (isWithdrawn && this.mode === 'arbitration') {
      throw new MarkingRefusal('MARKING_ARBITRATION_REVOKE')
    }
    const isDecided = this.mode === 'exam' && script.isDecided
    if (isWithdrawn || isDecided || mission.isTakenFrom(this.user)) {
      throw new MarkingRefusal('MARKING_MISSION_MARKED')
    }
    this.refuseStranger(mission)
    return detail
  }

  private detail(id: QorId): MissionDetail {
    const detail = this.paper.detail(id)
    if (detail?.mission.mode !== this.mode) throw new MarkingRefusal('MARKING_MISSION_NOT_PRESENT')
    return detail
  }

  private refuseStranger(mission: Mission): void {
    if (!mission.isOpenTo(this.user)) throw new Refusal('NO_PERMISSION', '这不是您的批阅任务')
  }

  private isMeant(mission: Mission): boolean {
    if (this.mode === 'exam') return mission.isOf(this.user)
    const { group, missions } = mission.script
    return (
      this.paper.mayWork(this.user, this.mode, group) &&
      // an arbitrator is neither of the two markers
      !(this.mode === 'arbitration' && missions.some(({ marker }) => marker === this.user))
    )
  }
}
