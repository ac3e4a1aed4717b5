/*
 * Draws one handbook row and turns its taps into calls on the `FileModel` or on the owner's
 * callbacks. Both components are observers, so a change in the model redraws them without new
 * props. Outside editing the row sits in a `ZVDismissible`: its `confirmDismiss` opens a promise,
 * and the delete button answers it with the outcome of the model's deletion.
 */
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { iconOf } from '../../../common/file/file_resource_type'
import { Tick } from '../../../common/icons/tick'
import { ZVDismissible } from '../../../common/list/zv_dismissible'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../../kit/frame/own_picture'
import type { FileModel } from './file_model'
import './download_cell.css'

interface DownloadCellProps {
  file: FileModel
  /** A tap chooses the row, and nothing else can be done with it. */
  editing: boolean
  isSelected: boolean
  onSelect: () => void
  onDeleted: () => void
}

export const DownloadCell = observer(function DownloadCell(props: DownloadCellProps) {
  const { file, editing, isSelected, onSelect, onDeleted } = props
  // Holds the `resolve` of the promise that `confirmDismiss` returned last. Resolving it with the
  // deletion's own promise makes the swipe wait for that result, true or false.
  const answerSwipe = useRef<(isDeleted: Promise<boolean>) => void>(undefined)
  const isDownloading = file.fileState === 'downloading'
  // Editing comes first, so a row can be chosen even while its file is downloading. Outside
  // editing such a row has no tap.
  const tap = editing ? onSelect : isDownloading ? undefined : () => file.jumpPreview()
  const row = (
    <div className="download-cell">
      <ZVInkWell
        className="download-cell__file"
        callBack={tap}
        {...(editing && { pressed: isSelected, clickGap: 0 })}
      >
        {editing && <Tick mark={isSelected} />}
        {isDownloading ? (
          <Progress file={file} />
        ) : (
          <OwnPicture src={iconOf(file.fileType)} alt="" width={28} height={28} />
        )}
        <span className="download-cell__name">{file.fileInfo.fileName}</span>
      </ZVInkWell>
      <div className="download-cell__end">
        {!isDownloading && <time>{file.fileInfo.cacheDate}</time>}
        <ZVInkWell callBack={editing || isDownloading ? undefined : () => void file.shareFile()}>
          <OwnPicture src="images/share_office.svg" alt="" width={12} height={12} />
          分享
        </ZVInkWell>
      </div>
    </div>
  )
  // Switching modes changes the root element, so React mounts the row anew.
  if (editing) return row
  return (
    <ZVDismissible
      background={
        <ZVInkWell
          className="download-cell__delete"
          callBack={() => answerSwipe.current?.(file.deleteFileInfo())}
        >
          删除
        </ZVInkWell>
      }
      confirmDismiss={() => new Promise((resolve) => (answerSwipe.current = resolve))}
      onDismissed={onDeleted}
    >
      {row}
    </ZVDismissible>
  )
})

/**
 * An observer of its own, so a step in progress redraws this part and not the whole row.
 */
const Progress = observer(function Progress({ file }: { file: FileModel }) {
  // With `pathLength` 100 a dash is as long as the percentage: progress 0.25 gives the dash `25
  // 100` and the text 25.00%.
  const percent = file.progress * 100
  return (
    <span className="download-cell__progress">
      <svg viewBox="0 0 20 20" width={20} height={20} aria-hidden>
        <circle cx={10} cy={10} r={9} />
        <circle cx={10} cy={10} r={9} pathLength={100} strokeDasharray={`${percent} 100`} />
      </svg>
      {percent.toFixed(2)}%
    </span>
  )
})
