import { readScore } from '../../../../marking/controls/scores/score_text'
import type { SubmitFates } from '../../../../marking/flow/submit_fates'
import { done, type QorAnswer } from '../../../../net/ask'
import type { ClassworkMarkingDetailRepository } from '../../classwork_marking_detail_repository'
import type { ClassworkActivity } from './classwork_activity'
import type { ClassworkLocalState } from './classwork_local_state'
import type { ClassworkOutcome } from './classwork_outcome'
import type { ClassworkPlace } from './classwork_place'

interface Needs {
  repository: ClassworkMarkingDetailRepository
  place: ClassworkPlace
  activity: ClassworkActivity
  local: ClassworkLocalState
  fates: SubmitFates
}

type Fetch = (signal: AbortSignal) => Promise<QorAnswer<unknown>>

/** Fetches what belongs to the place at which the teacher is. */
export class ClassworkLoading {
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  /** The current group's students, or the current student's questions, from the first that waits. */
  load(): Promise<ClassworkOutcome> {
    return this.run((signal) =>
      this.needs.place.byQuestion ? this.fetchTasks(signal) : this.fetchQuestions(signal),
    )
  }

  loadAnswer(): Promise<ClassworkOutcome> {
    return this.run((signal) => this.fetchAnswers(signal))
  }

  /** Each group of a student is asked for anew, so that results saved meanwhile are shown. */
  reloadStudentQuestion(): Promise<ClassworkOutcome> {
    const [totalSeq] = this.needs.place.currentGroupTotalSeqs
    return this.run((signal) => this.fetchQuestions(signal, totalSeq))
  }

  private async run(fetch: Fetch): Promise<ClassworkOutcome> {
    const { place, activity, local, fates } = this.needs
    const isLoaded = await activity.load(async (signal) => {
      const reply = await fetch(signal)
      if (reply.status !== 'done') return reply
      // a full score that is no number would be saved as a score
      for (const { fullScore } of place.currentMarkingItems) readScore(fullScore)
      return done(await local.restoreLocalState(signal))
    })
    if (isLoaded) fates.loaded(place.missionIds)
    return isLoaded ? 'answersCame' : undefined
  }

  private async fetchTasks(signal: AbortSignal): Promise<QorAnswer<unknown>> {
    const { repository, place } = this.needs
    const { stuId } = place.student
    place.passedOver.clear()
    place.takeTasks([])
    const reply = await repository.loadQuestionTasks(place.currentGroupTotalSeqs, signal)
    if (reply.status !== 'done') return reply
    place.takeTasks(reply.value, stuId)
    return this.fetchAnswers(signal)
  }

  private async fetchAnswers(signal: AbortSignal): Promise<QorAnswer<unknown>> {
    const { repository, place } = this.needs
    const reply = place.task ? await repository.loadAnswers(place.task, signal) : done([])
    if (reply.status === 'done') place.takeAnswers(reply.value)
    return reply
  }

  private async fetchQuestions(signal: AbortSignal, seq?: number): Promise<QorAnswer<unknown>> {
    const { repository, place } = this.needs
    const reply = await repository.loadStudentQuestions(place.student.stuId, signal)
    if (reply.status === 'done') place.takeQuestions(reply.value, seq)
    return reply
  }
}
