import { ZVEventBus } from '../../../../kit/events/zv_event_bus'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { QorSuggestApplyNet } from '../../../../net/qor_suggest_apply_net'
import { SuggestionDraft } from '../suggestion_draft'
import { SuggestApplySolveEvent } from '../suggestion_events'
import { SubmitterClass } from './submitter_class'
import type { Handling } from './suggest_apply_bean'

export class HandleSuggestionPageState implements ScreenState {
  readonly draft = new SuggestionDraft()
  readonly submitterClass: SubmitterClass
  private readonly handling: Handling

  constructor(handling: Handling) {
    this.handling = handling
    this.submitterClass = new SubmitterClass(handling)
  }

  open(signal: AbortSignal): void {
    this.draft.open(signal)
    this.submitterClass.open(signal)
  }

  /** Whether the decision is saved. */
  async commitData(): Promise<boolean> {
    if (!this.draft.check()) return false
    const { handle, model } = this.handling
    const status = handle ? 'SOLVED' : 'UN_SOLVE'
    const isSaved = await this.draft.save((remarks, fileUrls) =>
      QorSuggestApplyNet.post_usercenter_suggest_apply_solve(status, remarks, model.id, fileUrls),
    )
    if (isSaved) ZVEventBus.fire(new SuggestApplySolveEvent())
    return isSaved
  }
}
