/*
 * Decides whether the inbox may be shown, which tab is selected and what count each tab carries.
 * Opening asks for the permission first; if it is granted, the counts are fetched before the
 * status turns to open, otherwise the page is refused. The counts are fetched again on a change of
 * tab and on a return to the page.
 */
import { makeAutoObservable } from 'mobx'
import { QorLoad } from '../../../../common/load/qor_load'
import { kind, qorModel } from '../../../../json/qor_model'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { onReturn } from '../../../../kit/navigation/on_return'
import { QorUserModuleAccess } from '../../../../model/qor_user_module_access'
import { ask, valueOf } from '../../../../net/ask'
import { QorSuggestApplyNet } from '../../../../net/qor_suggest_apply_net'
import { QorUsercenterNet } from '../../../../net/qor_usercenter_net'
import type { SuggestSource } from './suggest_apply_bean'

const Counts = qorModel({
  STUDENT: kind.int,
  TEACHER: kind.int,
  OPERATION_SPECIALIST: kind.int,
  PARENT: kind.int,
})

export class SuggestAcceptPageState implements ScreenState {
  status: 'loading' | 'refused' | 'open' = 'loading'
  source: SuggestSource = 'STUDENT'
  private readonly counts = new QorLoad((_: void, signal) =>
    ask(QorSuggestApplyNet.get_usercenter_suggest_apply_count(), Counts, signal),
  )

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    // Bound before anything can start the counts, so that the first fetch already runs under the
    // signal.
    this.counts.endWith(signal)
    onReturn(() => void this.refreshCounts(), signal)
    void this.checkPermission(signal)
  }

  get tabs(): { value: SuggestSource; label: string; count: number }[] {
    // Before the first answer the counts are read from an empty object, so the tabs can be built
    // at once. The second tab adds two of them: 3 for TEACHER and 2 for OPERATION_SPECIALIST show
    // as 5.
    const { STUDENT, TEACHER, OPERATION_SPECIALIST, PARENT } = this.counts.value ?? Counts({})
    return [
      { value: 'STUDENT', label: '学生', count: STUDENT },
      {
        value: 'TEACHER,OPERATION_SPECIALIST',
        label: '教师',
        count: TEACHER + OPERATION_SPECIALIST,
      },
      { value: 'PARENT', label: '家长', count: PARENT },
    ]
  }

  select(source: SuggestSource): void {
    // Choosing the current tab again costs no request.
    if (source === this.source) return
    this.source = source
    void this.refreshCounts()
  }

  private async checkPermission(signal: AbortSignal): Promise<void> {
    const sender = QorUsercenterNet.get_usercenter_common_loginuserinfo_modulepermission()
    const modules = valueOf(await ask(sender, QorUserModuleAccess, signal))
    if (modules?.SUGGESTION_ACCEPTANCE) await this.refreshCounts()
    // Reached even if the counts have failed, which only shows a toast. Without any modules to
    // read, the page is refused.
    this.show(modules?.SUGGESTION_ACCEPTANCE ? 'open' : 'refused')
  }

  private async refreshCounts(): Promise<void> {
    const { counts } = this
    // The first fetch has to start the load and later ones reload it; the idle status tells them
    // apart.
    const { status } = await (counts.status === 'idle' ? counts.start() : counts.reload())
    if (status === 'failed') ZVToast.show('获取投诉与建议失败', { position: 'bottom' })
  }

  /**
   * A method of its own because MobX makes it an action, whereas code after an await no longer
   * runs inside one.
   */
  private show(status: 'refused' | 'open'): void {
    this.status = status
  }
}
