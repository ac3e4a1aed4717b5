import { observer } from 'mobx-react-lite'
import { NewPasswordFields, SmsCodeField } from '../../../common/account/account_fields'
import { AccountButton, AccountNumber, AccountPage } from '../../../common/account/account_page'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { QorUser } from '../../../model/qor_user'
import { ChangePwdCaptchaPageState } from './change_pwd_captcha_page_state'

/** Changes the password with a code that is sent to the bound phone. */
export const ChangePwdCaptchaPage = observer(function ChangePwdCaptchaPage({
  args,
}: PageProps<'/ChangePwdCaptchaPage'>) {
  const state = useScreenState(() => new ChangePwdCaptchaPageState(args))
  const layer = useLayer()
  return (
    <AccountPage title="修改密码">
      <AccountNumber captions={['当前绑定手机']} number={QorUser.instance.encodePhoneNumber} />
      <SmsCodeField code={state.code} />
      <NewPasswordFields password={state.password} />
      <AccountButton
        title="确认修改"
        enabled={state.canConfirm}
        callBack={() => state.confirmClick()}
      />
      <AccountButton title="通过旧密码修改" look="link" callBack={() => layer.close()} />
    </AccountPage>
  )
})
