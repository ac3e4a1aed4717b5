import { observer } from 'mobx-react-lite'
import { NewPasswordFields } from '../../../common/account/account_fields'
import { AccountButton, AccountPage } from '../../../common/account/account_page'
import { QorCommonTextField } from '../../../common/input/qor_common_text_field'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { ChangePwdPageState } from './change_pwd_page_state'

/** Changes the password with the current one. */
export const ChangePwdPage = observer(function ChangePwdPage({
  args,
}: PageProps<'/ChangePwdPage'>) {
  const state = useScreenState(() => new ChangePwdPageState(args))
  return (
    <AccountPage title="修改密码">
      <QorCommonTextField
        title="当前密码"
        hintText="请输入您的当前密码"
        errorText={state.wasWrong ? '当前密码错误' : undefined}
        autoComplete="current-password"
        needEyeBtn
        value={state.current}
        onChanged={(text) => state.typeCurrent(text)}
      />
      <NewPasswordFields password={state.password} />
      <AccountButton
        title="确认修改"
        enabled={state.canConfirm}
        callBack={() => state.confirmClick()}
      />
      <AccountButton title="通过验证码修改" look="link" callBack={() => state.changeByCode()} />
    </AccountPage>
  )
})
