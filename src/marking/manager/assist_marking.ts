import type { ExamMarkingReply } from '../../net/exam_marking_net'
import type { MarkingRequests, StuAnswers } from './marking_requests'
import type { MissionManager } from './mission_manager'
import type { Outcome } from './outcome'

type Students = readonly StuAnswers[]

/** A teacher who has finished helps with the remaining work of others. */
export class AssistMarking {
  private readonly missions: MissionManager
  private readonly requests: MarkingRequests
  /** The next student, asked for while this one is marked. */
  private ahead: Promise<ExamMarkingReply<Students>> | undefined = undefined

  constructor(missions: MissionManager, requests: MarkingRequests) {
    this.missions = missions
    this.requests = requests
  }

  /** Students to help with. An empty list: there are none. */
  loadAssistStuQuestionInfo(): Promise<Outcome<Students>> {
    return this.missions.activity.load(this.ask())
  }

  /** Makes them the current group, to be loaded like any other. */
  startAssistMarking(students: Students): void {
    this.missions.loading.addMissions(students, true)
    if (!this.missions.manager.isBatchMode()) this.ahead = this.requests.assistAnswers(true)
  }

  currentMissionIsUnMarkedAssistMission(): boolean {
    return this.missions.getCurrentGroup()[0]?.isUnmarkedAssist ?? false
  }

  /** The teacher leaves them. The server hands them out again. */
  removeUnMarkedAssistMissions(): void {
    const { missions } = this
    const own = missions.missions.filter(({ isUnmarkedAssist }) => !isUnmarkedAssist)
    if (own.length === missions.missions.length) return
    missions.setMissions(own)
    missions.locationFirstMission()
  }

  forget(): void {
    this.ahead = undefined
  }

  private async ask(): Promise<ExamMarkingReply<Students>> {
    const reply = await this.ahead
    const hasStudents = reply?.status === 'done' && reply.value.length > 0
    return hasStudents ? reply : this.requests.assistAnswers(false)
  }
}
