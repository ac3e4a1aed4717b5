import { observer } from 'mobx-react-lite'
import { SmsCodeField } from '../../../common/account/account_fields'
import { AccountButton, AccountNotice, AccountPage } from '../../../common/account/account_page'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { QorUser } from '../../../model/qor_user'
import { ChangePhonePageState } from './change_phone_page_state'

/** Before the number is exchanged, the user proves to hold the present one. */
export const ChangePhonePage = observer(function ChangePhonePage({
  args,
}: PageProps<'/ChangePhonePage'>) {
  const state = useScreenState(() => new ChangePhonePageState())
  return (
    <AccountPage title="更换绑定手机">
      <AccountNotice
        picture="icon_blindphone_normal"
        caption="为了您的账户安全，需要验证您的手机"
        title={QorUser.instance.encodePhoneNumber}
      />
      <SmsCodeField code={state.code} />
      <AccountButton
        title="下一步"
        enabled={state.code.text !== ''}
        callBack={() => state.next(args)}
      />
    </AccountPage>
  )
})
