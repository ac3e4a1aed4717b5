import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { ZVPopup } from '../../kit/sheets/zv_popup'
import { OwnPicture } from '../../kit/frame/own_picture'
import type { AccountLoginPageState } from './account_login_page_state'
import { LoginAccountPicker } from './login_account_picker'
import './login_field.css'

/** The account's name, typed or chosen among those that this device remembers. */
export const AccountField = observer(function AccountField({
  state,
}: {
  state: AccountLoginPageState
}) {
  const field = useRef<HTMLInputElement>(null)
  const openPicker = async () => {
    await state.loadAccounts()
    const count = state.accounts.length
    if (!field.current || count === 0) return
    const anchor = field.current
    ZVPopup.showMenu(() => <LoginAccountPicker state={state} field={anchor} />, {
      duration: 40 * count,
      // nothing behind it is dimmed
      alphaAreas: [{ left: 0, top: 0, right: 99_999, bottom: 99_999 }],
    })
  }
  return (
    <>
      <label className="login-field__label" htmlFor="login_account_input">
        账号
      </label>
      <div className="login-field">
        <input
          ref={field}
          id="login_account_input"
          className="login-field__input"
          autoComplete="username"
          autoCapitalize="none"
          spellCheck={false}
          enterKeyHint="next"
          placeholder="请输入您的账号"
          value={state.account}
          onChange={(event) => state.typeAccount(event.target.value)}
        />
        {state.accounts.length > 0 && (
          <button
            type="button"
            className="login-field__arrow"
            aria-label="最近登录"
            onClick={() => void openPicker()}
          >
            <OwnPicture src="images/login_arrow_down.svg" alt="" />
          </button>
        )}
      </div>
    </>
  )
})
