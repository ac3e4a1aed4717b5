/*
 * Reads the students of a class for one homework and, once the user agrees, sends those pending to
 * the server's check. `open` has to come first: it sets the signal that ties the load, the dialogs
 * and the writes to the life of the screen. `checkOne` and `checkAll` differ only in whom they
 * name; both go through `check`, after which the list is read again and gives the rows their new
 * states.
 */
import { QorLoad } from '../../common/load/qor_load'
import { type Change, ScreenWriter } from '../../common/load/screen_writer'
import { host } from '../../host/current_host'
import { type QorId, QorJson } from '../../json/qor_json'
import { kind } from '../../json/qor_model'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { RouteArguments } from '../../kit/navigation/qor_routes'
import { ask } from '../../net/ask'
import { HMNet } from '../../net/hm_net'
import { haveBecome, shows } from '../../net/write'
import { AiCheckStuInfo } from './ai_check_stu_info'

const checking = '检查中...'

/** The students of one class, whose photos the teacher sends to the server's check. */
export class TchAiCheckListPageState implements ScreenState {
  readonly students = new QorLoad((_: void, signal) => {
    const sender = HMNet.getScheduleAiStuList(this.classId, this.homeworkId)
    const read = kind.required(kind.whole(AiCheckStuInfo))
    return ask({ ...sender, unreadableText: '加载失败' }, read, signal)
  })
  private readonly homeworkId: QorId
  private readonly classId: QorId
  /**
   * Both functions read their fields when called, not here, which matters for `signal`: it is set
   * only in `open`.
   */
  private readonly writer = new ScreenWriter(
    () => [this.students],
    () => ZVLoading.whileReading(this.students.reload(), { text: checking, signal: this.signal }),
  )
  private signal: AbortSignal | undefined

  constructor({ homeworkId, classId }: RouteArguments['/TchAiCheckListPage']) {
    this.homeworkId = idOf(homeworkId)
    this.classId = idOf(classId)
  }

  get pending(): AiCheckStuInfo[] {
    // Derived from the list, so it is empty before the first answer and follows each reload
    // without any upkeep.
    return this.students.value?.filter(({ state }) => state === 'pending') ?? []
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.writer.endWith(signal)
    this.students.endWith(signal)
    // An id of 0 is one that couldn't be read. Setting an empty list then shows the empty view
    // instead of waiting for a load that never starts.
    if (this.homeworkId > 0 && this.classId > 0) void this.students.start()
    else this.students.set([])
  }

  checkOne(student: AiCheckStuInfo): Promise<void> {
    return this.check([student], student.stuName, '检查作业')
  }

  checkAll(): Promise<void> {
    return this.check(this.pending, `${this.pending.length}个学生`, '批量检查')
  }

  showPhotos({ stuName, imgMarkInfo }: AiCheckStuInfo): void {
    if (imgMarkInfo.length === 0) {
      ZVToast.show('暂无详情数据')
      return
    }
    void QorRouter.jumpToPageWithNavigator('/TchAiCheckDetailPage', {
      arguments: { stuName, imgMarkInfo },
    })
  }

  private async check(students: AiCheckStuInfo[], who: string, right: string): Promise<void> {
    const { signal } = this
    const answer = await this.writer.run(
      async () => {
        // The tip and the question are asked inside the write, so another tap while one of them is
        // open doesn't send a second request.
        await this.showFirstTip()
        const question = { message: `确认将${who}进行作业检查`, left: '再想想', right }
        // Declining returns `false` in place of a change, so nothing is sent.
        if (!(await ZVConfirm.ask({ ...question, barrierDismissible: true, signal }))) return false
        return this.changeFor(students)
      },
      { about: students, text: checking },
    )
    if (answer?.status === 'done') ZVToast.show('已提交检查', { icon: 'success' })
    // When the outcome is unknown no failure is told here, since the check may have begun all the
    // same.
    if (answer?.status === 'failed' && !answer.isUnknown)
      ZVToast.show('检查失败', { icon: 'failure' })
  }

  private changeFor(students: AiCheckStuInfo[]): Change {
    const stuIds = students.map(({ stuId }) => stuId)
    const sender = HMNet.aiCheck(this.classId, this.homeworkId, stuIds)
    const areChecked = haveBecome<AiCheckStuInfo>({
      meant: students,
      idOf: ({ stuId }) => stuId,
      // Leaving `pending` is enough. A check that has only been started reads `other`, and waiting
      // for `finished` would take it for one not sent.
      isSo: ({ state }) => state !== 'pending',
    })
    // Success is judged by a fresh list, which also brings the table up to date.
    return { sender, isDone: () => shows(this.students.reload(), areChecked) }
  }

  /** A device that can't remember it shows it again. */
  private async showFirstTip(): Promise<void> {
    const { signal } = this
    const { preferences } = host()
    // With both ids in the key, the tip is remembered for each homework and class separately.
    const key = `ai_check_first_tip_shown_${this.homeworkId}_${this.classId}`
    if ((await preferences.get(key).catch(() => false)) === true) return
    const message = '受学生拍照质量影响，检查结果可能存在偏差，仅供参考'
    await ZVConfirm.tell({ message, right: '我知道了', signal })
    // If the screen ended while the tip was open, the user may not have read it, so it isn't
    // remembered.
    if (!signal?.aborted) await preferences.set(key, true).catch(() => {})
  }
}

function idOf(given: QorId | string): QorId {
  // Takes digits only: '123' is read as an id, while '12.0' and '-3' give 0, which `open` refuses.
  return /^\d+$/.test(String(given)) ? QorJson.id(String(given)) : 0
}
