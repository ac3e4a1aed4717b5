import { QorRouter } from '../../kit/navigation/qor_router'
import { host } from '../../host/current_host'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorUser } from '../../model/qor_user'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import type { ZVNetSender } from '../../net/zv_net_sender'
import { requestBasicData } from '../../sql/load_basic_data'
import { answerInTime } from './answer_in_time'
import { LoginAccountManager } from './login_account_manager'
import { showLoginRefusal } from './login_refusal'
import { LoginRun } from './login_run'

/** Turns an account and its password into a session, and opens the tab view. */
export class LoginManager {
  static jumpToLogin(): void {
    void QorRouter.jumpAboveHome('/AccountLoginPage', {
      arguments: {
        loginBtnClick: (account, password) => void LoginManager.loginBtnClick(account, password),
        appType: 'teacher',
        isDebugEnv: import.meta.env.VITE_DEBUG_ENV === 'true',
      },
    })
  }

  static async loginBtnClick(account: string, password: string): Promise<void> {
    const run = LoginRun.begin()
    ZVLoading.show()
    const sender = await answerInTime(loginSender(account, password))
    const reply =
      sender && (await run.ask(sender, (data) => QorUser.instance.updateUserFromLogin(data)))
    if (!run.isCurrent) return
    if (reply?.success === true) {
      remember(account, password)
      await enterWithPassword(run, account)
    } else {
      ZVLoading.hide()
      if (!reply) ZVToast.show('登录失败，请重试')
      else showLoginRefusal(reply, (name) => void enterFromNewDevice(run, name, password))
    }
  }

  /** Everything that the screens need to know of a user who has just got a session. */
  static async loginRequestNext(run: LoginRun): Promise<boolean> {
    return (await LoginManager.loadUser(run)) && LoginManager.loadBasicData(run)
  }

  /** The school years and the user's own record. */
  static async loadUser(run: LoginRun): Promise<boolean> {
    const user = QorUser.instance
    const terms = QorUsercenterNet.get_usercenter_common_loginuserinfo_terminfo()
    if (!(await run.load(terms, (data) => user.updateUserFromTermininfo(data)))) return false
    const own = QorUsercenterNet.get_usercenter_common_loginuserinfo_myinfo()
    return run.load(own, (data) => user.updateUserFromMyinfo(data))
  }

  static async loadBasicData(run: LoginRun): Promise<boolean> {
    const loaded = await requestBasicData()
    return loaded && run.isCurrent
  }

  /** Without their answer the modules stay closed until the tabs ask again. */
  static async openTabPage(run: LoginRun): Promise<void> {
    const modules = QorUsercenterNet.get_usercenter_common_loginuserinfo_modulepermission()
    await run.load(modules, (data) => QorUser.instance.updatePermission(data))
    if (run.isCurrent) void QorRouter.jumpAboveHome('/TabPage')
  }
}

async function loginSender(account: string, password: string): Promise<ZVNetSender> {
  const deviceId = await answerInTime(host().commonChannel.invoke('deviceID'), 2000)
  return QorUsercenterNet.post_usercenter_nnauth_user_login(account, password, deviceId ?? '')
}

/** A device that can't keep secrets only means typing them again. */
function remember(account: string, password: string): void {
  const { authtoken } = QorUser.instance
  void answerInTime(LoginAccountManager.storageAccount(account, password, authtoken))
}

async function enterWithPassword(run: LoginRun, account: string): Promise<void> {
  const complete = await LoginManager.loginRequestNext(run)
  if (complete && QorUser.instance.showModifyPwd) {
    removeBindPhoneKey()
    changePassword(run, account)
  } else if (complete) {
    await LoginManager.openTabPage(run)
  }
  if (run.isCurrent) ZVLoading.hide()
}

/** Goes on after another device or a code has confirmed the login. */
async function enterFromNewDevice(run: LoginRun, account: string, password: string): Promise<void> {
  if (!run.isCurrent) return
  remember(account, password)
  ZVLoading.show()
  const complete = await LoginManager.loginRequestNext(run)
  if (!run.isCurrent) return
  ZVLoading.hide()
  if (!complete) return
  if (QorUser.instance.showModifyPwd) changePassword(run, account)
  else void QorRouter.jumpAboveHome('/TabPage')
}

/** The tab view reminds a user whose password was reset to bind a phone again. */
function removeBindPhoneKey(): void {
  void answerInTime(host().preferences.remove(`QorBindPhoneAlertFlag-${QorUser.instance.id}`))
}

function changePassword(run: LoginRun, account: string): void {
  void QorRouter.jumpToPageWithNavigator('/ForceChangepwdPage', {
    arguments: (newPassword) => {
      if (!run.isCurrent) return
      QorUser.instance.passwordChanged()
      void QorUser.instance.saveCacheUser()
      remember(account, newPassword)
      void QorRouter.jumpAboveHome('/TabPage')
    },
  })
}
