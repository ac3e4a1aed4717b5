import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { Tick } from '../../common/icons/tick'
import { dropFocus } from '../../common/input/drop_focus'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { environmentTypes, QorEnvironment } from '../../global/qor_environment'
import { useScreenState } from '../../kit/life/use_screen_state'
import { useBackHandler } from '../../kit/navigation/zv_navigator_view'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../kit/frame/own_picture'
import { AccountField } from './account_field'
import { AccountLoginPageState } from './account_login_page_state'
import { AgreementLink } from './agreement_link'
import './login_field.css'
import './account_login_page.css'

const environmentNames = { production: '生产', test1: 'test1', test2: 'test2' }

/** Where a teacher logs in with account and password. */
export function AccountLoginPage({ args }: PageProps<'/AccountLoginPage'>) {
  const state = useScreenState(() => new AccountLoginPageState(args.loginBtnClick))
  useBackHandler(() => {})
  useFieldAboveKeyboard()
  return (
    <main className="account-login-page">
      <OwnPicture className="account-login-page__bottom" src="images/login_bottom.svg" alt="" />
      <div className="account-login-page__column">
        <OwnPicture className="account-login-page__logo" src="images/login_logo.svg" alt="" />
        <LoginForm state={state} />
        <footer className="account-login-page__footer">
          本产品仅支持{args.appType === 'teacher' ? '教师' : '学生'}使用
          {args.isDebugEnv && <EnvironmentSwitch />}
        </footer>
      </div>
    </main>
  )
}

const LoginForm = observer(function LoginForm({ state }: { state: AccountLoginPageState }) {
  const login = () => {
    dropFocus()
    state.login()
  }
  return (
    <form className="account-login-page__form">
      <AccountField state={state} />
      <label className="login-field__label" htmlFor="login_password_input">
        密码
      </label>
      <input
        id="login_password_input"
        className="login-field__input"
        type="password"
        autoComplete="current-password"
        enterKeyHint="go"
        placeholder="请输入您的密码"
        value={state.password}
        onChange={({ target, nativeEvent }) => {
          // one that the browser fills in comes with a plain event
          if (nativeEvent instanceof InputEvent) state.typePassword(target.value)
          else state.fillPassword(target.value)
        }}
        onKeyDown={(event) => event.key === 'Enter' && login()}
      />
      <AgreementLine state={state} />
      <ZVSingleBtn
        id="login_button"
        callBack={state.canLogin ? login : undefined}
        className="account-login-page__login"
      >
        登录
      </ZVSingleBtn>
      <button type="button" className="account-login-page__forgotten" onClick={resetPassword}>
        忘记密码?
      </button>
    </form>
  )
})

const AgreementLine = observer(function AgreementLine({ state }: { state: AccountLoginPageState }) {
  return (
    <div className="account-login-page__agreement">
      <span className="account-login-page__tick">
        <input
          id="login_agreement_checkbox"
          type="checkbox"
          aria-label="我已阅读并同意相关协议"
          checked={state.agreed}
          onChange={() => state.toggleAgreed()}
        />
        <Tick mark={state.agreed} />
      </span>
      <p>
        我已阅读并同意
        <AgreementLink type="USER_AGREEMENT" />
        <AgreementLink type="PRIVACY_POLICY" />和
        <AgreementLink type="KID_PRIVACY_PROTECTION_POLICY" />
      </p>
    </div>
  )
})

/** For testers: each tap chooses the next server environment. */
const EnvironmentSwitch = observer(function EnvironmentSwitch() {
  const environment = QorEnvironment.instance
  const next = environmentTypes[environmentTypes.indexOf(environment.currentEnv) + 1]
  return (
    <button
      type="button"
      className="account-login-page__environment"
      onClick={() => (environment.currentEnv = next ?? 'production')}
    >
      {environmentNames[environment.currentEnv]}
    </button>
  )
})

function resetPassword(): void {
  void QorRouter.jumpToPageWithNavigator('/QorRPAccountPage', { arguments: '/AccountLoginPage' })
}

/** The keyboard of a tablet or phone takes its place from the page: the field in use follows. */
function useFieldAboveKeyboard(): void {
  useEffect(() => {
    const follow = () => {
      const field = document.activeElement
      if (field instanceof HTMLInputElement) field.scrollIntoView({ block: 'center' })
    }
    window.addEventListener('resize', follow)
    return () => window.removeEventListener('resize', follow)
  }, [])
}
