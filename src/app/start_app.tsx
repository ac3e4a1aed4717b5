import { host } from '../host/current_host'
import { ignoreHeldEnter } from '../kit/buttons/ignore_held_enter'
import { endGlides } from '../kit/frame/end_glides'
import { followKeyboard } from '../kit/frame/resting_window'
import { followKeys } from '../kit/frame/focus_frame'
import { keepOwnPictures } from '../kit/frame/own_picture'
import { followCompositions } from '../kit/life/end_composition'
import { followTyping } from '../kit/life/unsent_work'
import { zvNavigator } from '../kit/navigation/zv_navigator'
import { ZVNetConfig } from '../net/zv_net_config'
import { configRouter, fetchLikelyPages } from './config_router'
import { offerInspection } from './inspection'
import { MyHomePage } from './my_home_page'
import { followMissingCode } from './new_build'

/** Filled by the build; see vite.config.ts. */
declare const ownPictures: Record<string, string>

/** Everything that has to stand before the first view is drawn. */
export function startApp(): void {
  keepOwnPictures(ownPictures)
  configRouter()
  configNet()
  offerInspection()
  followCompositions()
  followTyping()
  followMissingCode()
  followKeyboard()
  followKeys()
  endGlides()
  ignoreHeldEnter()
  host().onBackKey(() => zvNavigator.back())
  zvNavigator.push({
    kind: 'page',
    name: '/MyHomePage',
    transition: 'own',
    duration: 0,
    build: () => <MyHomePage />,
  })
  // while the start waits for the server, or the login screen for the user
  requestIdleCallback(fetchLikelyPages)
}

function configNet(): void {
  ZVNetConfig.instance.tokenRefreshUrl = 'usercenter/nnauth/user/token/refresh'
  ZVNetConfig.instance.ignoreToastCode = ['AUTH_EXPIRED', 'AUTH_ANOTHERNEW', 'AUTH_INVALID']
}
