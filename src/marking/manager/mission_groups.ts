import type { MissionInfo } from '../models/mission_info'
import { isSameScore } from '../controls/scores/score_text'

export type MissionGroup = readonly MissionInfo[]

/** The score filter that lets every mission pass. */
export const allScores = '全部分数'

export function siftMissions(missions: MissionGroup, score: string): MissionGroup {
  if (score === allScores) return missions
  return missions.filter((mission) => isSameScore(mission.score, score))
}

/**
 * Cuts missions into the groups that are on the screen together. One begins at the first unmarked
 * mission, and those before it are full as well: only the first and the last may be short.
 */
export function groupMissions(missions: MissionGroup, size: number): MissionGroup[] {
  const start = firstUnmarked(missions)
  const groups: MissionGroup[] = []
  for (let end = start; end > 0; end -= size) {
    groups.unshift(missions.slice(Math.max(0, end - size), end))
  }
  for (let next = start; next < missions.length; next += size) {
    groups.push(missions.slice(next, next + size))
  }
  return groups
}

/** The marked missions at the beginning, and the group that is marked next. */
export function reachedMissions(missions: MissionGroup, size: number): MissionGroup {
  return missions.slice(0, firstUnmarked(missions) + size)
}

function firstUnmarked(missions: MissionGroup): number {
  const index = missions.findIndex(({ hasMarked }) => !hasMarked)
  return index < 0 ? missions.length : index
}
