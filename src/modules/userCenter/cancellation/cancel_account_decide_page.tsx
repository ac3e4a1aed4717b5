import { AccountPage } from '../../../common/account/account_page'
import { QorCommonDefine } from '../../../common/qor_common_define'
import { ZVDoubleBtnView } from '../../../kit/buttons/zv_double_btn_view'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { QorUser } from '../../../model/qor_user'
import { CancellationState } from './cancellation_state'
import './cancel_account_decide_page.css'

/** Says which account would be cancelled, and what that means. */
export function CancelAccountDecidePage() {
  const state = useScreenState(() => new CancellationState())
  const layer = useLayer()
  const { encodePhoneNumber, username, usertypeCode } = QorUser.instance
  const bar = (
    <ZVDoubleBtnView
      leftBtnTitle="仍要注销"
      leftCallBack={() => void state.cancelConfirm()}
      rightBtnTitle="放弃注销"
      rightCallBack={() => layer.close()}
    />
  )
  return (
    <AccountPage title="账号注销" bar={bar}>
      <section className="cancel-account__summary">
        <h2>要注销的账号信息如下</h2>
        <p>账号/手机号：{encodePhoneNumber || username}</p>
        <p>角色：{QorCommonDefine.userTypeCodeValueMap.get(usertypeCode)}</p>
      </section>
      <p className="cancel-account__warning">
        注销成功后，您将无法再使用此账号登录Lumora网平台，用户信息和所有业务数据将被彻底删除!
      </p>
    </AccountPage>
  )
}
