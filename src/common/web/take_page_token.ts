import { runInAction } from 'mobx'
import { host } from '../../host/current_host'
import { kind } from '../../json/qor_model'
import { QorUser } from '../../model/qor_user'
import type { JsBridge } from './js_bridge'

/** A web page renews the login by itself, and then hands the app and its host the new token. */
export function takePageToken(bridge: JsBridge): void {
  bridge.registerHandler('nativeRefreshToken', kind.text, (sent) => {
    const newToken = sent.replaceAll('"', '')
    if (newToken === '') return
    runInAction(() => (QorUser.instance.authtoken = newToken))
    void host().routeChannel.invoke('refreshToken', { newToken })
  })
}
