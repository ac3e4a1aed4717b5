import type { QorId } from '../../json/qor_json'
import type { MarkingRequests, StuAnswers } from './marking_requests'
import type { MissionGroup } from './mission_groups'
import { MissionInfo } from './mission_info'
import type { MissionManager } from './mission_manager'
import { NextAnswers } from './next_answers'
import type { Outcome } from './outcome'

const lockedByOthers = { status: 'failed', code: 'MISSION_LOCKED_BY_OTHERS', message: '' } as const

/** Gets the missions and the answers to them from the server. */
export class MissionLoading {
  private readonly missions: MissionManager
  private readonly requests: MarkingRequests
  private readonly next: NextAnswers

  constructor(missions: MissionManager, requests: MarkingRequests) {
    this.missions = missions
    this.requests = requests
    this.next = new NextAnswers(requests)
  }

  /** Starts over with the missions of the current question group. */
  async initManagerWith(): Promise<Outcome> {
    const { missions } = this
    missions.resetMissionContext()
    this.next.forget()
    const outcome = await missions.activity.load(this.requests.missions())
    if (outcome.status !== 'done') return outcome
    missions.setMissions(outcome.value)
    // what arbitrators and reviewers mark next is yet to be handed out
    const waits = this.isShared && this.question?.unMarkedCount !== 0
    if (!waits) missions.locationFirstMission()
    return { status: 'done', value: undefined }
  }

  /** Whether there is more to mark. It is then the current group, to be loaded like any other. */
  async checkNewMission(): Promise<Outcome<boolean>> {
    if (this.isShared) return this.askForNextAnswers()
    const { missions } = this
    const outcome = await missions.activity.load(this.requests.missions())
    if (outcome.status !== 'done') return outcome
    const hasNew = outcome.value.some(({ hasMarked }) => !hasMarked)
    if (hasNew) {
      missions.setMissions(outcome.value)
      missions.locationFirstMission()
    }
    return { status: 'done', value: hasNew }
  }

  /** Puts the answers of the current group on the screen. */
  async loadCurrentGroupStuQuestionDetail(): Promise<Outcome> {
    const { missions } = this
    if (missions.currentGroupIndex < 0) {
      const outcome = await this.checkNewMission()
      if (outcome.status !== 'done') return outcome
    }
    const ids = this.detailIds(missions.getCurrentGroup())
    if (ids.length === 0) return lockedByOthers
    const outcome = await missions.activity.load(this.next.load(ids))
    if (outcome.status !== 'done') return outcome
    if (outcome.value.length === 0) return lockedByOthers
    missions.showAnswers(outcome.value)
    this.next.fetch(this.detailIds(missions.missionGroups[missions.currentGroupIndex + 1] ?? []))
    return { status: 'done', value: undefined }
  }

  /** The pictures of the answers that come next, for the screen to fetch and decode. */
  get nextImageUrls(): readonly string[] {
    const { manager } = this.missions
    const answers = manager.isBatchMode() ? this.next.answers : this.next.answers.slice(0, 1)
    return answers.flatMap((answer) => answer.boardImageUrls(manager.paperType))
  }

  /** Makes missions of answers that the server has handed out, and goes to the first of them. */
  addMissions(students: readonly StuAnswers[], assisted: boolean): void {
    const { missions } = this.missions
    const ids = students.map((answers) => answers.map((answer) => answer.markingMissionDetailId))
    const added = ids.map((missionDetailIds) => new MissionInfo({ missionDetailIds, assisted }))
    // an answer that was held or marked before can come again
    const known = missions.filter((mission) => {
      return !mission.missionDetailIds.some((id) => ids.flat().includes(id))
    })
    this.missions.setMissions([...known, ...added])
    this.missions.locationFirstMission()
    this.next.put(students.flat())
  }

  /** Arbitrators and reviewers share their work: the server hands it out answer by answer. */
  private async askForNextAnswers(): Promise<Outcome<boolean>> {
    const { missions } = this
    const outcome = await missions.activity.load(this.requests.nextAnswers())
    if (outcome.status !== 'done') return outcome
    const hasNew = outcome.value.length > 0
    this.addMissions(hasNew ? [outcome.value] : [], false)
    const isLocked = !hasNew && missions.missions.length < (this.question?.missionTotal ?? 0)
    return isLocked ? lockedByOthers : { status: 'done', value: hasNew }
  }

  /** One student is shown with all answers, of several each with the first. */
  private detailIds(group: MissionGroup): QorId[] {
    const ids = group.map(({ missionDetailIds }) => missionDetailIds)
    return this.missions.manager.isBatchMode()
      ? ids.flatMap((one) => one.slice(0, 1))
      : [...(ids[0] ?? [])]
  }

  private get isShared(): boolean {
    return this.missions.manager.paperType !== 'exam'
  }

  private get question() {
    return this.missions.manager.getCurrentQuestions()[0]
  }
}
