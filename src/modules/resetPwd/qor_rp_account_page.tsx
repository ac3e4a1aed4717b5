/*
 * Takes the account name and lets the state look it up before the captcha screen opens. The
 * route's argument is the screen to return to after the reset; this page just passes it on to the
 * state.
 */
import { observer } from 'mobx-react-lite'
import { AccountButton, AccountPage } from '../../common/account/account_page'
import { QorCommonTextField } from '../../common/input/qor_common_text_field'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { QorRPAccountPageState } from './qor_rp_account_page_state'

/** The first step for a forgotten password: whose is it? */
export const QorRPAccountPage = observer(function QorRPAccountPage({
  args,
}: PageProps<'/QorRPAccountPage'>) {
  const state = useScreenState(() => new QorRPAccountPageState(args))
  // The button stays disabled while the field is empty, so no lookup starts without a name.
  return (
    <AccountPage title="重置密码">
      <QorCommonTextField
        title="账号"
        hintText="请输入您要找回密码的账号"
        autoComplete="username"
        value={state.account}
        onChanged={(text) => state.typeAccount(text)}
      />
      <AccountButton
        title="下一步"
        enabled={state.account !== ''}
        callBack={() => state.nextStep()}
      />
    </AccountPage>
  )
})
