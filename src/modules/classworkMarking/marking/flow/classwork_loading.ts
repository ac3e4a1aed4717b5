import { readScore } from '../../../../marking/controls/scores/score_text'
import type { SubmitFates } from '../../../../marking/flow/submit_fates'
import { done, type QorAnswer } from '../../../../net/ask'
import type { ClassworkMarkingDetailRepository } from '../../classwork_marking_detail_repository'
import type { ClassworkActivity } from './classwork_activity'
import type { ClassworkLocalState } from './classwork_local_state'
import type { ClassworkOutcome } from './classwork_outcome'
import type { ClassworkPageInk } from './classwork_page_ink'
import type { ClassworkPlace } from './classwork_place'

interface Needs {
  repository: ClassworkMarkingDetailRepository
  place: ClassworkPlace
  activity: ClassworkActivity
  local: ClassworkLocalState
  ink: Pick<ClassworkPageInk, 'prepare'>
  fates: SubmitFates
}

type Fetch = (place: ClassworkPlace, signal: AbortSignal) => Promise<QorAnswer<unknown>>

/** Fetches what belongs to the place at which the teacher is, or to the one that comes next. */
export class ClassworkLoading {
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  /**
   * The current group's students, or the current student's questions, from the first that waits.
   * `coming`: the place on the screen stays until all is there.
   */
  load(coming?: ClassworkPlace): Promise<ClassworkOutcome> {
    return this.run(
      (place, signal) =>
        place.byQuestion ? this.fetchTasks(place, signal) : this.fetchQuestions(place, signal),
      coming,
    )
  }

  /**
   * The student's answers to the current group. By student each group is asked for anew, so that
   * results saved meanwhile are shown. `coming`: as above.
   */
  loadAnswer(coming?: ClassworkPlace): Promise<ClassworkOutcome> {
    return this.run(
      (place, signal) =>
        place.byQuestion
          ? this.fetchAnswers(place, signal)
          : this.fetchQuestions(place, signal, place.currentGroupTotalSeqs[0]),
      coming,
    )
  }

  private async run(fetch: Fetch, coming?: ClassworkPlace): Promise<ClassworkOutcome> {
    const { place, activity, local, ink, fates } = this.needs
    const isLoaded = await activity.load(
      async (signal) => {
        const reply = await fetch(coming ?? place, signal)
        if (coming && reply.status === 'done') await ink.prepare(coming)
        if (reply.status === 'done') await local.restoreLocalState(signal, coming)
        // also when it has failed: the teacher sees whose answer that is
        if (coming && !signal.aborted) place.become(coming)
        if (reply.status !== 'done') return reply
        // a full score that is no number would be saved as a score
        for (const { fullScore } of place.currentMarkingItems) readScore(fullScore)
        return reply
      },
      coming ? 'advancing' : 'loading',
    )
    if (isLoaded) fates.loaded(place.missionIds)
    return isLoaded ? 'answersCame' : undefined
  }

  private async fetchTasks(
    place: ClassworkPlace,
    signal: AbortSignal,
  ): Promise<QorAnswer<unknown>> {
    const { stuId } = place.student
    place.passedOver.clear()
    place.takeTasks([])
    const seqs = place.currentGroupTotalSeqs
    const reply = await this.needs.repository.loadQuestionTasks(seqs, signal)
    if (reply.status !== 'done') return reply
    place.takeTasks(reply.value, stuId)
    return this.fetchAnswers(place, signal)
  }

  private async fetchAnswers(
    place: ClassworkPlace,
    signal: AbortSignal,
  ): Promise<QorAnswer<unknown>> {
    const { repository } = this.needs
    const reply = place.task ? await repository.loadAnswers(place.task, signal) : done([])
    if (reply.status === 'done') place.takeAnswers(reply.value)
    return reply
  }

  private async fetchQuestions(
    place: ClassworkPlace,
    signal: AbortSignal,
    seq?: number,
  ): Promise<QorAnswer<unknown>> {
    const { repository } = this.needs
    const reply = await repository.loadStudentQuestions(place.student.stuId, signal)
    if (reply.status === 'done') place.takeQuestions(reply.value, seq)
    return reply
  }
}
