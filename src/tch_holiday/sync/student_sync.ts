/*
 * Asks the server whether a holiday homework's students are out of date and, once the teacher
 * agrees, has them synced. check() comes first: it stores the signal that the later dialog, write
 * and questions use, and sets the flag the banner reads. sync() then confirms, writes under a
 * loading overlay, clears the flag and calls onSynced. Homework without a holiday task leaves both
 * at once.
 */
import { makeAutoObservable } from 'mobx'
import type { QorId } from '../../json/qor_json'
import { kind } from '../../json/qor_model'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { Once } from '../../kit/life/once'
import { ask, valueOf } from '../../net/ask'
import { QorHomeworkNet } from '../../net/qor_homework_net'
import { shows, write } from '../../net/write'

export interface SyncedHomework {
  homeworkId: QorId
  /** Absent: ordinary homework, whose students are never out of date. */
  holidayTaskId: QorId | undefined
  type: string | undefined
}

/** Whether students have joined since a holiday homework was given, and taking them in. */
export class StudentSync {
  needSyncStudents = false
  private readonly syncing = new Once()
  private readonly homework: SyncedHomework
  private readonly onSynced: () => void
  private signal: AbortSignal | undefined

  constructor(homework: SyncedHomework, onSynced: () => void) {
    this.homework = homework
    this.onSynced = onSynced
    makeAutoObservable<StudentSync, 'homework' | 'onSynced' | 'signal'>(this, {
      homework: false,
      onSynced: false,
      signal: false,
    })
  }

  async check(signal: AbortSignal): Promise<void> {
    this.signal = signal
    if (this.homework.holidayTaskId === undefined) return
    // Only an exact true raises the flag; any other value lowers it.
    this.setNeed(valueOf(await this.askNeed()) === true)
  }

  async sync(): Promise<void> {
    const { signal } = this
    const { homeworkId, holidayTaskId, type } = this.homework
    if (holidayTaskId === undefined) return
    await this.syncing.run(async () => {
      const question = { message: '确定同步本作业学生数据', left: '再想想', right: '确认同步' }
      // Declining ends the run here, before anything is sent, and the flag stays up.
      if (!(await ZVConfirm.ask({ ...question, barrierDismissible: true, signal }))) return
      const sender = QorHomeworkNet.put_teacher_homework_monitoring_syncStudents(
        homeworkId,
        holidayTaskId,
        type,
      )
      // Lets the write find out from the server whether it took effect: a need that is no longer
      // true counts as done.
      const isDone = () => shows(this.askNeed(), (need) => need !== true)
      const sent = write(sender, kind.nothing, { signal, isDone })
      const answer = await ZVLoading.during(sent, { signal })
      // After a failure the need is asked again, so the flag follows what the server now says.
      // This is not awaited, and onSynced is not called.
      if (answer.status === 'failed' && signal) void this.check(signal)
      if (answer.status !== 'done') return
      this.setNeed(false)
      this.onSynced()
    })
  }

  /**
   * The 0 only fills the parameter's type: check() and sync() have both returned before this when
   * there is no holiday task.
   */
  private askNeed() {
    const { homeworkId, holidayTaskId = 0, type } = this.homework
    const sender = QorHomeworkNet.get_teacher_homework_monitoring_checkRequireSyncStudents(
      homeworkId,
      holidayTaskId,
      type,
    )
    return ask(sender, kind.any, this.signal)
  }

  private setNeed(need: boolean): void {
    this.needSyncStudents = need
  }
}
