import { ZVLoadingView } from '../kit/zv_loading_view'
import { ZVNavigatorView } from '../kit/zv_navigator_view'
import { ZVToastView } from '../kit/zv_toast_view'

/** The application view: everything that is shown lies in here. */
export function MyApp() {
  return (
    <>
      <ZVNavigatorView />
      <ZVLoadingView />
      <ZVToastView />
    </>
  )
}
