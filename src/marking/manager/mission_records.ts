import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { MissionRefresh } from '../marking_events'
import { allScores, type MissionGroup, reachedMissions, siftMissions } from './mission_groups'
import type { MissionInfo } from './mission_info'
import type { MissionManager } from './mission_manager'

/** What the teacher has marked, to look at again, all of it or what got a certain score. */
export class MissionRecords {
  private readonly missions: MissionManager

  constructor(missions: MissionManager) {
    this.missions = missions
  }

  /** The list of the record panel, the first mission first. */
  get missionListViewData(): MissionGroup {
    return this.list(this.missions.selectedScore)
  }

  /** The filters on offer: the scores that were given, the smallest first. */
  siftedScore(): string[] {
    const given = this.missions.missions.filter(({ hasMarked, score }) => hasMarked && score !== '')
    const scores = [...new Set(given.map(({ score }) => Number(score)))]
    return [allScores, ...scores.toSorted((one, other) => one - other).map(String)]
  }

  getSiftedMissionsAryCount(): number {
    return this.missionListViewData.length
  }

  /** The panel looks at a score. The screen follows only when a mission is chosen. */
  missionListViewDidSelectedScore(score: string): void {
    ZVEventBus.fire(new MissionRefresh(this.list(score).toReversed(), score))
  }

  /** Whether the mission's answers are yet to be loaded. */
  missionListViewDidSelectedMission(mission: MissionInfo, score: string): boolean {
    const { missions } = this
    if (!mission.isUnmarkedAssist) missions.assist.removeUnMarkedAssistMissions()
    missions.siftByScore(score)
    const index = missions.missionGroups.findIndex((group) => group.includes(mission))
    const group = missions.missionGroups[index]
    if (group) missions.showGroup(index, group.indexOf(mission))
    return !missions.isGroupShown()
  }

  /** The teacher looks at a record while there is still something to mark. */
  canContinueMarking(): boolean {
    return (
      !this.missions.missionsAllMarked() &&
      this.missions.getCurrentMissionInfo()?.hasMarked === true
    )
  }

  /** Back to the first unmarked mission, without a filter. */
  continueMarking(): void {
    this.missions.siftByScore(allScores)
  }

  private list(score: string): MissionGroup {
    const { missions, manager } = this.missions
    return score === allScores
      ? reachedMissions(missions, manager.currentGroupSize())
      : siftMissions(missions, score)
  }
}
