/*
 * Carries out the changes a user makes to a question's videos: it asks or checks first, sends the
 * change, and keeps the shown list in step. Each change goes through `write`, which shows the
 * loading indicator and keeps two changes from running together. Order, deletion and replacement
 * send the whole list through `save`; a rename has a request of its own. `open` must come first,
 * because the signal it brings governs the requests and dialogs.
 */
import { runInAction } from 'mobx'
import { QorCameraAsset } from '../../../../common/device/qor_camera_asset'
import { VideoProcessor } from '../../../../common/media/video_utils'
import { host } from '../../../../host/current_host'
import type { HostFile } from '../../../../host/services/host_files'
import { kind } from '../../../../json/qor_model'
import { ZVConfirm } from '../../../../kit/alerts/zv_confirm'
import { ZVDialog } from '../../../../kit/alerts/zv_dialog'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { Once } from '../../../../kit/life/once'
import { ask } from '../../../../net/ask'
import type { ZVNetSender } from '../../../../net/zv_net_sender'
import type { VideoModel } from '../../../ask/model/video_model'
import { RenameDialog } from '../../../ask/views/rename_dialog'
import { AnswerQuestionVideoParams, UploadCredentials } from './answer_question_video_params'
import type { AnswerVideoTask, SavedVideo } from './answer_video_task'
import type { QuestionModel } from './section_model'

const orderFailed = '更新顺序失败，请检查网络'

/**
 * Reorders, renames, deletes and replaces the videos of a question. A save sends the whole list, so
 * every change goes into the list at once: the reload after it may fail.
 */
export class AnswerVideoEditor {
  /**
   * Shared by all four changes. Two reorders started together lead to one save, so a list computed
   * from an outdated state cannot overwrite a newer one.
   */
  private readonly writing = new Once()
  /**
   * Aborted from the start, so nothing counts as live until `open` supplies the screen's signal.
   */
  private signal = AbortSignal.abort()
  private readonly task: AnswerVideoTask
  private readonly reload: () => Promise<unknown>

  constructor(task: AnswerVideoTask, reload: () => Promise<unknown>) {
    this.task = task
    this.reload = reload
  }

  open(signal: AbortSignal): void {
    this.signal = signal
  }

  /** `to`: the place that the video has afterwards. */
  async reorder(question: QuestionModel, from: number, to: number): Promise<void> {
    // The old array is left untouched by `toSpliced`, which is why it can be put back after a
    // failure.
    const previous = question.videos
    const moved = previous[from]
    // A `from` of -1, for an unknown video, finds nothing and ends here. An unmoved video causes
    // no request.
    if (!moved || from === to) return
    await this.write(async () => {
      // Shown before the save. Moving 0 to 2 in a, b, c first leaves b, c and then inserts a at 2:
      // b, c, a.
      setVideos(question, previous.toSpliced(from, 1).toSpliced(to, 0, moved))
      if (!(await this.save(question, question.videos, orderFailed))) setVideos(question, previous)
    })
  }

  renameVideoModel(question: QuestionModel, video: VideoModel): void {
    const confirm = (title: string) => {
      // Another video's title is refused and the dialog stays open for a new try. The unchanged
      // title passes, closes the dialog and sends nothing.
      if (title !== video.title && question.videos.some((one) => one.title === title)) {
        ZVToast.show('视频标题重复, 请重新输入')
        return
      }
      dialog.close()
      if (title !== video.title) void this.write(() => this.rename(question, video, title))
    }
    const dialog = ZVDialog.show(() => (
      <RenameDialog initialName={video.title} onConfirm={confirm} />
    ))
  }

  async deleteVideoModel(question: QuestionModel, { videoId }: VideoModel): Promise<void> {
    const agrees = await ZVConfirm.ask({
      message: '该操作不可逆，确定删除视频？',
      left: '再想想',
      right: '确定删除',
      signal: this.signal,
    })
    // Computed after the answer, so it starts from the list as it is by then. Equal lengths mean
    // the video has already gone.
    const remaining = question.videos.filter((one) => one.videoId !== videoId)
    if (!agrees || remaining.length === question.videos.length) return
    await this.write(async () => {
      // Unlike a new order, a deletion is shown only after the save, so a failure leaves nothing
      // to restore.
      if (await this.save(question, remaining, '删除失败，请检查网络'))
        setVideos(question, remaining)
    })
  }

