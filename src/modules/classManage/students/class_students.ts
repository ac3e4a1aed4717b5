/*
 * Loads a class's students page by page and carries out the two actions on a single row, editing
 * and resetting the password. The class page and the search page each hold a ClassStudents of
 * their own and must call open first, which gives the list, the event and the password reset their
 * signal. An edit is announced on the event bus, so both tables renew themselves.
 */
import { pageOf, QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { kind } from '../../../json/qor_model'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVEvent, ZVEventBus } from '../../../kit/events/zv_event_bus'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import { ask } from '../../../net/ask'
import { QorClassManageNet } from '../../../net/qor_class_manage_net'
import { write } from '../../../net/write'
import { ClassStudentBean } from '../model/class_student_bean'
import type { UserClassBean } from '../model/user_class_bean'
import { showModifyStuDialog } from './modify_stu_dialog'

interface StudentQuery {
  of: UserClassBean
  keyword?: string
}

/** The class's table lies below its search, and must not keep what was changed there. */
class ClassStudentEditedEvent extends ZVEvent {}

/** The students of a table, and what can be done with one of them. */
export class ClassStudents {
  readonly list = new QorRefreshListPages(requestStudents, ({ id }) => id)
  private readonly resetting = new Once()
  private signal: AbortSignal | undefined

  open(signal: AbortSignal): void {
    this.signal = signal
    this.list.endWith(signal)
    ZVEventBus.on(ClassStudentEditedEvent, () => this.renew(), signal)
  }

  /** A change of one student leaves the user at their place. */
  renew(): void {
    void this.list.renew()
  }

  edit(student: ClassStudentBean): void {
    // This table hears the event too, as open has subscribed it, so it needs no renew of its own
    // here.
    showModifyStuDialog(student, () => ZVEventBus.fire(new ClassStudentEditedEvent()))
  }

  /**
   * A failure marked isUnknown gets no toast here, and only a done answer renews the list. The
   * table shows no password, so no event goes out for other tables.
   */
  async resetPassword({ id, name }: ClassStudentBean): Promise<void> {
    const { signal } = this
    await this.resetting.run(async () => {
      const message = `将${name}的密码重置为用户账号?`
      if (!(await ZVConfirm.ask({ message, right: '重置', signal }))) return
      const sender = QorClassManageNet.reset_user_class_student_pwd([id])
      const sent = write(sender, kind.nothing, { isRepeatable: true })
      const answer = await ZVLoading.during(sent, { signal })
      if (answer.status === 'failed' && !answer.isUnknown) ZVToast.show('修改失败')
      if (answer.status !== 'done') return
      ZVToast.show('重置成功')
      this.renew()
    })
  }
}

/**
 * An empty keyword is sent as it is for page 1 but left out from page 2 on; one with text goes out
 * with each page.
 */
function requestStudents(pageNum: number, { of, keyword }: StudentQuery, signal: AbortSignal) {
  const sender = QorClassManageNet.get_user_class_student_list({
    classorgId: of.id,
    pageNum,
    pageSize: 60,
    searchKeyWord: pageNum === 1 ? keyword : keyword || undefined,
  })
  return ask(sender, pageOf(ClassStudentBean), signal)
}
