import { useEffect, useRef, useState } from 'react'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import type { HDPhoto } from '../../modules/homework/hd_photo_preview_page_state'
import './ah_picture.css'

interface AHPictureProps {
  photo: HDPhoto
  label: string
  onTap: () => void
}

/** A picture in a square. A placeholder stands for one that has not come. */
export function AHPicture({ photo, label, onTap }: AHPictureProps) {
  const image = useRef<HTMLImageElement>(null)
  const [loaded, setLoaded] = useState<HDPhoto>()
  useEffect(() => {
    const address = typeof photo === 'string' ? photo : URL.createObjectURL(photo)
    if (image.current) image.current.src = address
    return () => URL.revokeObjectURL(address)
  }, [photo])
  return (
    <ZVInkWell
      callBack={onTap}
      label={label}
      className={`ah-picture ${loaded === photo ? '' : 'ah-picture--absent'}`}
    >
      <img ref={image} alt="" decoding="async" onLoad={() => setLoaded(photo)} />
      {loaded !== photo && <img src="images/image_placeholder.svg" alt="" />}
    </ZVInkWell>
  )
}
