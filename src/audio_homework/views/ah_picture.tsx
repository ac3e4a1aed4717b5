import { type ReactNode, useState } from 'react'
import { QorPicture } from '../../common/media/qor_picture'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../kit/frame/own_picture'
import type { HDPhoto } from '../../modules/homework/hd_photo_preview_page_state'
import './ah_picture.css'

interface AHPictureProps {
  photo: HDPhoto
  label: string
  onTap: () => void
}

/** Pictures side by side where there is room. */
export function AHPictures({ children }: { children: ReactNode }) {
  return <div className="ah-pictures">{children}</div>
}

/** A picture in a square. A placeholder stands for one that has not come; a tap asks again. */
export function AHPicture({ photo, label, onTap }: AHPictureProps) {
  const [outcome, setOutcome] = useState<{ photo: HDPhoto; status: 'shown' | 'failed' }>()
  const status = outcome?.photo === photo ? outcome.status : 'loading'
  const hasFailed = status === 'failed'
  return (
    <ZVInkWell
      // the tap that asks again must not make the picture ignore the next one
      key={String(hasFailed)}
      callBack={hasFailed ? () => setOutcome(undefined) : onTap}
      {...(!hasFailed && { label })}
      className={`ah-picture ah-picture--${status}`}
    >
      {!hasFailed && (
        <QorPicture
          source={photo}
          decoding="async"
          className="ah-picture__photo"
          onLoad={() => setOutcome({ photo, status: 'shown' })}
          onError={() => setOutcome({ photo, status: 'failed' })}
        />
      )}
      {status !== 'shown' && <OwnPicture src="images/image_placeholder.svg" alt="" width={120} />}
      {hasFailed && '图片加载失败，点击重试'}
    </ZVInkWell>
  )
}
