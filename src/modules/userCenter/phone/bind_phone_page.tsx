import { observer } from 'mobx-react-lite'
import { SmsCodeField } from '../../../common/account/account_fields'
import { AccountButton, AccountPage } from '../../../common/account/account_page'
import { QorCommonTextField } from '../../../common/input/qor_common_text_field'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { BindPhonePageState } from './bind_phone_page_state'

/** Binds a number to the account, also in place of another. */
export const BindPhonePage = observer(function BindPhonePage({
  args,
}: PageProps<'/BindPhonePage'>) {
  const { isExchange = false, callBack } = args
  const showResult = (phoneNum: string) =>
    void QorRouter.jumpToPageWithNavigator('/BindPhoneResultPage', {
      arguments: { isExchange, phoneNum, callBack },
    })
  const state = useScreenState(() => new BindPhonePageState(showResult))
  return (
    <AccountPage title={isExchange ? '更换绑定手机' : '绑定手机'}>
      <QorCommonTextField
        title="手机号"
        hintText="请输入您需绑定的手机号码"
        keyboardType="numeric"
        autoComplete="tel-national"
        value={state.phoneNum}
        onChanged={(text) => state.typeNumber(text)}
      />
      <SmsCodeField code={state.code} hasNumber={state.phoneNum !== ''} />
      <AccountButton
        title={isExchange ? '确定更换' : '绑定'}
        enabled={state.canBind}
        callBack={() => state.bind()}
      />
    </AccountPage>
  )
})
