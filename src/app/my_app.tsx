import { ZVLoadingView } from '../kit/feedback/zv_loading_view'
import { ZVNavigatorView } from '../kit/navigation/zv_navigator_view'
import { ZVToastView } from '../kit/feedback/zv_toast_view'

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
