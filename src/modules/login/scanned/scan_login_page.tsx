/*
 * Asks for consent to log another client in with the scanned key. The route supplies the text to
 * show and the callback, which the state calls after the server has accepted the key.
 */
import { AccountButton, AccountNotice, AccountPage } from '../../../common/account/account_page'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { ScannedLoginState } from './scanned_login_state'

/** Logs the web site or a desktop client in, whose code was scanned. */
export function ScanLoginPage({ args }: PageProps<'/ScanLoginPage'>) {
  const state = useScreenState(() => new ScannedLoginState(args.key))
  return (
    <AccountPage title="扫码登录">
      <AccountNotice picture="icon_scanResult_computer" title={args.loginStr} />
      <AccountButton title="确认登录" narrow callBack={() => state.scanLogin(args.callBack)} />
    </AccountPage>
  )
}
