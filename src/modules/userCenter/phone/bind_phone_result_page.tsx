import { AccountNotice, AccountPage } from '../../../common/account/account_page'
import type { PageProps } from '../../../kit/navigation/qor_routes'

export function BindPhoneResultPage({ args }: PageProps<'/BindPhoneResultPage'>) {
  const title = args.isExchange ? '更换绑定手机' : '绑定手机'
  return (
    <AccountPage title={title} navBackClick={args.callBack}>
      <AccountNotice picture="icon_blindphone_success" title={`您已成功${title}!`} />
    </AccountPage>
  )
}
