/*
 * Shows the countdown to the logout and refuses to be left meanwhile. The state does the counting
 * and fires the logout; reading `seconds` while rendering is what makes the observer draw each new
 * number.
 */
import { observer } from 'mobx-react-lite'
import { AccountNotice, AccountPage } from '../../../common/account/account_page'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { LDAuthSuccessPageState } from './ld_auth_success_page_state'

/** The new device has the account: this one logs out. */
export const LDAuthSuccessPage = observer(function LDAuthSuccessPage() {
  const { seconds } = useScreenState(() => new LDAuthSuccessPageState())
  return (
    <AccountPage title="授权登录" refuses="keyAndButton">
      <AccountNotice
        picture="icon_device_authorised"
        title="已授权登录"
        text={`本机账号即将退出(${seconds}s)`}
      />
    </AccountPage>
  )
})
