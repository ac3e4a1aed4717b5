import type { MissionInfo } from '../manager/mission_info'
import type { PaperType } from '../manager/paper_type'
import type { QuestionInfo } from '../manager/question_info'

type Counts = Pick<QuestionInfo, 'missionCount' | 'unMarkedCount' | 'markedCount' | 'dealtCount'>

/** Which tasks are on the screen, and of how many: "（5/30）" or "（3-6/30）". */
export function markingCountText(
  missions: readonly Pick<MissionInfo, 'index'>[] | undefined,
  total: number | '-',
): string {
  const [first, last] = [missions?.[0], missions?.at(-1)]
  if (!first || !last) return '（0/0）'
  const range = first === last ? first.index + 1 : `${first.index + 1}-${last.index + 1}`
  return `（${range}/${total}）`
}

/** All tasks of a question in the mode in which it is marked. */
export function markingTaskCount(question: Counts, paperType: PaperType): number {
  const { missionCount, unMarkedCount, markedCount, dealtCount } = question
  return {
    exam: missionCount,
    arbitration: unMarkedCount + markedCount,
    exception: unMarkedCount + dealtCount,
  }[paperType]
}
