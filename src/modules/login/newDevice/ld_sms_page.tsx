import { observer } from 'mobx-react-lite'
import { SmsCodeField } from '../../../common/account/account_fields'
import { AccountButton, AccountNumber, AccountPage } from '../../../common/account/account_page'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { newDeviceNotice } from './device_to_verify'
import { LDSmsPageState } from './ld_sms_page_state'
import './ld_sms_page.css'

/** Confirms a login on a new device with a code that is sent to the account's phone. */
export const LDSmsPage = observer(function LDSmsPage({ args }: PageProps<'/LDSmsPage'>) {
  const state = useScreenState(() => new LDSmsPageState(args))
  return (
    <AccountPage title="新设备登录验证">
      <AccountNumber captions={[newDeviceNotice]} number={state.maskedPhone} />
      <SmsCodeField code={state.code} />
      <AccountButton
        title="登录"
        enabled={state.code.text !== ''}
        callBack={() => state.loginAction()}
      />
      <div className="ld-sms-page__other-way">
        无法接收短信？
        <AccountButton title="使用APP扫码验证" look="link" callBack={() => state.verifyByScan()} />
      </div>
    </AccountPage>
  )
})
