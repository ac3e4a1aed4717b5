import { observer } from 'mobx-react-lite'
import { NewPasswordFields } from '../../common/account/account_fields'
import { AccountButton, AccountPage } from '../../common/account/account_page'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { ForceChangepwdPageState } from './force_changepwd_page_state'

/** The school demands a new password before the login is complete. */
export const ForceChangepwdPage = observer(function ForceChangepwdPage({
  args,
}: PageProps<'/ForceChangepwdPage'>) {
  const state = useScreenState(() => new ForceChangepwdPageState(args))
  return (
    <AccountPage title="修改密码">
      <NewPasswordFields password={state.password} />
      <AccountButton
        title="确认修改"
        enabled={state.canConfirm}
        callBack={() => state.confirmClick()}
      />
    </AccountPage>
  )
})