  async reUploadViewModel(question: QuestionModel, video: VideoModel): Promise<void> {
    const picked = async ([file]: HostFile[]) => {
      if (!file) return
      // Measures the picked file, before compression. A file of exactly the limit passes.
      if (file.size > AnswerQuestionVideoParams.maxVideoSize) {
        ZVToast.show('视频最大不超过500M，请重新选择')
      } else await this.write(() => this.replace(question, video, file.path))
    }
    await QorCameraAsset.assetImages(picked, 1, { onlyVideo: true, signal: this.signal })
  }

  private async rename(question: QuestionModel, video: VideoModel, title: string) {
    const sender = this.task.renameSender(video.videoId, title)
    if (!(await this.send(sender, '重命名失败，请检查网络'))) return
    setVideos(question, replaced(question, video, { title }))
    await this.reload()
  }

  private async replace(question: QuestionModel, video: VideoModel, path: string) {
    const uploaded = await this.upload(path)
    // The host's upload is not given the signal and may finish after the screen has closed.
    if (!uploaded || this.signal.aborted) return
    // `oldVideoId` goes only into the request. The list kept below does without it, or the next
    // save would name the replaced video again.
    const items = replaced(question, video, { ...uploaded, oldVideoId: video.videoId })
    if (!(await this.save(question, items, orderFailed))) return
    setVideos(question, replaced(question, video, uploaded))
    await this.reload()
  }

  /** Undefined: the file has not arrived, and the user knows. */
  private async upload(path: string): Promise<Partial<VideoModel> | void> {
    const filePath = await VideoProcessor.compressVideo(path)
    if (filePath === undefined) return tell('视频转换失败')
    const oriFileName = filePath.slice(filePath.lastIndexOf('/') + 1)
    // Drops the last extension only: "a.b.mp4" becomes "a.b". A name such as ".mp4" stays whole,
    // since a character must precede the dot.
    const title = oriFileName.replace(/(?<=.)\.[^.]*$/, '')
    const sender = AnswerQuestionVideoParams.generateUploadSender(oriFileName, title)
    const credentials = await ask(sender, UploadCredentials, this.signal)
    if (credentials.status === 'failed') tell('获取凭证失败，请检查网络')
    // Any outcome other than a failure ends without a message.
    if (credentials.status !== 'done') return undefined
    return host()
      .commonChannel.invoke('ossUploadVideo', { ...credentials.value, filePath })
      .then(
        () => ({ videoId: credentials.value.videoId, title, oriFileName }),
        () => tell('视频上传失败，请重试'),
      )
  }

  private write(work: () => Promise<void>): Promise<void> {
    return this.writing.run(() => ZVLoading.during(work, { signal: this.signal }))
  }

  private save(question: QuestionModel, videos: readonly SavedVideo[], failure: string) {
    return this.send(this.task.generateSaveSender(videos, question), failure)
  }

  /**
   * True only if the server accepted the request. Only a failure is told to the user.
   */
  private async send(sender: ZVNetSender, failure: string): Promise<boolean> {
    const { status } = await ask(sender, kind.nothing, this.signal)
    if (status === 'failed') tell(failure)
    return status === 'done'
  }
}

function replaced(question: QuestionModel, video: VideoModel, change: Partial<SavedVideo>) {
  // Builds new objects and matches by id, so it still finds the video after an earlier change has
  // replaced its object.
  return question.videos.map((one) => (one.videoId === video.videoId ? { ...one, ...change } : one))
}

function setVideos(question: QuestionModel, videos: VideoModel[]): void {
  // Callers get here after an `await`, where an enclosing action would no longer apply.
  runInAction(() => (question.videos = videos))
}

function tell(text: string): void {
  ZVToast.show(text, { position: 'bottom' })
}
