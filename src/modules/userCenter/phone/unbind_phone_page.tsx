import { AccountButton, AccountNotice, AccountPage } from '../../../common/account/account_page'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { UnbindPhonePageState } from './unbind_phone_page_state'

/** Shows the bound number, and takes it from the account. */
export function UnbindPhonePage({ args }: PageProps<'/UnbindPhonePage'>) {
  const state = useScreenState(() => new UnbindPhonePageState())
  return (
    <AccountPage title="手机号">
      <AccountNotice
        picture="icon_blindphone_success"
        caption="当前绑定的手机号为"
        title={state.number}
      />
      <AccountButton
        title="解绑"
        look="outlined"
        narrow
        callBack={() => state.unbindAction(args)}
      />
    </AccountPage>
  )
}
