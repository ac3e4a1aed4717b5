import { makeAutoObservable } from 'mobx'
import type { QorId } from '../../../json/qor_json'
import { nextOpen } from '../../../marking/flow/next_open'
import {
  type HomeworkTchMissionInfoModel,
  missionOf,
} from '../models/homework_tch_mission_info_model'
import type { HomeworkMissions } from './homework_marking_requests'

/** The missions of the current question, or of the current student, and which of them is up. */
export class HomeworkMissionList {
  missionList: HomeworkTchMissionInfoModel[] = []
  /** -1: none. */
  currentMissionIndex = -1
  /** As the server told it when the missions were loaded. */
  totalMissionCount = 0

  constructor() {
    makeAutoObservable(this)
  }

  /** The marked ones come first, and none is current. */
  replace({ missions, total }: HomeworkMissions): void {
    this.missionList = missions.toSorted((a, b) => Number(b.hasMarked) - Number(a.hasMarked))
    this.totalMissionCount = total
    this.currentMissionIndex = -1
  }

  get current(): HomeworkTchMissionInfoModel | undefined {
    return this.missionList[this.currentMissionIndex]
  }

  get next(): HomeworkTchMissionInfoModel | undefined {
    return this.missionList[this.currentMissionIndex + 1]
  }

  /**
   * What comes when the current one has been submitted: the next that is not marked, from the start
   * again if need be. After a correction the teacher goes on through the marked ones.
   */
  get following(): HomeworkTchMissionInfoModel | undefined {
    const { current, next } = this
    return current?.hasMarked && next ? next : this.nextUnmarked
  }

  /** Another one that waits. */
  get nextUnmarked(): HomeworkTchMissionInfoModel | undefined {
    const { missionList, currentMissionIndex } = this
    return missionList[nextOpen(missionList, currentMissionIndex, ({ hasMarked }) => !hasMarked)]
  }

  get markedCount(): number {
    return this.missionList.filter(({ hasMarked }) => hasMarked).length
  }

  get hasUnmarked(): boolean {
    return this.markedCount < this.missionList.length
  }

  /** More missions are yet to be handed out. */
  get hasMoreDue(): boolean {
    return this.missionList.length < this.totalMissionCount
  }

  /** The teacher looks at a marked answer while another one waits. */
  get canContinueMarking(): boolean {
    return this.hasUnmarked && this.current?.hasMarked === true
  }

  indexOf(id: QorId): number {
    return this.missionList.findIndex(({ missionDetailIds }) => missionDetailIds[0] === id)
  }

  notifyCurrentMission(index: number): void {
    this.currentMissionIndex = index
  }

  /** The first that is not marked, or else the first of all. */
  locationFirstMission(): void {
    this.currentMissionIndex = Math.max(
      0,
      this.missionList.findIndex(({ hasMarked }) => !hasMarked),
    )
  }

  /** The server has handed this one out, perhaps not for the first time. */
  take(id: QorId): void {
    if (this.indexOf(id) < 0) this.missionList.push(missionOf(id, false))
    this.currentMissionIndex = this.indexOf(id)
  }

  /** The server has this result for the current mission. Empty: none, or none any more. */
  updateMissionInfo(score: string): void {
    if (this.current) Object.assign(this.current, { hasMarked: score !== '', score })
  }
}
