import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import type { VideoChoice } from './video_choices'
import './vh_speed_picker.css'

/** From the popup's right edge to the tip of its pointer. */
const pointerInset = 26.5

/** The speeds or the qualities, above the button whose middle lies `fromRight` of the screen's edge. */
export function VHSpeedPicker<T>({
  choice,
  fromRight,
}: {
  choice: VideoChoice<T>
  fromRight: number
}) {
  const layer = useLayer()
  const select = (item: T) => {
    choice.onSelect(item)
    layer.close()
  }
  return (
    <div
      className="vh-speed-picker"
      role="menu"
      aria-label={choice.title}
      style={{ right: fromRight - pointerInset }}
    >
      {choice.items.map((item, at) => (
        <button
          key={at}
          type="button"
          role="menuitemradio"
          aria-checked={item === choice.selectedItem}
          onClick={() => select(item)}
        >
          {choice.label(item)}
        </button>
      ))}
    </div>
  )
}
