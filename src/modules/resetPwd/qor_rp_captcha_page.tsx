/*
 * Collects the SMS code and the new password, and shows which number receives the code. The state
 * owns the chosen number, so a choice in the picker redraws the masked number here. The reset
 * button follows the state's `canReset`.
 */
import { observer } from 'mobx-react-lite'
import { NewPasswordFields, SmsCodeField } from '../../common/account/account_fields'
import { AccountButton, AccountNumber, AccountPage } from '../../common/account/account_page'
import { QorCommonPicker } from '../../common/pickers/qor_common_picker'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { maskedPhone } from '../../model/masked_phone'
import { QorResetPwdPhoneNumPicker } from './qor_reset_pwd_phone_num_picker'
import { QorRPCaptchaPageState } from './qor_rp_captcha_page_state'

/** The second step for a forgotten password: the code, and the new one. */
export const QorRPCaptchaPage = observer(function QorRPCaptchaPage({
  args,
}: PageProps<'/QorRPCaptchaPage'>) {
  const state = useScreenState(() => new QorRPCaptchaPageState(args))
  const { phone } = state
  // The picker gets the number that was chosen at the last rendering. It closes itself after a
  // choice.
  const switchPhone = () =>
    QorCommonPicker.showPicker('切换手机号', () => (
      <QorResetPwdPhoneNumPicker
        phoneNums={args.phoneNums}
        chosen={phone}
        onChoose={(one) => state.choose(one)}
      />
    ))
  // A parent's number gets a second caption. The switch is offered from two numbers on, so an
  // account that comes from the lookup by name, with its single number, does not show it.
  return (
    <AccountPage title="重置密码">
      <AccountNumber
        captions={[state.nameTipString, ...(phone.role === '家长' ? ['家长手机号'] : [])]}
        number={maskedPhone(phone.phoneNumber)}
      >
        {args.phoneNums.length > 1 && (
          <AccountButton title="切换手机号 >" look="link" callBack={switchPhone} />
        )}
      </AccountNumber>
      <SmsCodeField code={state.code} />
      <NewPasswordFields password={state.password} />
      <AccountButton
        title="确认并重置密码"
        enabled={state.canReset}
        callBack={() => state.resetPwd()}
      />
    </AccountPage>
  )
})
