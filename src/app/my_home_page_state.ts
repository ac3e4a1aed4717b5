import { QorEnvironment } from '../global/qor_environment'
import { host } from '../host/current_host'
import { isNoRoom, noRoom } from '../host/no_room'
import { kind } from '../json/qor_model'
import { answerInTime } from '../kit/life/answer_in_time'
import type { ScreenState } from '../kit/life/use_screen_state'
import { ZVEventBus } from '../kit/events/zv_event_bus'
import {
  LogoutEvent,
  ZVNAuthTokenUpdateFailedEvent,
  ZVNAuthTokenUpdateSuccessEvent,
  ZVNSystemUnusableEvent,
  ZVNUserDidKickedOutEvent,
} from '../kit/events/zv_events'
import { ZVLoading } from '../kit/feedback/zv_loading'
import { ZVToast } from '../kit/feedback/zv_toast'
import { QorUser } from '../model/qor_user'
import { LoginManager } from '../modules/login/login_manager'
import { renewSession } from '../modules/login/renew_session'
import { LoginRun } from '../modules/login/login_run'
import { QorLoginPolicyAlert } from '../modules/login/qor_login_policy_alert'
import { ask } from '../net/ask'
import { QorUsercenterNet } from '../net/qor_usercenter_net'
import { QorSQL } from '../sql/qor_sql'
import { QorRouter } from '../kit/navigation/qor_router'
import { showSessionAlert } from './session_alert'
import { getUpdateJson } from './update_json'

const logoutAfter = 5000

/**
 * The start of the app, and whatever ends a session: the lowest screen stays for the whole run and
 * is the one place that reacts to the session events.
 */
export class MyHomePageState implements ScreenState {
  private checkingUnusable = false
  /** Runs while the alert about the session's end is open. */
  private sessionTimer: ReturnType<typeof setTimeout> | undefined
  /** The way to the login screen, which closes all that lies above this one. */
  private logout: Promise<unknown> = Promise.resolve()

  open(signal: AbortSignal): void {
    QorEnvironment.instance.init()
    ZVEventBus.on(ZVNSystemUnusableEvent, () => void this.jumpToUnusable(), signal)
    ZVEventBus.on(
      ZVNAuthTokenUpdateSuccessEvent,
      ({ newToken }) => this.updateToken(newToken),
      signal,
    )
    ZVEventBus.on(LogoutEvent, () => this.logoutFunc(), signal)
    ZVEventBus.on(ZVNAuthTokenUpdateFailedEvent, () => this.endSession('登录信息已失效'), signal)
    ZVEventBus.on(
      ZVNUserDidKickedOutEvent,
      () => this.endSession('同一账号已在其他设备登录'),
      signal,
    )
    host().commonChannel.on(
      'nativeKickedOut',
      () => ZVEventBus.fire(new ZVNUserDidKickedOutEvent()),
      signal,
    )
    host().commonChannel.on(
      'openScreen',
      (wish) => {
        // it may follow at once, while the code of its screen is still being fetched
        host().commonChannel.keepForNext('homeworkInfo')
        void import('./open_for_host').then(({ openForHost }) => openForHost(wish))
      },
      signal,
    )
    void this.start()
  }

  private async start(): Promise<void> {
    const run = LoginRun.begin()
    // opens while the server is asked
    const database = openDatabase()
    await answerInTime(QorUser.instance.getCacheUser())
    if (!run.aborted) await this.loginHandle(run, database)
  }

  private async loginHandle(run: AbortSignal, database: Promise<boolean>): Promise<void> {
    const { authtoken, showModifyPwd } = QorUser.instance
    if (authtoken && !showModifyPwd) await this.resumeSession(run, database)
    else if (await this.policyAlertHandle(run)) LoginManager.jumpToLogin()
  }

