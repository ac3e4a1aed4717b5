import { ZVNavigatorView } from '../kit/zv_navigator_view'

/** The application view: everything that is shown lies in here. */
export function MyApp() {
  return <ZVNavigatorView />
}
