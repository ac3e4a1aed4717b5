import { makeAutoObservable, observableRef } from 'mobx'
import type { QorId } from '../../json/qor_json'
import type { MissionInfo } from '../models/mission_info'
import { allScores, groupMissions, type MissionGroup, siftMissions } from './mission_groups'

interface Needs {
  /** How many students are on the screen together. */
  groupSize: () => number
  /** Told that a group was gone to. */
  moved: () => void
}

/** The students to mark, in groups, and which of them is up. */
export class MissionList {
  /** In the server's order, then those taken over from others. */
  missions: MissionGroup = []
  /** The missions that are on the screen together. With a score filter, only those it lets pass. */
  missionGroups: readonly MissionGroup[] = []
  selectedScore = allScores
  /** -1: none. */
  currentGroupIndex = -1
  currentStuIndex = -1
  /** The teacher has chosen the student, and not only the group. */
  private isStuChosen = false
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
    makeAutoObservable<MissionList, 'needs'>(
      this,
      { missions: observableRef, missionGroups: observableRef, needs: false },
      { autoBind: true },
    )
  }

  setMissions(missions: MissionGroup): void {
    for (const [index, mission] of missions.entries()) mission.setIndex(index)
    this.missions = missions
  }

  /** Appends what the server has handed out. What was held or marked before can come again. */
  addMissions(added: MissionGroup): void {
    const ids = added.flatMap(({ missionDetailIds }) => missionDetailIds)
    const known = this.missions.filter((one) => !one.hasSome(ids))
    this.setMissions([...known, ...added])
    this.locationFirstMission()
  }

  /** The teacher leaves them. The server hands them out again. */
  removeUnMarkedAssistMissions(): void {
    const own = this.missions.filter(({ isUnmarkedAssist }) => !isUnmarkedAssist)
    if (own.length === this.missions.length) return
    this.setMissions(own)
    this.locationFirstMission()
  }

  clear(): void {
    this.missions = []
    this.selectedScore = allScores
    this.locationFirstMission()
  }

  siftByScore(score: string): void {
    this.selectedScore = score
    this.locationFirstMission()
  }

  /**
   * Cuts the missions into groups and goes to the first one to mark, or else to the last. Needed when
   * the number of students on the screen has changed, or scores under a filter.
   */
  locationFirstMission(): void {
    // one that lets nobody pass any more would leave an empty screen
    if (siftMissions(this.missions, this.selectedScore).length === 0) this.selectedScore = allScores
    const missions = siftMissions(this.missions, this.selectedScore)
    this.missionGroups = groupMissions(missions, this.needs.groupSize())
    const unmarked = this.missionGroups.findIndex(([first]) => first && !first.hasMarked)
    this.showGroup(unmarked >= 0 ? unmarked : this.missionGroups.length - 1)
  }

  get hasNextGroup(): boolean {
    return this.currentGroupIndex < this.missionGroups.length - 1
  }

  /** The teacher has gone back, and can go on without submitting. */
  get canPassGroup(): boolean {
    return this.hasNextGroup && this.getCurrentGroup()[0]?.hasMarked === true
  }

  nextGroup(): void {
    if (this.hasNextGroup) this.showGroup(this.currentGroupIndex + 1)
  }

  lastGroup(): void {
    const index = this.currentGroupIndex - 1
    if (index < 0) return
    this.removeUnMarkedAssistMissions()
    this.showGroup(index)
  }

  jumpToFirstMarkedMission(): void {
    this.showGroup(0)
  }

  /** Goes to this student, if the filter lets the mission pass. */
  showMission(mission: MissionInfo): void {
    const index = this.missionGroups.findIndex((group) => group.includes(mission))
    const group = this.missionGroups[index]
    if (group) this.showGroup(index, group.indexOf(mission))
  }

  showGroup(index: number, stuIndex?: number): void {
    this.currentGroupIndex = index
    this.currentStuIndex = index < 0 ? -1 : (stuIndex ?? 0)
    this.isStuChosen = stuIndex !== undefined
    this.needs.moved()
  }

  /** Colleagues have the others of the group, who leave it. Who was up stays up. */
  keepInGroup(ids: readonly QorId[]): void {
    const all = this.getCurrentGroup()
    const group = all.filter((one) => one.hasSome(ids))
    if (group.length === all.length) return
    const up = all[this.currentStuIndex]
    this.setMissions(this.missions.filter((one) => group.includes(one) || !all.includes(one)))
    this.missionGroups = this.missionGroups.with(this.currentGroupIndex, group)
    this.currentStuIndex = Math.max(0, up ? group.indexOf(up) : 0)
  }

  /** The answers have come: a group that is still to mark goes on with the student who needs a score. */
  goOnWith(stuIndex: number): void {
    const isMarked = this.getCurrentGroup()[0]?.hasMarked
    if (stuIndex >= 0 && !isMarked && !this.isStuChosen) this.currentStuIndex = stuIndex
  }

  selectNextStu(takesScore: (index: number) => boolean): void {
    const next = this.nextStu(takesScore)
    if (next >= 0) this.currentStuIndex = next
  }

  selectStuQuestionAtIndex(index: number): void {
    this.currentStuIndex = index
  }

  currentMissionIsLast(takesScore: (index: number) => boolean): boolean {
    return this.nextStu(takesScore) < 0
  }

  private nextStu(takesScore: (index: number) => boolean): number {
    return this.getCurrentGroup().findIndex(
      (_, index) => index > this.currentStuIndex && takesScore(index),
    )
  }

  currentMissionIsUnMarkedAssistMission(): boolean {
    return this.getCurrentGroup()[0]?.isUnmarkedAssist ?? false
  }

  missionsAllMarked(): boolean {
    return this.missions.every(({ hasMarked }) => hasMarked)
  }

  getCurrentGroup(): MissionGroup {
    return this.missionGroups[this.currentGroupIndex] ?? []
  }

  getCurrentMissionInfo(): MissionInfo | undefined {
    return this.getCurrentGroup()[this.currentStuIndex]
  }
}
