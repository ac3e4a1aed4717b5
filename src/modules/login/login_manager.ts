import { kind } from '../../json/qor_model'
import { answerInTime } from '../../kit/life/answer_in_time'
import { QorRouter } from '../../kit/navigation/qor_router'
import { host } from '../../host/current_host'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorTermininfo } from '../../model/qor_termininfo'
import { QorUser } from '../../model/qor_user'
import { QorUserModuleAccess } from '../../model/qor_user_module_access'
import { QorLogin, QorMyinfo } from '../../model/qor_user_record'
import { ask, askAll, valueOf } from '../../net/ask'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import type { ZVNetSender } from '../../net/zv_net_sender'
import { requestBasicData } from '../../sql/load_basic_data'
import { deviceId } from './device_id'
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
    await ZVLoading.during(logIn(run, account, password), { signal: run })
  }

  /** Everything that the screens need to know of a user who has just got a session. */
  static async loginRequestNext(run: AbortSignal): Promise<boolean> {
    return LoginManager.loadBasicData(run, LoginManager.loadUser(run))
  }

  /** The school years and the user's own record. */
  static async loadUser(run: AbortSignal): Promise<boolean> {
    const answer = await askAll([
      ask(
        QorUsercenterNet.get_usercenter_common_loginuserinfo_terminfo(),
        kind.list(QorTermininfo),
        run,
      ),
      ask(QorUsercenterNet.get_usercenter_common_loginuserinfo_myinfo(), QorMyinfo, run),
    ])
    if (answer.status !== 'done') return false
    const [terminfo, myinfo] = answer.value
    QorUser.instance.updateUserFromTermininfo(terminfo)
    QorUser.instance.updateUserFromMyinfo(myinfo)
    return true
  }

  /** Asks at once, and stores what has come once `isWanted` says so. */
  static async loadBasicData(run: AbortSignal, isWanted: Promise<boolean>): Promise<boolean> {
    const { status } = await requestBasicData(isWanted)
    return status === 'done' && !run.aborted
  }

  /**
   * Opens the tab view when all is `loaded`, and says whether it was. The modules are asked for
   * meanwhile; without their answer they stay closed until the tabs ask again.
   */
  static async openTabPage(run: AbortSignal, loaded: Promise<boolean>): Promise<boolean> {
    const sender = QorUsercenterNet.get_usercenter_common_loginuserinfo_modulepermission()
    const asked = ask(sender, QorUserModuleAccess, run)
    if (!(await loaded)) return false
    const modules = valueOf(await asked)
    if (run.aborted) return false
    if (modules) QorUser.instance.updatePermission(modules)
    void QorRouter.jumpAboveHome('/TabPage')
    return true
  }
}

async function logIn(run: AbortSignal, account: string, password: string): Promise<void> {
  const sender = await answerInTime(loginSender(account, password))
  if (!sender && !run.aborted) ZVToast.show('登录失败，请重试')
  if (!sender || run.aborted) return
  const answer = await ask(sender, QorLogin, run)
  if (answer.status === 'failed') {
    showLoginRefusal(answer, (name) => void enterFromNewDevice(run, name, password))
  } else if (answer.status === 'done') {
    QorUser.instance.updateUserFromLogin(answer.value)
    remember(account, password)
    await enterWithPassword(run, account)
  }
}

async function loginSender(account: string, password: string): Promise<ZVNetSender> {
  return QorUsercenterNet.post_usercenter_nnauth_user_login(account, password, await deviceId())
}

/** A device that can't keep secrets only means typing them again. */
function remember(account: string, password: string): void {
  const { authtoken } = QorUser.instance
  void answerInTime(LoginAccountManager.storageAccount(account, password, authtoken))
}

async function enterWithPassword(run: AbortSignal, account: string): Promise<void> {
  const loaded = LoginManager.loginRequestNext(run)
  if (!QorUser.instance.showModifyPwd) await LoginManager.openTabPage(run, loaded)
  else if (await loaded) {
    removeBindPhoneKey()
    changePassword(run, account)
  }
}

/** Goes on after another device or a code has confirmed the login. */
async function enterFromNewDevice(
  run: AbortSignal,
  account: string,
  password: string,
): Promise<void> {
  if (run.aborted) return
  remember(account, password)
  if (!(await ZVLoading.during(LoginManager.loginRequestNext(run), { signal: run }))) return
  if (QorUser.instance.showModifyPwd) changePassword(run, account)
  else void QorRouter.jumpAboveHome('/TabPage')
}

/** The tab view reminds a user whose password was reset to bind a phone again. */
function removeBindPhoneKey(): void {
  void answerInTime(host().preferences.remove(`QorBindPhoneAlertFlag-${QorUser.instance.id}`))
}

function changePassword(run: AbortSignal, account: string): void {
  void QorRouter.jumpToPageWithNavigator('/ForceChangepwdPage', {
    arguments: (newPassword) => {
      if (run.aborted) return
      QorUser.instance.passwordChanged()
      void QorUser.instance.saveCacheUser()
      remember(account, newPassword)
      void QorRouter.jumpAboveHome('/TabPage')
    },
  })
}
