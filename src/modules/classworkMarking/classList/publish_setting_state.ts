/*
 * Loads the roles chosen for a classwork, lets them be switched one at a time and stores the list
 * as a whole. The loaded value itself is the working copy: toggle replaces it and save sends it,
 * so both do nothing until the load has brought a list. open starts that load and keeps the signal
 * for the later save.
 */
import { QorLoad } from '../../../common/load/qor_load'
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { Once } from '../../../kit/life/once'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { ask } from '../../../net/ask'
import { QorClassworkcenterNet } from '../../../net/qor_classworkcenter_net'
import { write } from '../../../net/write'

/** Which roles may see the analysis of a classwork. */
export class PublishSettingState implements ScreenState {
  /** Also those that the sheet doesn't offer. Nothing can be chosen before they are known. */
  readonly roles = new QorLoad(requestRoles)
  private readonly classworkId: QorId
  private readonly saving = new Once()
  private signal: AbortSignal | undefined

  constructor(classworkId: QorId) {
    this.classworkId = classworkId
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    void this.roles.endWith(signal).start(this.classworkId)
  }

  toggle(role: string): void {
    const chosen = this.roles.value
    if (!chosen) return
    // Sets a new list instead of changing the old one in place. With A chosen, toggling B gives A,
    // B, and toggling A gives an empty list.
    this.roles.set(chosen.includes(role) ? chosen.filter((one) => one !== role) : [...chosen, role])
  }

  /** Whether the choice was stored. */
  async save(): Promise<boolean> {
    const chosen = this.roles.value
    if (!chosen) return false
    const sender =
      QorClassworkcenterNet.post_classworkcenter_teacher_classwork_setting_publish_roles(
        this.classworkId,
        chosen,
      )
    const answer = await this.saving.run(() =>
      ZVLoading.during(write(sender, kind.nothing, { isRepeatable: true }), {
        signal: this.signal,
      }),
    )
    // No answer at all counts as not stored, just like a failed one.
    return answer?.status === 'done'
  }
}

function requestRoles(id: QorId, signal: AbortSignal) {
  const sender =
    QorClassworkcenterNet.get_classworkcenter_teacher_classwork_setting_publish_roles(id)
  return ask(sender, kind.whole(kind.text), signal)
}
