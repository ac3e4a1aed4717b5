/*
 * Holds the observable state of one handbook file and carries out its download, deletion, preview
 * and sharing. `stored` derives the state from whether the file exists, but starts nothing:
 * `download` has to be called after it. Download callbacks pass through `report`, which completes
 * the model or, on failure, deletes the record and file. `isCancelled` links the two paths, since
 * a deletion silences later callbacks.
 */
import { makeAutoObservable } from 'mobx'
import { type FileResourceType, typeOfStored } from '../../../common/file/file_resource_type'
import { HDResource } from '../../../common/file/hd_resource'
import { QorFile } from '../../../common/file/qor_file'
import { TimeUtils } from '../../../common/format/time_utils'
import { host } from '../../../host/current_host'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { QorRouter } from '../../../kit/navigation/qor_router'
import type { QorFileInfo } from '../../../sql/qor_file_info'
import { QorSQL } from '../../../sql/qor_sql'

export type FileDownload = 'downloading' | 'completed' | 'fail'

/** A handbook on this device, or on its way here. */
export class FileModel {
  fileState: FileDownload
  /** From 0 to 1. */
  progress = 0
  readonly fileInfo: QorFileInfo
  readonly fileType: FileResourceType
  /** The heading under which it stands. */
  readonly yearMonth: string
  private isCancelled = false

  constructor(fileInfo: QorFileInfo, fileState: FileDownload) {
    // "2024.03.15" gives the heading 2024年03月. A date that does not match, such as the empty one
    // of a new record, falls back to the current month.
    const [, year, month] = /^(\d{4})\.(\d\d)/.exec(fileInfo.cacheDate) ?? []
    this.fileInfo = fileInfo
    this.fileState = fileState
    this.fileType = typeOfStored(fileInfo.fileType) ?? 'unknown'
    this.yearMonth = year
      ? `${year}年${month}月`
      : TimeUtils.formatDateTimeStamp(Date.now(), 'yyyy年MM月')
    // `fileInfo` stays the plain object that was passed in, not an observable copy. The methods
    // become actions, so `report` may change state from a callback.
    makeAutoObservable(this, { fileInfo: false })
  }

  /** A record whose file is gone has to be downloaded again. */
  static async stored(fileInfo: QorFileInfo): Promise<FileModel> {
    const exists = await host().files.exists(await QorFile.effectHomeworkCachePath(fileInfo))
    return new FileModel(fileInfo, exists ? 'completed' : 'downloading')
  }

  /**
   * The address alone would not do: the same one downloaded at two moments gives two keys.
   */
  get key(): string {
    return this.fileInfo.urlPath + this.fileInfo.timesnap
  }

  /** The download outlasts the signal; only its reports end with it. */
  download(signal: AbortSignal): void {
    if (this.fileState !== 'downloading') return
    void QorFile.downloadEffectHomeworkFile(this.fileInfo, (progress, success) => {
      if (!signal.aborted && !this.isCancelled) this.report(progress, success)
    })
  }

  /** Ends its download, and removes its record and its file. Whether that has succeeded. */
  async deleteFileInfo(): Promise<boolean> {
    const { fileInfo } = this
    // Set before the cancellation, so that a failure reported because of it is dropped. Otherwise
    // `report` would show its message and start a second deletion.
    this.isCancelled = true
    QorFile.cancelDownloadEffectHomework(fileInfo.urlPath, fileInfo.timesnap)
    try {
      // The record goes first. If that throws, the file is left alone; if removing the file
      // throws, the record is already gone and the result is still false.
      await QorSQL.instance.deleteFileInfo(fileInfo)
      await host().files.remove(await QorFile.effectHomeworkCachePath(fileInfo))
      return true
    } catch {
      // After a failed download `report` has already shown a message, so this one is left out.
      if (this.fileState !== 'fail') ZVToast.show('删除失败')
      return false
    }
  }

  jumpPreview(): void {
    const { urlPath: path, fileName: name } = this.fileInfo
    void QorRouter.jumpToPageWithNavigator('/HDFilePreviewPage', {
      arguments: new HDResource({ type: 'unknown', path, name }),
    })
  }

  async shareFile(): Promise<void> {
    try {
      const path = await QorFile.effectHomeworkCachePath(this.fileInfo)
      // A file that does not exist ends this quietly; only an exception shows the message.
      if (await host().files.exists(path)) await host().files.share(path)
    } catch {
      ZVToast.show('分享失败')
    }
  }

  private report(progress: number, success: boolean): void {
    if (success) {
      this.progress = progress
      // A successful report below 1 only moves the progress; the state changes at exactly 1.
      if (progress === 1) this.fileState = 'completed'
      return
    }
    // Has to precede `deleteFileInfo`, which reads this state to decide on its own message.
    this.fileState = 'fail'
    ZVToast.show('文件下载失败，该项已移除')
    void this.deleteFileInfo()
  }
}
