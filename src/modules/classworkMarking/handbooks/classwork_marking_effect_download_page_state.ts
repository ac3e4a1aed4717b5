/*
 * Joins the handbooks still on their way with those recorded in the database and groups them by
 * month. open first gathers the incoming files and starts them, and only then the load, whose
 * result puts them ahead of the stored ones. Selection and removal are kept in sets beside the
 * loaded list, so the rows, the sections and the selection are all worked out from these when they
 * are read.
 */
import { makeAutoObservable } from 'mobx'
import { QorFile } from '../../../common/file/qor_file'
import { QorLoad } from '../../../common/load/qor_load'
import { Once } from '../../../kit/life/once'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorUser } from '../../../model/qor_user'
import { done, type QorAnswer } from '../../../net/ask'
import type { QorFileInfo } from '../../../sql/qor_file_info'
import { QorSQL } from '../../../sql/qor_sql'
import { FileModel } from './file_model'

interface SectionModel {
  yearMonth: string
  files: FileModel[]
}

/** The handbooks that the user has downloaded, month by month. */
export class ClassworkMarkingEffectDownloadPageState implements ScreenState {
  /** Newest first. */
  readonly records = new QorLoad((_: void, signal) => this.readRecords(signal))
  editing = false
  private readonly chosen = new Set<FileModel>()
  private readonly removed = new Set<FileModel>()
  /** On their way here, newest first. */
  private incoming: FileModel[] = []
  private readonly asked: readonly QorFileInfo[]
  private readonly deleting = new Once()

  constructor(asked: readonly QorFileInfo[]) {
    // At most one file is taken, even if more are handed in.
    this.asked = asked.slice(0, 1)
    // Neither field is drawn directly: asked never changes, and incoming is set before the load
    // that reads it.
    makeAutoObservable<ClassworkMarkingEffectDownloadPageState, 'incoming' | 'asked'>(this, {
      incoming: false,
      asked: false,
    })
  }

  /** The oldest month first. */
  get sections(): SectionModel[] {
    const { files } = this
    // Sorting as text gives the order of time because the month has two digits: 2026年03月 comes
    // before 2026年05月. The Set leaves one section for each month.
    return [...new Set(files.map(({ yearMonth }) => yearMonth))].toSorted().map((yearMonth) => ({
      yearMonth,
      files: files.filter((file) => file.yearMonth === yearMonth),
    }))
  }

  get selected(): FileModel[] {
    // Goes through the visible files, so a chosen one that has since failed or been dropped is
    // neither counted nor deleted.
    return this.files.filter((file) => this.chosen.has(file))
  }

  private get files(): FileModel[] {
    const all = this.records.value ?? []
    return all.filter((file) => file.fileState !== 'fail' && !this.removed.has(file))
  }

  open(signal: AbortSignal): void {
    const running = QorFile.runningEffectDownloads().toReversed()
    // one that is asked for again comes once
    const isNew = ({ urlPath }: QorFileInfo) => !running.some((one) => one.urlPath === urlPath)
    // The file asked for goes in front as the newest, unless a running download has the same
    // urlPath; then that one stands for it.
    this.incoming = [...this.asked.filter(isNew), ...running].map(
      (info) => new FileModel(info, 'downloading'),
    )
    for (const file of this.incoming) file.download(signal)
    // Has to come after incoming is set, since readRecords merges it into the result.
    void this.records.endWith(signal).start()
  }

  beginEditing(): void {
    this.editing = true
  }

  cancelEditing(): void {
    this.editing = false
    this.chosen.clear()
  }

  toggle(file: FileModel): void {
    // delete returns true if the file was chosen, so a single call both tests and removes.
    if (!this.chosen.delete(file)) this.chosen.add(file)
  }

  /** Takes the row of a deleted file away. */
  drop(file: FileModel): void {
    this.removed.add(file)
  }

  async deleteSelected(): Promise<void> {
    await this.deleting.run(async () => {
      // Deletes one after another and drops a row only on success. The selection is read once when
      // the loop starts, so dropping rows on the way skips none.
      for (const file of this.selected) if (await file.deleteFileInfo()) this.drop(file)
    })
  }

  private async readRecords(signal: AbortSignal): Promise<QorAnswer<FileModel[]>> {
    const infos = await QorSQL.instance.queryAllFileInfos(QorUser.instance.username)
    // cacheDate is compared as text, newest first. For equal dates timesnap decides as a number,
    // so 10 comes before 9, which a comparison of texts would turn round.
    const newestFirst = infos.toSorted(
      (one, other) =>
        other.cacheDate.localeCompare(one.cacheDate) ||
        Number(other.timesnap) - Number(one.timesnap),
    )
    const stored = await Promise.all(newestFirst.map((info) => FileModel.stored(info)))
    // a quick download is among the records already
    const earlier = stored.filter(({ key }) => !this.incoming.some((one) => one.key === key))
    // Stored files are asked for as well, so a record whose file has gone missing is fetched
    // again.
    for (const file of earlier) file.download(signal)
    return done([...this.incoming, ...earlier])
  }
}
