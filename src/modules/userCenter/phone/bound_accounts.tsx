import { Fragment } from 'react'
import { QorCommonDefine } from '../../../common/qor_common_define'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'

/** The accounts that use a phone number. */
export const BoundAccounts = kind.list(
  qorModel({ user: qorModel({ username: kind.text, usertypeCode: kind.text }) }),
)
export type BoundAccounts = QorRead<typeof BoundAccounts>

/** Whether the user wants the number although these accounts have it too. */
export function mayShareNumber(
  phoneNum: string,
  accounts: BoundAccounts,
  signal: AbortSignal,
): Promise<boolean> {
  const names = accounts.map(({ user }, index) => (
    <Fragment key={user.username}>
      <span style={{ color: 'var(--dark-text-color)' }}>
        {user.username}({QorCommonDefine.userTypeCodeValueMap.get(user.usertypeCode)})
      </span>
      {index < accounts.length - 1 ? '、' : '，'}
    </Fragment>
  ))
  const message = (
    <span style={{ color: 'var(--dark-light-text-color)' }}>
      {phoneNum}已绑定账号{names}
      <br />
      若部分账号不再使用，可登录对应账号进行解绑。
    </span>
  )
  return ZVConfirm.ask({ message, right: '继续绑定', signal })
}
