/*
 * Shows the user's portrait, name, school, role and courses, and offers a change of role. A tap
 * first asks the state for the roles, then opens a sheet with their names, and the chosen role
 * goes back to `state.switchRole`. The card is an observer, so what it reads from the user and the
 * state while rendering is what it follows.
 */
import { observer } from 'mobx-react-lite'
import { QorPortrait } from '../../common/people/qor_portrait'
import { CommonTextPickerSheet } from '../../common/pickers/common_text_picker_sheet'
import { DictionaryUtils } from '../../global/dictionary_utils'
import { type ZVLayer, zvNavigator } from '../../kit/navigation/zv_navigator'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVSheet } from '../../kit/sheets/zv_sheet'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../kit/frame/own_picture'
import { QorUser } from '../../model/qor_user'
import type { UserCenterPageState } from './user_center_page_state'
import './user_center_card.css'

/** Who is logged in, and as what. */
export const UserCenterCard = observer(function UserCenterCard(props: {
  state: UserCenterPageState
}) {
  const { state } = props
  // This `roleName` is the user's own and may be empty, while `state.roleName` falls back to the
  // name of the user type. The arrow therefore needs a role of the user's own, but the label does
  // not.
  const { name, schoolName, roleName } = QorUser.instance
  // Remembered so that `chooseRole` can tell, after its request, whether this screen is still on
  // top.
  const layer = useLayer()
  return (
    <section className="user-center-card">
      <OwnPicture
        src="images/icon_userinfo_bg.svg"
        alt=""
        className="user-center-card__background"
      />
      <QorPortrait name={name} size={60} />
      <div className="user-center-card__texts">
        {state.roleName && (
          <ZVSingleBtn
            callBack={state.canSwitchRole ? () => void chooseRole(state, layer) : undefined}
            nullClickGray={false}
            className="user-center-card__role"
          >
            <span className="user-center-card__role-name">
              {state.roleName}
              {roleName && (
                <OwnPicture src="images/ic_userinfo_choose_role.svg" alt="" width={8} height={6} />
              )}
            </span>
          </ZVSingleBtn>
        )}
        <h2 className="user-center-card__name">{name}</h2>
        <p className="user-center-card__text">{schoolName}</p>
        <p className="user-center-card__text">{state.courses}</p>
      </div>
    </section>
  )
})

/**
 * An empty list stands for a failed or abandoned request as well as for no roles, and opens
 * nothing.
 */
async function chooseRole(state: UserCenterPageState, layer: ZVLayer): Promise<void> {
  const roles = await state.requestUserRoles()
  // the host may have opened something else
  if (roles.length === 0 || zvNavigator.top !== layer) return
  // The sheet shows names but works with positions, so `roles` must keep its order. A current role
  // that is not in it gives -1, and the first row is preselected.
  ZVSheet.sheet(() => (
    <CommonTextPickerSheet
      title="切换角色"
      dataSource={roles.map((role) => DictionaryUtils.getRoleName(role))}
      selectedIndex={Math.max(roles.indexOf(QorUser.instance.role), 0)}
      onSelected={(index) => {
        const role = roles[index]
        if (role !== undefined) void state.switchRole(role)
      }}
    />
  ))
}
