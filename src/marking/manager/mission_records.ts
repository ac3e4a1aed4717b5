import { allScores, type MissionGroup, reachedMissions, siftMissions } from './mission_groups'
import type { MissionInfo } from '../models/mission_info'
import type { MissionList } from './mission_list'

/** What the teacher has marked, to look at again, all of it or what got a certain score. */
export class MissionRecords {
  private readonly list: MissionList
  private readonly groupSize: () => number

  constructor(list: MissionList, groupSize: () => number) {
    this.list = list
    this.groupSize = groupSize
  }

  /** The list of the record panel under a filter, the first mission first. */
  missionListViewData(score = this.list.selectedScore): MissionGroup {
    const { missions } = this.list
    return score === allScores
      ? reachedMissions(missions, this.groupSize())
      : siftMissions(missions, score)
  }

  /** The filters on offer: the scores that were given, the smallest first. */
  siftedScore(): string[] {
    const given = this.list.missions.filter(({ hasMarked, score }) => hasMarked && score !== '')
    const scores = [...new Set(given.map(({ score }) => Number(score)))]
    return [allScores, ...scores.toSorted((one, other) => one - other).map(String)]
  }

  missionListViewDidSelectedMission(mission: MissionInfo, score: string): void {
    const { list } = this
    if (!mission.isUnmarkedAssist) list.removeUnMarkedAssistMissions()
    list.siftByScore(score)
    list.showMission(mission)
  }

  /** The teacher looks at a record while there is still something to mark. */
  canContinueMarking(): boolean {
    return !this.list.missionsAllMarked() && this.list.getCurrentMissionInfo()?.hasMarked === true
  }

  /** Back to the first unmarked mission, without a filter. */
  continueMarking(): void {
    this.list.siftByScore(allScores)
  }
}
