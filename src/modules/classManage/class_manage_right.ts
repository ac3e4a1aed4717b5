/*
 * Reduces the server's answer about the user's modules to one boolean. Screens watch it as a
 * status, while code that has to wait for it awaits the check.
 */
import { QorLoad } from '../../common/load/qor_load'
import { kind } from '../../json/qor_model'
import { QorUser } from '../../model/qor_user'
import { QorUserModuleAccess } from '../../model/qor_user_module_access'
import { ask, valueOf } from '../../net/ask'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'

/**
 * Users who are not managers pass whatever the modules say, but only when an answer has arrived to
 * be read.
 */
const isPermitted = kind.into(
  QorUserModuleAccess,
  (modules) => !QorUser.instance.isManager() || modules.SCHOOL_MANAGE,
)

/** Whether the user may manage classes. Each screen asks anew; a failure counts as a no. */
export class ClassManageRight {
  private readonly load = new QorLoad((_: void, signal) => {
    const sender = QorUsercenterNet.get_usercenter_common_loginuserinfo_modulepermission()
    return ask(sender, isPermitted, signal)
  })

  /**
   * Idle counts as checking, so no refusal shows before the check has begun.
   */
  get status(): 'checking' | 'granted' | 'refused' {
    const { status, value } = this.load
    if (status === 'idle' || status === 'loading') return 'checking'
    return value ? 'granted' : 'refused'
  }

  async check(signal: AbortSignal): Promise<boolean> {
    return valueOf(await this.load.endWith(signal).start()) === true
  }
}
