import { OwnPicture } from '../../kit/frame/own_picture'
import './empty_view.css'

interface EmptyViewProps {
  tip: string
  picture?: string | undefined
  /** Absent: as high as the place it stands in. */
  height?: number | undefined
}

/** Stands in place of a page that has nothing to show, and says why. */
export function EmptyView({ tip, picture = 'images/empty_msg.svg', height }: EmptyViewProps) {
  return (
    <div className="empty-view" style={{ height }}>
      <OwnPicture src={picture} alt="" width={128} height={128} />
      <p className="empty-view__tip">{tip}</p>
    </div>
  )
}
