/*
 * Asks on the old device for consent to a scanned login, and passes the key from the route to the
 * state that sends it. Consent leads on to the success screen, which logs this device out;
 * cancelling closes the layer without sending the key.
 */
import { AccountButton, AccountNotice, AccountPage } from '../../../common/account/account_page'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ScannedLoginState } from './scanned_login_state'

/** On the former device: lets the new one in, whose code was scanned. */
export function LDAuthPage({ args }: PageProps<'/LDAuthPage'>) {
  const state = useScreenState(() => new ScannedLoginState(args.key))
  const layer = useLayer()
  return (
    <AccountPage title="授权登录">
      <AccountNotice
        picture="icon_device_auth"
        title="新设备登录授权"
        text={'是否授权当前Lumora账号登录新设备，授权\n后，本机账号将退出'}
      />
      <AccountButton title="授权" narrow callBack={() => state.confirmLogin()} />
      <AccountButton title="取消" look="outlined" narrow callBack={() => layer.close()} />
    </AccountPage>
  )
}
