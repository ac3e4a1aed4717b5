import { makeAutoObservable, observableRef } from 'mobx'
import { answerInTime } from '../../kit/life/answer_in_time'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { onReturn } from '../../kit/navigation/on_return'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { LoginAccountManager, type RememberedAccount } from './login_account_manager'

/** What is typed and ticked on the login screen, and the accounts that this device remembers. */
export class AccountLoginPageState implements ScreenState {
  account = ''
  password = ''
  agreed = false
  /** The most recent login comes first. */
  accounts: readonly RememberedAccount[] = []
  /** What was filled in last, until the user types a password. */
  private ready: RememberedAccount | undefined
  private readonly loginBtnClick: (account: string, password: string) => void

  constructor(loginBtnClick: (account: string, password: string) => void) {
    this.loginBtnClick = loginBtnClick
    makeAutoObservable<AccountLoginPageState, 'ready' | 'loginBtnClick'>(
      this,
      { accounts: observableRef, ready: false, loginBtnClick: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    onReturn(() => void this.renewAccounts(), signal)
    void this.loadAccounts().then(() => this.fillIn())
  }

  get canLogin(): boolean {
    return this.account !== '' && this.password !== ''
  }

  /** A password that stood ready goes with its account, and comes back with it. */
  typeAccount(text: string): void {
    const { ready } = this
    this.account = text
    if (ready) this.password = text === ready.account ? ready.pwd : ''
  }

  typePassword(text: string): void {
    const stands = this.ready?.pwd
    // whoever types behind it has not seen it
    const isBehind = stands && [this.password, text].every((one) => one.startsWith(stands))
    if (!isBehind) this.ready = undefined
    this.password = text
  }

  /** The browser remembers passwords, too. It fills in the account first. */
  fillPassword(pwd: string): void {
    this.choose({ account: this.account, pwd })
  }

  toggleAgreed(): void {
    this.agreed = !this.agreed
  }

  login(): void {
    if (!this.agreed) ZVToast.show('请先阅读并勾选同意相关协议')
    else if (!this.account) ZVToast.show('请输入您的账号')
    else if (!this.password) ZVToast.show('请输入您的密码')
    else this.loginBtnClick(this.account, this.password)
  }

  async loadAccounts(): Promise<void> {
    this.setAccounts((await answerInTime(LoginAccountManager.accountMapList())) ?? [])
  }

  choose(entry: RememberedAccount): void {
    this.account = entry.account
    this.password = entry.pwd
    this.ready = entry
  }

  forget({ account }: RememberedAccount): void {
    this.accounts = this.accounts.filter((entry) => entry.account !== account)
    if (this.account === account) this.choose({ account: '', pwd: '' })
    if (this.ready?.account === account) this.ready = undefined
    void answerInTime(LoginAccountManager.removeAccountListInfo(account))
  }

  /**
   * A password that was reset meanwhile takes the place of whatever stood there: that is outdated.
   * Without a reset it may be newer than the one that is remembered here.
   */
  private async renewAccounts(): Promise<void> {
    const { accounts: former, password } = this
    await this.loadAccounts()
    // the user was quicker
    if (this.password !== password) return
    const isReset = (now: RememberedAccount) =>
      former.some(({ account, pwd }) => account === now.account && pwd !== now.pwd)
    for (const renewed of this.accounts.filter(isReset)) {
      if (renewed.account === this.account) this.choose(renewed)
      else if (renewed.account === this.ready?.account) this.ready = renewed
    }
  }

  private setAccounts(accounts: RememberedAccount[]): void {
    this.accounts = accounts
  }

  /** The most recent account stands ready, unless the user was quicker. */
  private fillIn(): void {
    const [newest] = this.accounts
    if (newest && !this.account && !this.password) this.choose(newest)
  }
}
