import { when } from 'mobx'
import { host } from '../host/current_host'
import type { CommonIncomingCalls } from '../host/host'
import { QorRouter } from '../kit/navigation/qor_router'
import type { RouteName } from '../kit/navigation/qor_routes'
import { hostRoutes } from './route_table'

type Wish = CommonIncomingCalls['openScreen']

/**
 * Opens a screen for the host app and tells it whether that was done. Only a route that says how
 * its arguments are read can be opened, and only for a user who is logged in.
 */
export async function openForHost(wish: Wish): Promise<void> {
  const opened = await open(wish).catch(() => false)
  void host().commonChannel.invoke('openScreenResult', { route: wish?.route ?? '', opened })
}

async function open(wish: Wish): Promise<boolean> {
  const route = wish?.route as RouteName
  const read = Object.hasOwn(hostRoutes, route) ? hostRoutes[route] : undefined
  if (!read) return false
  // a host may ask while the app is still starting
  await when(() => isLoggedIn() || QorRouter.find('/AccountLoginPage') !== undefined)
  const options = { arguments: (await read(wish?.arguments ?? undefined)) as undefined }
  if (!isLoggedIn()) return false
  // the route's own reader has made its arguments
  void QorRouter.jumpToPageWithNavigator(route as '/TabPage', options)
  return true
}

function isLoggedIn(): boolean {
  return QorRouter.find('/TabPage') !== undefined
}