  /** Once the session is renewed, all else is asked for together. */
  private async resumeSession(run: AbortSignal, database: Promise<boolean>): Promise<void> {
    const isRenewed = (await renewSession(run)).status === 'done'
    if (isRenewed && (await this.enter(run, database))) return
    const isOver = !isRenewed || (await database)
    if (run.aborted) return
    if (isOver) this.logoutFunc()
    // the session waits for a start with local data
    else LoginManager.jumpToLogin()
  }

  private async enter(run: AbortSignal, database: Promise<boolean>): Promise<boolean> {
    const hasUser = LoginManager.loadUser(run)
    if (await QorLoginPolicyAlert.showPolicyFlag()) {
      if (!(await hasUser) || !(await this.policyAlertHandle(run))) return false
    }
    const isWanted = hasUser.then((loaded) => loaded && database)
    return LoginManager.openTabPage(run, LoginManager.loadBasicData(run, isWanted))
  }

  /** True once the policy is accepted, today or earlier. Who refuses it leaves the app. */
  private async policyAlertHandle(run: AbortSignal): Promise<boolean> {
    const isNeeded = await QorLoginPolicyAlert.showPolicyFlag()
    if (isNeeded && !run.aborted) {
      await QorLoginPolicyAlert.show()
      this.confirmPolicy()
    }
    return !run.aborted
  }

  private confirmPolicy(): void {
    if (!QorUser.instance.authtoken) return
    void ask(QorUsercenterNet.get_usercenter_common_loginuserinfo_confirmpolicy(), kind.nothing)
  }

  private updateToken(newToken: string): void {
    QorUser.instance.updateAuthToken(newToken)
    void host().commonChannel.invoke('updateUserInfo', QorUser.instance.toCacheMap())
  }

  /** Says why the session is over and logs out, at the latest after five seconds. */
  private endSession(message: string): void {
    if (this.sessionTimer !== undefined || !QorUser.instance.authtoken) return
    LoginRun.cancel()
    ZVLoading.endSession()
    this.sessionTimer = setTimeout(() => this.logoutFunc(), logoutAfter)
    showSessionAlert(message, () => this.logoutFunc())
  }

  private async jumpToUnusable(): Promise<void> {
    if (this.checkingUnusable) return
    this.checkingUnusable = true
    const isUnusable = await getUpdateJson()
    // a start that finds the server closed logs out
    await this.logout
    this.checkingUnusable = false
    if (isUnusable && !QorRouter.find('/QorSystemUnusablePage')) {
      void QorRouter.jumpToPageWithNavigator('/QorSystemUnusablePage')
    }
  }

  private logoutFunc(): void {
    clearTimeout(this.sessionTimer)
    this.sessionTimer = undefined
    ZVLoading.endSession()
    void answerInTime(QorUser.instance.clearCacheUser())
    this.logout = showLogin(LoginRun.begin())
  }
}

/** The maintenance page stays above it until the maintenance is over. */
async function showLogin(run: AbortSignal): Promise<void> {
  await restorePortrait()
  if (run.aborted) return
  const isUnusable = QorRouter.find('/QorSystemUnusablePage') !== undefined
  LoginManager.jumpToLogin()
  if (isUnusable) void QorRouter.jumpToPageWithNavigator('/QorSystemUnusablePage')
}

/** Whether the app can go on with its local data. When it can't be used, the user is told why. */
async function openDatabase(): Promise<boolean> {
  try {
    await QorSQL.instance.initDatabase()
    return true
  } catch (error) {
    const isFull = isNoRoom(error)
    const reason = error instanceof Error ? error.message : '本地数据库打开失败'
    ZVToast.show(isFull ? noRoom : reason)
    return isFull
  }
}

/** A landscape screen that was logged out of has left the app lying on its side. */
async function restorePortrait(): Promise<void> {
  if (window.innerWidth <= window.innerHeight) return
  host().display.setSystemBars('all')
  await answerInTime(host().display.setOrientation('portrait'), 1000)
}
