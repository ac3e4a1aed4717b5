/*
 * Uploads the ink first and then saves the records that carry its URLs, both under one abort
 * signal that the activity supplies. Only a reply of 'done' updates the place and the ink. The
 * outcome tells the caller what follows: 'saved' or 'corrected', the failure itself, or undefined
 * when there is nothing to act on.
 */
import { makeAutoObservable, runInAction } from 'mobx'
import type { MarkingGate } from '../../../../marking/controls/marking_gate'
import type { SubmitFates } from '../../../../marking/flow/submit_fates'
import type { QorAnswer, QorFailure } from '../../../../net/ask'
import type { ClassworkMarkingDetailRepository } from '../../classwork_marking_detail_repository'
import type { ClassworkActivity } from './classwork_activity'
import { markingsOf } from './classwork_markings'
import type { ClassworkOutcome } from './classwork_outcome'
import type { ClassworkPageInk } from './classwork_page_ink'
import type { ClassworkPlace } from './classwork_place'
import type { ClassworkScoring } from './classwork_scoring'

interface Needs {
  repository: ClassworkMarkingDetailRepository
  place: ClassworkPlace
  activity: ClassworkActivity
  scoring: ClassworkScoring
  ink: ClassworkPageInk
  gate: MarkingGate
  fates: SubmitFates
}

/** Sends the scores and the ink of the group on the screen. When that fails, both stay. */
export class ClassworkSubmit {
  /** What the student got last, for the teacher to see that it was meant. */
  submittedScore = ''
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
    makeAutoObservable<ClassworkSubmit, 'needs'>(this, { needs: false })
  }

  get canSubmit(): boolean {
    return this.needs.gate.isAnswerShown && this.needs.scoring.isComplete
  }

  /** The teacher has seen it, and goes on. */
  hideScore(): void {
    this.submittedScore = ''
  }

  async submit(): Promise<ClassworkOutcome | QorFailure> {
    const { place, activity, scoring, ink, fates } = this.needs
    if (!this.canSubmit) return undefined
    // Read before the request, because save updates the place, and isMarked might then no longer
    // tell a first marking from a correction.
    const event = place.isMarked ? 'corrected' : 'saved'
    // Set before the wait so that it can be shown during it: a total of "8" gives "8分", and no
    // total gives an empty text.
    this.submittedScore = scoring.total ? `${scoring.total}分` : ''
    const reply = await activity.submit((signal) => this.save(signal))
    if (reply.status === 'failed') {
      fates.failed(place.missionIds, reply)
      // The ink hears only of failures that carry a response; the upload failure made in save has
      // none.
      if (reply.response) ink.refused(reply)
      return reply
    }
    // A dropped request is neither a success nor a failure, so the fates are told nothing.
    if (reply.status !== 'done') return undefined
    fates.saved(place.missionIds)
    return event
  }

  private async save(signal: AbortSignal): Promise<QorAnswer> {
    const { repository, place, scoring, ink } = this.needs
    const inkUrls = await ink.uploadCurrentTraces(signal)
    if (!inkUrls) return { status: 'failed', code: 'TRACE_UPLOAD_FAILED', message: '' }
    // An abort during the upload stops here, before any record is sent.
    if (signal.aborted) return { status: 'dropped' }
    const markings = markingsOf(place.currentMarkingItems, scoring.currentDraftScores, inkUrls)
    const records = markings.map(({ record }) => record)
    const reply = await repository.saveMarkings(records, signal)
    if (reply.status !== 'done') return reply
    // The code after an await is outside the action that began it, so these changes need their
    // own, which also lets observers see both at once.
    runInAction(() => {
      place.takeSubmitted(markings)
      ink.submitted()
    })
    return reply
  }
}
