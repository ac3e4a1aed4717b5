import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVPopupList } from '../../kit/sheets/zv_popup_list'
import { OwnPicture } from '../../kit/frame/own_picture'
import type { AccountLoginPageState } from './account_login_page_state'
import type { RememberedAccount } from './login_account_manager'
import './login_account_picker.css'

interface LoginAccountPickerProps {
  state: AccountLoginPageState
  /** It hangs from this field. */
  field: HTMLElement
}

/** The remembered accounts: a tap fills one in, the cross forgets it. */
export const LoginAccountPicker = observer(function LoginAccountPicker({
  state,
  field,
}: LoginAccountPickerProps) {
  const layer = useLayer()
  const { left, bottom, width } = usePlace(field)
  const choose = (entry: RememberedAccount) => {
    state.choose(entry)
    layer.close()
  }
  const forget = (entry: RememberedAccount) => {
    state.forget(entry)
    if (state.accounts.length === 0) layer.close()
  }
  const height = Math.min(5, state.accounts.length) * 50
  return (
    <div className="login-account-picker" style={{ left, top: bottom, width, height }}>
      <ZVPopupList role="list">
        {state.accounts.map((entry) => (
          <div key={entry.account} role="listitem" className="login-account-picker__row">
            <button
              type="button"
              className="login-account-picker__account"
              onClick={() => choose(entry)}
            >
              {entry.account}
            </button>
            <button
              type="button"
              className="login-account-picker__delete"
              aria-label={`删除${entry.account}`}
              onClick={() => askToForget(entry, forget)}
            >
              <OwnPicture src="images/login_delete.svg" alt="" />
            </button>
          </div>
        ))}
      </ZVPopupList>
    </div>
  )
})

function askToForget(entry: RememberedAccount, forget: (entry: RememberedAccount) => void): void {
  void ZVConfirm.ask({ message: `确定要删除账号${entry.account}吗?` }).then(
    (agrees) => agrees && forget(entry),
  )
}

/** Where the field lies, also after the keyboard has folded away or the device was turned. */
function usePlace(field: HTMLElement): DOMRect {
  const [place, setPlace] = useState(() => field.getBoundingClientRect())
  useEffect(() => {
    const follow = () => setPlace(field.getBoundingClientRect())
    window.addEventListener('resize', follow)
    return () => window.removeEventListener('resize', follow)
  }, [field])
  return place
}
