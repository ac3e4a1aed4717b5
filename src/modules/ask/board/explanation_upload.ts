/*
 * Offers a finished film for upload until it is registered, given up or dropped. offer runs the
 * dialog loop, and each round calls send, which stores the file, measures its length and registers
 * the stored address. The instance keeps the address and the creation time between rounds, so a
 * retry resumes after the storage step. The registration also carries a check that searches the
 * user's video list for the film.
 */
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { QorFile } from '../../../common/file/qor_file'
import { VideoUtils } from '../../../common/media/video_utils'
import { OssManager } from '../../../common/upload/oss_manager'
import { kind, qorModel } from '../../../json/qor_model'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVLoading, type ZVWait } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { answerInTime } from '../../../kit/life/answer_in_time'
import { QorUser } from '../../../model/qor_user'
import { ask, type QorAnswer } from '../../../net/ask'
import { QorResourcesNet } from '../../../net/qor_resources_net'
import { silent } from '../../../net/qor_sender'
import { shows, type Truth, write } from '../../../net/write'
import type { RecordBoardData } from './board_arguments'

/** `failed`: worth another try. */
type Outcome = 'done' | 'failed' | 'dropped'

const uploading = '上传中...'

/** The way of a finished film into the library of explanations. */
export class ExplanationUpload {
  /** Once the film is stored, a further try only registers it. */
  private url: string | undefined
  /** Every try sends the same record, by which it is known again. */
  private readonly createTime = Date.now()
  private readonly path: string
  private readonly data: RecordBoardData
  private readonly signal: AbortSignal

  constructor(path: string, data: RecordBoardData, signal: AbortSignal) {
    this.path = path
    this.data = data
    this.signal = signal
  }

  /**
   * Asks, and after each failure asks again. Whether the film is in the library: then the device keeps
   * no copy.
   */
  async offer(): Promise<boolean> {
    const { signal } = this
    while (
      await ZVConfirm.ask({ message: '视频已录制完成', left: '放弃', right: '上传', signal })
    ) {
      const outcome = await ZVLoading.during((wait) => this.send(wait), { text: uploading, signal })
      if (outcome === 'done') void QorFile.discard(this.path)
      // A failed try alone goes back to the dialog. A dropped one returns false, and the file is
      // not discarded then.
      if (outcome !== 'failed') return outcome === 'done'
    }
    return false
  }

  private async send(wait: ZVWait): Promise<Outcome> {
    // An upload that gives undefined leaves the field open, so the next try stores the file again.
    this.url ??= await this.store(wait)
    if (!this.url) return this.tell('上传失败,请稍后再试', 'failed')
    const duration = await answerInTime(VideoUtils.getVideoDuration(this.path), 30_000)
    // Without a length the film is dropped and not failed, which ends the loop in offer: the user
    // is not asked again.
    if (duration === undefined) return this.tell('录屏失败', 'dropped')
    // Storing and measuring take time, and a page that has ended meanwhile registers nothing.
    return this.signal.aborted ? 'dropped' : this.uploadVideos(this.url, duration)
  }

  private async store(wait: ZVWait): Promise<string | undefined> {
    // The progress is capped, so the bar is not full while the registration is still to come: 50
    // of 200 sent gives 0.25, and 200 of 200 gives 0.99 instead of 1. showToast is off because
    // send tells of the failure itself.
    const urls = await OssManager.uploadFiles_v2({
      files: [this.path],
      ossPrefixType:
        this.data.resourceSource === 'EXAM_CENTER' ? 'EXAM_CENTER' : 'CLASSWORK_CENTER',
      resourceType: 'VIDEO',
      suffix: 'mp4',
      onSendProgressList: [(sent, total) => wait.tell(uploading, Math.min(sent / total, 0.99))],
      showToast: false,
    })
    return urls?.[0]
  }

  private async uploadVideos(content: string, duration: number): Promise<Outcome> {
    const { userId, userName, examPaperId, resourceSource, totalSeq } = this.data
    const sender = QorResourcesNet.uploadVideo({
      content,
      createTime: this.createTime,
      createUserId: userId,
      createUserName: userName,
      duration: String(duration),
      exampaperId: examPaperId,
      resourceSource,
      totalSeq,
    })
    const { signal } = this
    // Lets write find out from the library whether the film was registered. It is matched by its
    // stored address.
    const isDone = () => isInLibrary(content, resourceSource, signal)
    return (await write(sender, kind.nothing, { signal, isDone })).status
  }

  private tell(message: string, outcome: Outcome): Outcome {
    // After the page has ended no message appears, but the outcome is still returned so that offer
    // can finish.
    if (!this.signal.aborted) ZVToast.show(message)
    return outcome
  }
}

const Stored = pageOf(qorModel({ url: kind.text }))

/** Whether this film is among the user's explanations. */
async function isInLibrary(
  url: string,
  source: string,
  signal: AbortSignal,
): Promise<QorAnswer<Truth>> {
  // The search covers the current term and semester. Where there is none, year 0 and null times
  // are sent.
  const semester = QorUser.instance.getCurrentSemester()
  const filter = {
    classId: '',
    grade: null,
    subject: '',
    keyword: '',
    source,
    year: QorUser.instance.getCurrentTerm()?.year ?? 0,
    semester: semester?.semester ?? '',
    startTime: semester?.startDatetime ?? null,
    endTime: semester?.endDatetime ?? null,
  }
  const library = new QorRefreshListPages((pageNum) => {
    const params = { ...filter, pageNum, pageSize: 20 }
    const sender = QorResourcesNet.post_resources_question_video_teacherVideoList(params)
    return ask(silent(sender), Stored, signal)
  })
  // A film that was found counts as true; a search that ends with undefined counts as false.
  return shows(
    library.find((film) => pathOf(film.url) === pathOf(url)),
    (film) => film !== undefined,
  )
}

/** The storage may name its files under another server, or with a signature. */
function pathOf(url: string): string {
  // Cuts the scheme and host at the front, and everything from the first ? or # on. Thus
  // /v/1.mp4?s=2 and /v/1.mp4 both give /v/1.mp4 and are taken for the same film.
  return url.replaceAll(/^https?:\/\/[^/]*|[?#].*$/g, '')
}
