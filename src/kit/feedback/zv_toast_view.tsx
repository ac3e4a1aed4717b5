/*
 * Draws the messages of `ZVToast` in their order and follows each change as an observer. A
 * repeated text has a new id, so its element is made anew.
 */
import { observer } from 'mobx-react-lite'
import { ZVToast } from './zv_toast'
import { OwnPicture } from '../frame/own_picture'
import './zv_toast_view.css'

/** The short messages over everything else. Touches pass through them. */
export const ZVToastView = observer(function ZVToastView() {
  // The status element stays while empty, so that screen readers announce texts added later.
  return (
    <div className="zv-toast-view" role="status">
      {ZVToast.messages.map(({ id, text, position = 'center', icon }) => (
        <div key={id} className={`zv-toast-view__message zv-toast-view__message--${position}`}>
          {icon && <OwnPicture src={`images/toast_${icon}.svg`} alt="" width={36} height={36} />}
          <div className="zv-toast-view__text">{text}</div>
        </div>
      ))}
    </div>
  )
})
