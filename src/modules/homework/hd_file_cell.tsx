import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { iconOf } from '../../common/file/file_resource_type'
import type { HDResource } from '../../common/file/hd_resource'
import { previewDownloaded } from '../../common/file/preview_downloaded'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { ZVRing } from '../../kit/feedback/zv_ring'
import { Once } from '../../kit/life/once'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../../kit/frame/own_picture'
import './hd_file_cell.css'

interface HDFileCellProps {
  resource: HDResource
  borderColor?: string
  /** After the file's name. */
  note?: string
  /** What follows a download, whole or not, in place of the preview. */
  open?: (resource: HDResource) => void
}

/** The row of a document: it downloads the file, and then opens it. */
export const HDFileCell = observer(function HDFileCell(props: HDFileCellProps) {
  const { resource, borderColor, note, open = previewDownloaded } = props
  const layer = useLayer()
  const [downloading] = useState(() => new Once())
  const download = async () => {
    await resource.fetchCopy()
    // the download goes on when the list is left, but then it disturbs no other screen
    if (resource.download ? zvNavigator.top === layer : layer.isLive) open(resource)
  }
  return (
    <div className="hd-file-cell" style={{ borderColor }} role="group" aria-label={resource.name}>
      <OwnPicture className="hd-file-cell__icon" src={iconOf(resource.type)} alt="" />
      <span className="hd-file-cell__name">
        {resource.name}
        {note}
      </span>
      <div className="hd-file-cell__action">
        {resource.download ? (
          <ZVSingleBtn callBack={() => open(resource)}>打开</ZVSingleBtn>
        ) : downloading.isRunning ? (
          <ZVRing />
        ) : (
          <ZVSingleBtn callBack={() => void downloading.run(download)} label="下载">
            <OwnPicture src="images/homeworkDetail_download.svg" alt="" width={18} height={18} />
          </ZVSingleBtn>
        )}
      </div>
    </div>
  )
})
