/*
 * Stacks the card and the groups of rows in a list that can be pulled to refresh. One
 * `UserCenterPageState` is made for the screen and handed to the bar, the card and the module
 * rows; the other rows read the shared user directly. Rows appear by the rights that the last
 * refresh brought, and a tap goes through the small functions at the end, which open the screens
 * and say what happens once these are done.
 */
import { observer } from 'mobx-react-lite'
import { useNextScreens } from '../../kit/navigation/next_screens'
import { QorRouter } from '../../kit/navigation/qor_router'
import { QorRefreshList } from '../../common/list/qor_refresh_list'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { useScreenState } from '../../kit/life/use_screen_state'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorUser } from '../../model/qor_user'
import { openBindPhonePage } from './bind_phone_alert'
import { showLogoutAlert } from './logout_alert'
import { UserCenterBar } from './user_center_bar'
import { UserCenterCard } from './user_center_card'
import { UserCenterCell, UserCenterCellGroup } from './user_center_cell'
import { UserCenterPageState } from './user_center_page_state'
import './user_center_column.css'

/** The fifth tab: who is logged in, and the ways to the account and to what is open to the user. */
export const UserCenterPage = observer(function UserCenterPage() {
  // Passed as a function because the state belongs to the screen, not to a single render.
  const state = useScreenState(() => new UserCenterPageState())
  useNextScreens(true)
  return (
    <QorSafeStack title="个人中心" topBar={<UserCenterBar state={state} />}>
      <QorRefreshList head={state.head}>
        <div className="user-center-column">
          <UserCenterCard state={state} />
          <ModuleRows state={state} />
          <AccountRows />
          <SuggestionRows />
          <UserCenterCellGroup>
            <UserCenterCell title="设置" callBack={() => open('/UsercenterSettingPage')} />
          </UserCenterCellGroup>
          <UserCenterCellGroup>
            <UserCenterCell title="退出登录" arrow={false} callBack={showLogoutAlert} />
          </UserCenterCellGroup>
        </div>
      </QorRefreshList>
    </QorSafeStack>
  )
})

/**
 * Each row has its own condition, so a group can end up without rows; it then takes no room. Class
 * management has a group of its own and is set apart from the rows above it.
 */
const ModuleRows = observer(function ModuleRows({ state }: { state: UserCenterPageState }) {
  const user = QorUser.instance
  // Used twice: as the label of the row and as the argument of the screen it opens.
  const title = '视频讲解汇总'
  return (
    <>
      <UserCenterCellGroup>
        {state.showVideoExplain && (
          <UserCenterCell
            title={title}
            callBack={() =>
              void QorRouter.jumpToPageWithNavigator('/VideoexplainListPage', { arguments: title })
            }
          />
        )}
        {state.showResourceAudit && (
          <UserCenterCell title="资源审核" callBack={() => open('/ResourceAuditPage')} />
        )}
        {user.isVideoAuditor && (
          <UserCenterCell title="视频审核" callBack={() => open('/VideoAuditPage')} />
        )}
        {user.modulepermission.STUDENT_MONITOR && (
          <UserCenterCell title="假期作业" callBack={() => open('/HolidayTaskPage')} />
        )}
      </UserCenterCellGroup>
      <UserCenterCellGroup>
        {state.showClassManage && (
          <UserCenterCell title="班级管理" callBack={() => open('/ClassManagePage')} />
        )}
      </UserCenterCellGroup>
    </>
  )
})

/**
 * The number decides both the text and the way. With one, the row shows it and leads to unbinding;
 * with an empty one, it shows that none is bound and leads to binding.
 */
const AccountRows = observer(function AccountRows() {
  const { encodePhoneNumber } = QorUser.instance
  return (
    <UserCenterCellGroup>
      <UserCenterCell
        title="手机号"
        detail={encodePhoneNumber || '未绑定'}
        callBack={encodePhoneNumber ? openUnbindPhonePage : openBindPhonePage}
      />
      <UserCenterCell title="修改密码" callBack={openChangePwdPage} />
    </UserCenterCellGroup>
  )
})

/**
 * The two rows depend on different things: the inbox on being a manager, the user's own complaints
 * on a module right. A user can have both, one or neither.
 */
const SuggestionRows = observer(function SuggestionRows() {
  const user = QorUser.instance
  return (
    <UserCenterCellGroup>
      {user.isManager() && (
        <UserCenterCell title="问题受理" callBack={() => open('/SuggestAcceptPage')} />
      )}
      {user.modulepermission.SUGGESTION_AND_REPLY && (
        <UserCenterCell title="受理回复" callBack={() => open('/SuggestReplyPage')} />
      )}
    </UserCenterCellGroup>
  )
})

/**
 * Routes that `open` can take because they need no arguments. A route with a callback, such as
 * `/UnbindPhonePage`, has its own function below.
 */
type PlainRoute =
  | '/ClassManagePage'
  | '/HolidayTaskPage'
  | '/ResourceAuditPage'
  | '/SuggestAcceptPage'
  | '/SuggestReplyPage'
  | '/UsercenterSettingPage'
  | '/VideoAuditPage'

function open(name: PlainRoute): void {
  void QorRouter.jumpToPageWithNavigator(name)
}

/**
 * The callback is the route's argument and runs once the number is gone. Popping to the tabs,
 * rather than one screen back, also closes whatever was opened on the way.
 */
function openUnbindPhonePage(): void {
  void QorRouter.jumpToPageWithNavigator('/UnbindPhonePage', {
    arguments: () => QorRouter.popToPage('/TabPage'),
  })
}

function openChangePwdPage(): void {
  void QorRouter.jumpToPageWithNavigator('/ChangePwdPage', {
    // The screens are popped first, then the toast is shown over the tabs.
    arguments: () => {
      QorRouter.popToPage('/TabPage')
      ZVToast.show('密码修改成功')
    },
  })
}
