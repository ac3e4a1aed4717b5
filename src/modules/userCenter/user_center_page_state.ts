/*
 * Works out what the user centre shows from the shared `QorUser` and carries out switches of role
 * and school. The getters hold no data of their own, so they are right as soon as the user is.
 * Opening starts a refresh through `head`. A switch is first written to the server, then applied
 * to the user, and only then followed by a refresh, so that the refresh already runs for the new
 * role or school.
 */
import { kind } from '../../json/qor_model'
import { QorRefreshListHead } from '../../common/list/qor_refresh_list_head'
import { DictionaryUtils } from '../../global/dictionary_utils'
import { host } from '../../host/current_host'
import { Once } from '../../kit/life/once'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import type { QorSchool } from '../../model/qor_school'
import { QorUser } from '../../model/qor_user'
import type { QorMyinfo } from '../../model/qor_user_record'
import { ask, failed, type QorAnswer, valueOf } from '../../net/ask'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { write } from '../../net/write'
import type { ZVNetSender } from '../../net/zv_net_sender'
import { ownRecordShows } from './own_record_shows'
import { UserCenterRefresh } from './user_center_refresh'

/**
 * Holding one of these positions in any class counts as teaching.
 */
const teachingPositions = new Set<unknown>(['LESSONLEADER', 'COURSETEACHER', 'HEADTEACHER'])

/** The user centre: who the user is, and what is open to them. */
export class UserCenterPageState implements ScreenState {
  readonly head = new QorRefreshListHead(UserCenterRefresh.instance)
  private readonly user = QorUser.instance
  /**
   * Shared by both switches, so a role and a school can't be changed at the same time. A call made
   * meanwhile is dropped, not queued.
   */
  private readonly switching = new Once()
  private signal: AbortSignal | undefined

  open(signal: AbortSignal): void {
    // Kept for the later requests and overlays. The refresh doesn't get it, so leaving the screen
    // doesn't cancel the refresh.
    this.signal = signal
    void this.head.refresh()
  }

  get courses(): string {
    const { text } = kind.lenient
    return this.user.courseInfos.map((one) => text(one.gradeName) + text(one.courseName)).join('、')
  }

  /**
   * Falls back to the name of the user type, so this can be filled while `canSwitchRole` is false.
   */
  get roleName(): string {
    return this.user.roleName || DictionaryUtils.getRoleName(this.user.usertypeCode)
  }

  // What is open to the user. The answers of the last refresh count until the next has arrived.

  get showVideoExplain(): boolean {
    const positions = kind.records(this.user.userPermissionDic.classorgTeachers)
    const isTeaching = positions.some((one) => teachingPositions.has(one.classpositionCode))
    return isTeaching || this.user.usertypeCode === 'OPERATION_SPECIALIST'
  }

  get showClassManage(): boolean {
    // Rights count only for a teacher; a manager needs none.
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
    const sender = QorUsercenterNet.get_usercenter_tch_userrole()
    const { signal } = this
    const asked = ask(sender, kind.list(kind.required(kind.text)), signal)
    // A failed or aborted request has no value and becomes an empty list.
    return valueOf(await ZVLoading.whileReading(asked, { signal })) ?? []
  }

  async switchRole(role: string): Promise<void> {
    const answer = await this.switching.run(() =>
      writeWithVersion(
        (version) => QorUsercenterNet.post_usercenter_teacher_permission_changerole(version, role),
        (user) => user.role === role,
      ),
    )
    // Also ends here when another switch was running and there is no answer at all.
    if (answer?.status !== 'done') return
    if (role !== this.user.role) this.user.switchRole(role, DictionaryUtils.getRoleName(role))
    void this.head.refresh()
  }

  /** The overlay stays until the refresh has ended: the other tabs need the new school's grades. */
  async switchSchool(school: QorSchool): Promise<void> {
    if (school.id === this.user.schoolId) return
    await this.switching.run(() => ZVLoading.during(this.moveTo(school), { signal: this.signal }))
  }

  private async moveTo(school: QorSchool): Promise<void> {
    const answer = await writeWithVersion(
      (version) => QorUsercenterNet.get_usercenter_switch_school(version, String(school.id)),
      (user) => user.schoolId === school.id,
    )
    // An unknown outcome gets no such toast, since the switch may have gone through.
    if (answer.status === 'failed' && !answer.isUnknown) ZVToast.show('切换学校失败')
    if (answer.status !== 'done') return
    // Must come before the refresh, which is awaited so that the overlay covers it too.
    this.user.switchSchool(school)
    await this.head.refresh()
  }
}

/**
 * Both switches need the app's version in their request. `change` tells from the user's own record
 * whether the switch has happened, which settles the matter when the reply is lost.
 */
function writeWithVersion(
  build: (version: string) => ZVNetSender,
  change: (user: QorMyinfo) => boolean,
): Promise<QorAnswer<void | undefined>> {
  const isDone = () => ownRecordShows(change)
  // As the second argument of `then`, `failed` turns only a failure to read the version into an
  // answer; `write` gives its own.
  return host()
    .appInfo()
    .then(({ version }) => write(build(version), kind.nothing, { isDone }), failed)
}
