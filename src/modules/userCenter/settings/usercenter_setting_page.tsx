/*
 * Draws the settings screen as groups of tappable cells and leaves the loading behind them to its
 * state object. The agreement cells and the account cell only open something else, while the cache
 * and version cells show values that the state loads and call back into it. The page is an
 * observer, so it redraws when those values change.
 */
import { observer } from 'mobx-react-lite'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { agreementTitles, openAgreement } from '../../login/agreement_link'
import { UserCenterCell, UserCenterCellGroup } from '../user_center_cell'
import { UsercenterSettingPageState } from './usercenter_setting_page_state'
import '../user_center_column.css'

/**
 * The order here is the order of the cells. Each entry has to be a key of agreementTitles and is
 * also the argument to openAgreement.
 */
const documents = ['PRIVACY_POLICY', 'USER_AGREEMENT', 'KID_PRIVACY_PROTECTION_POLICY'] as const

/** The agreements, the caches, the version, and the way to cancel the account. */
export const UsercenterSettingPage = observer(function UsercenterSettingPage() {
  // Until the loads deliver, the cache cell reads 0KB and the version cell a bare V.
  const state = useScreenState(() => new UsercenterSettingPageState())
  return (
    <QorSafeStack title="设置">
      <div className="user-center-column user-center-column--settings">
        <UserCenterCellGroup>
          {documents.map((type) => (
            <UserCenterCell
              key={type}
              title={agreementTitles[type]}
              callBack={() => openAgreement(type)}
            />
          ))}
        </UserCenterCellGroup>
        <UserCenterCellGroup>
          <UserCenterCell
            title="清除缓存"
            detail={state.cacheSize.value ?? '0KB'}
            callBack={() => void state.cleanCache()}
          />
        </UserCenterCellGroup>
        <UserCenterCellGroup>
          <UserCenterCell
            title="版本更新"
            detail={`V${state.appVersion.value ?? ''}`}
            callBack={() => void state.checkNewestVersion()}
          />
        </UserCenterCellGroup>
        <UserCenterCellGroup>
          <UserCenterCell
            title="账号注销"
            callBack={() => void QorRouter.jumpToPageWithNavigator('/CancelAccountDecidePage')}
          />
        </UserCenterCellGroup>
      </div>
    </QorSafeStack>
  )
})
