/*
 * Takes the screen to other students and answers with an outcome that tells the caller what comes
 * next; undefined leaves the screen as it is. The ways to a neighbour, to the open or the marked
 * students and out of a score band run a step on the list or the records through `move`, which
 * refuses while a submit is running. Choosing a record and staying put go past `move` and work out
 * their outcome themselves.
 */
import { allScores, type MissionGroup } from '../manager/mission_groups'
import type { MissionManager } from '../manager/mission_manager'
import type { QuestionManager } from '../manager/question_manager'
import type { MissionInfo } from '../models/mission_info'
import type { MarkingOutcome } from './marking_outcome'
import type { MarkingPageAlerts } from './marking_page_alerts'
import type { SubmitFates } from './submit_fates'

interface Needs {
  questions: QuestionManager
  missions: MissionManager
  alerts: MarkingPageAlerts
  fates: SubmitFates
}

/** The ways to other students. */
export class MarkingPageMoves {
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  /** The server has the results of the current group. */
  submitNextAction(): MarkingOutcome {
    const { missions } = this.needs
    if (missions.list.hasNextGroup) return this.move(({ list }) => list.nextGroup())
    return missions.list.selectedScore === allScores ? 'missionsDone' : 'bandDone'
  }

  /** Past students who can't be marked now come the others, or the teacher hears why nobody does. */
  nextGroupStu(): MarkingOutcome | Promise<MarkingOutcome> {
    const { questions, missions, alerts, fates } = this.needs
    const { canPassGroup, currentGroupIndex, missionGroups } = missions.list
    // A group that may be passed leads to its direct neighbour, marked or not: from index 2 to 3.
    // Otherwise the search takes open groups only, and a negative index means that none was found.
    const next = canPassGroup
      ? currentGroupIndex + 1
      : fates.nextPast(missionGroups, currentGroupIndex, isOpenGroup)
    if (next < 0) return alerts.barredAlert(questions.paperType !== 'exam')
    return this.move(({ list }) => list.showGroup(next))
  }

  lastGroupStu(): MarkingOutcome {
    return this.move(({ list }) => list.lastGroup())
  }

  /** "继续批阅" */
  continueMarking(): MarkingOutcome {
    return this.move(({ records }) => records.continueMarking())
  }

  /** "修改已阅得分" */
  modifyMarkedAction(): MarkingOutcome {
    return this.move(({ list }) => list.jumpToFirstMarkedMission())
  }

  /** A record was chosen, under the filter `score`. */
  selectMission(mission: MissionInfo, score: string): MarkingOutcome {
    const { records, answers } = this.needs.missions
    records.missionListViewDidSelectedMission(mission, score)
    // The chosen student's group may already be on the screen; then only the selection changes and
    // nothing has to be loaded.
    return answers.isGroupShown() ? undefined : 'groupChosen'
  }

  async leaveBand(): Promise<MarkingOutcome> {
    const { list, records } = this.needs.missions
    const hasMore = records.missionListViewData().length > 0
    const wish = await this.needs.alerts.showSiftedMarkingAlert(list.selectedScore, hasMore)
    if (wish === 'all') return this.continueMarking()
    // An empty wish is itself the outcome, so the teacher stays in the band.
    return wish && this.move(() => list.locationFirstMission())
  }

  stayCurrentMission(): MarkingOutcome {
    const { questions, missions } = this.needs
    const canMark = questions.getCurrentQuestions()[0]?.canAppeal === true
    if (canMark && missions.list.missions.length > 0) return 'groupChosen'
    return questions.paperType === 'exam' ? 'allMarked' : 'nothingWaits'
  }

  /** Not while results are on their way: the teacher would never hear of their failure. */
  private move(step: (missions: MissionManager) => void): MarkingOutcome {
    const { missions } = this.needs
    if (missions.activity.status === 'submitting') return undefined
    step(missions)
    return 'groupChosen'
  }
}

/**
 * One unmarked mission is enough to open a group; an empty group counts as done.
 */
function isOpenGroup(group: MissionGroup): boolean {
  return group.some(({ hasMarked }) => !hasMarked)
}
