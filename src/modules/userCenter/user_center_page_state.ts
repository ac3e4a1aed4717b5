import { makeAutoObservable } from 'mobx'
import type { QorJsonMap, QorJsonValue } from '../../json/qor_json'
import { qorNoNullList, qorRequiredValue } from '../../json/qor_no_null_value'
import { QorRefreshListHead } from '../../common/list/qor_refresh_list_head'
import { DictionaryUtils } from '../../global/dictionary_utils'
import { host } from '../../host/current_host'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { QorSchool } from '../../model/qor_school'
import { QorUser } from '../../model/qor_user'
import { done } from '../../net/ask'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { ZVNetRequest } from '../../net/zv_net_request'
import type { ZVNetSender } from '../../net/zv_net_sender'
import { UserCenterRefresh } from './user_center_refresh'

const teachingPositions = new Set<unknown>(['LESSONLEADER', 'COURSETEACHER', 'HEADTEACHER'])

/** The user centre: who the user is, and what is open to them. */
export class UserCenterPageState implements ScreenState {
  readonly head = new QorRefreshListHead({
    reload: async () =>
      (await UserCenterRefresh.instance.permissionNet())
        ? done(undefined)
        : { status: 'failed', code: '', message: '' },
  })
  private readonly user = QorUser.instance
  private status: 'open' | 'closed' = 'closed'

  constructor() {
    makeAutoObservable<UserCenterPageState, 'user'>(
      this,
      { head: false, user: false },
      { autoBind: true },
    )
  }

  open(): void {
    this.status = 'open'
    void this.head.refresh()
  }

  close(): void {
    this.status = 'closed'
  }

  get courses(): string {
    const courses = maps(this.user.courseInfos)
    return courses.map((one) => text(one.gradeName) + text(one.courseName)).join('、')
  }

  get roleName(): string {
    return this.user.roleName || DictionaryUtils.getRoleName(this.user.usertypeCode)
  }

  // What is open to the user. The answers of the last refresh count until the next has arrived.

  get showVideoExplain(): boolean {
    const positions = maps(this.user.userPermissionDic.classorgTeachers)
    const isTeaching = positions.some((one) => teachingPositions.has(one.classpositionCode))
    return isTeaching || this.user.usertypeCode === 'OPERATION_SPECIALIST'
  }

  get showClassManage(): boolean {
    const hasRights = Object.keys(this.user.userPermissionDic.permissions ?? {}).length > 0
    return (hasRights && this.user.usertypeCode === 'TEACHER') || this.user.isManager()
  }

  get showResourceAudit(): boolean {
    return this.user.isManager() || this.user.modulepermission.QUESTION_RECOMMEND
  }

  get canSwitchRole(): boolean {
    return this.user.usertypeCode !== 'OPERATION_SPECIALIST' && this.user.roleName !== ''
  }

  /** The roles that the user can take; none when nobody waits for them any more. */
  async requestUserRoles(): Promise<string[]> {
    let roles: string[] = []
    await ZVNetRequest.sendAndRead(QorUsercenterNet.get_usercenter_tch_userrole(), (data) => {
      roles = qorNoNullList(data).map((code) => qorRequiredValue(code, 'text'))
    })
    return this.status === 'open' ? roles : []
  }

  async switchRole(role: string): Promise<void> {
    const { session } = this.user
    const success = await sendWithVersion((version) =>
      QorUsercenterNet.post_usercenter_teacher_permission_changerole(version, role),
    )
    if (success && session === this.user.session) void this.head.refresh()
  }

  async switchSchool({ id }: QorSchool): Promise<void> {
    const { session, schoolId } = this.user
    if (id === schoolId) return
    ZVLoading.show()
    const success = await sendWithVersion((version) =>
      QorUsercenterNet.get_usercenter_switch_school(version, String(id)),
    )
    // a logout has taken the overlay away, and the next login may show its own
    if (session !== this.user.session) return
    ZVLoading.hide()
    if (!success) ZVToast.show('切换学校失败')
    else {
      UserCenterRefresh.instance.schoolSwitched()
      void this.head.refresh()
    }
  }
}

async function sendWithVersion(build: (version: string) => ZVNetSender): Promise<boolean> {
  try {
    const { version } = await host().appInfo()
    return (await ZVNetRequest.send(build(version))).success
  } catch {
    return false
  }
}

// What the server puts into these lists is shown as it came: an odd entry must not close the screen.

function maps(list: QorJsonValue | undefined): QorJsonMap[] {
  const entries = Array.isArray(list) ? list : []
  return entries.filter((one) => one instanceof Object && !Array.isArray(one)) as QorJsonMap[]
}

function text(value: QorJsonValue | undefined): string {
  return typeof value === 'string' ? value : ''
}
