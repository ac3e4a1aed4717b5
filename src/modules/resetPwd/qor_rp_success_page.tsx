import { AccountNotice, AccountPage } from '../../common/account/account_page'
import { after } from '../../kit/life/lifetime'
import { useScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { PageProps } from '../../kit/navigation/qor_routes'

/** Says that the password is reset, and returns by itself to where the reset began. */
export function QorRPSuccessPage({ args }: PageProps<'/QorRPSuccessPage'>) {
  const goBack = () => QorRouter.popToPage(args)
  useScreenState(() => ({ open: (signal: AbortSignal) => after(3000, goBack, signal) }))
  return (
    <AccountPage title="重置密码" navBackClick={goBack}>
      <AccountNotice picture="icon_forgetpwd_success" title="密码重置成功!" />
    </AccountPage>
  )
}
