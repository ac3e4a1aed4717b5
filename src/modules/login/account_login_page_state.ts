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
  private readonly loginBtnClick: (account: string, password: string) => void

  constructor(loginBtnClick: (account: string, password: string) => void) {
    this.loginBtnClick = loginBtnClick
    makeAutoObservable<AccountLoginPageState, 'loginBtnClick'>(
      this,
      { accounts: observableRef, loginBtnClick: false },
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

  typeAccount(text: string): void {
    this.account = text
  }

  typePassword(text: string): void {
    this.password = text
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

  choose({ account, pwd }: RememberedAccount): void {
    this.account = account
    this.password = pwd
  }

  forget({ account }: RememberedAccount): void {
    this.accounts = this.accounts.filter((entry) => entry.account !== account)
    if (this.account === account) this.choose({ account: '', pwd: '' })
    void answerInTime(LoginAccountManager.removeAccountListInfo(account))
  }

  /** A password that was reset meanwhile takes the place of the one that stood ready. */
  private async renewAccounts(): Promise<void> {
    const chosen = () => this.accounts.find(({ account }) => account === this.account)
    const stoodReady = chosen()?.pwd === this.password
    await this.loadAccounts()
    const renewed = chosen()
    if (stoodReady && renewed) this.choose(renewed)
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
