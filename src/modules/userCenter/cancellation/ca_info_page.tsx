import { AccountNotice, AccountPage } from '../../../common/account/account_page'
import { ZVSingleBtnView } from '../../../kit/buttons/zv_single_btn_view'
import { ZVEventBus } from '../../../kit/events/zv_event_bus'
import { LogoutEvent } from '../../../kit/events/zv_events'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { CancellationState } from './cancellation_state'

const applied =
  '您的注销申请已提交，工作人员将于15个工作日内处理，如有必要，工作人员将与您联系，请保持手机畅通。'

const logOut = () => ZVEventBus.fire(new LogoutEvent())

/** A cancellation that is under way: just applied for, or met at a login and to be taken back. */
export function CAInfoPage({ args }: PageProps<'/CAInfoPage'>) {
  const { type = 'result', userVerToken = '' } = args
  const state = useScreenState(() => new CancellationState())
  const layer = useLayer()
  const isResult = type === 'result'
  const recover = () => void state.resumeAccount(userVerToken, () => layer.close())
  const bar = (
    <ZVSingleBtnView
      title={isResult ? '返回登录页' : '恢复账号'}
      bgColor="var(--main-color)"
      callBack={isResult ? logOut : recover}
    />
  )
  return (
    <AccountPage title="账号注销详情" refuses={isResult ? 'keyAndButton' : 'key'} bar={bar}>
      <AccountNotice
        picture="icon_userInfo_cancelAccount"
        title="账号注销中"
        text={isResult ? applied : undefined}
      />
    </AccountPage>
  )
}
