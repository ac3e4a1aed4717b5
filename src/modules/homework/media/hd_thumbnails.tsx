import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { QorFile } from '../../../common/file/qor_file'
import { ThumbnailPicture } from '../../../common/media/thumbnail_picture'
import { QorCommonUiSetting } from '../../../common/page/qor_common_ui_setting'
import { ZVInkWell, type ZVInkWellProps } from '../../../kit/buttons/zv_ink_well'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { HDPhotoPreviewPage } from '../hd_photo_preview_page'
import type { HDPhoto } from '../hd_photo_preview_page_state'
import './hd_thumbnails.css'

interface HDThumbnailsProps {
  urls: readonly string[]
  columns?: number
  /** Whether the whole pictures can be turned. Absent: yes. */
  canRota?: boolean
  /** In place of the viewer. */
  onTap?: (url: string) => void
}

/** Thumbnails; a tap shows the whole pictures. */
export function HDThumbnails({ urls, columns, canRota = true, onTap }: HDThumbnailsProps) {
  if (urls.length === 0) return null
  return (
    <PictureGrid gap={12} columns={columns}>
      {urls.map((url, index) => (
        <HDThumbnail
          key={url}
          label={`图片${index + 1}`}
          callBack={() => (onTap ? onTap(url) : previewPictures(urls, index, undefined, canRota))}
        >
          <ThumbnailPicture url={QorFile.thumbnailUrl(url)} />
        </HDThumbnail>
      ))}
    </PictureGrid>
  )
}

/** A square that its picture fills. */
export function HDThumbnail(props: Omit<ZVInkWellProps, 'className'>) {
  return <ZVInkWell {...props} className="hd-thumbnail" />
}

export const PictureGrid = observer(function PictureGrid(props: {
  gap: number
  /** Absent: as many as an ordinary grid has. */
  columns?: number | undefined
  children: ReactNode
}) {
  const { columns = QorCommonUiSetting.instance.rowCount } = props
  const gridTemplateColumns = `repeat(${columns}, minmax(0, 1fr))`
  return (
    <div style={{ display: 'grid', gridTemplateColumns, gap: props.gap }}>{props.children}</div>
  )
})

/** With `drawFunc` the viewer offers the red pen. */
export function previewPictures(
  images: readonly HDPhoto[],
  index: number,
  drawFunc?: (index: number) => void,
  canRota = true,
): void {
  void QorRouter.fadeJump(() => (
    <HDPhotoPreviewPage images={images} index={index} drawFunc={drawFunc} canRota={canRota} />
  ))
}
