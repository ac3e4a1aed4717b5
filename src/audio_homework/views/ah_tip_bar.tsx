import { OwnPicture } from '../../kit/frame/own_picture'
import './ah_tip_bar.css'

/** The strip above a homework that says where it stands. Nothing for an empty tip. */
export function AHTipBar({ tip, isWarning = true }: { tip: string; isWarning?: boolean }) {
  if (tip === '') return null
  return (
    <p className={`ah-tip-bar ${isWarning ? '' : 'ah-tip-bar--confirming'}`}>
      <OwnPicture
        src={`images/audio_tip${isWarning ? '' : '_green'}.svg`}
        alt=""
        width={14}
        height={14}
      />
      {tip}
    </p>
  )
}
