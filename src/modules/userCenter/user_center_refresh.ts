import { action } from 'mobx'
import type { QorJsonValue } from '../../json/qor_json'
import { QorUser } from '../../model/qor_user'
import { QorHolidayvideoNet } from '../../net/qor_holidayvideo_net'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { ZVNetRequest } from '../../net/zv_net_request'
import type { ZVNetSender } from '../../net/zv_net_sender'
import { requestBasicData } from '../../sql/load_basic_data'

/** A request of the chain, and what takes in its answer. */
interface Step {
  ask: () => ZVNetSender
  read: (data: QorJsonValue | undefined) => void
}

const user = QorUser.instance

const ownRecord: Step[] = [
  {
    ask: () => QorUsercenterNet.get_usercenter_teacher_permission_userpermission(),
    read: (data) => user.updateUserPermission(data),
  },
  {
    ask: () => QorHolidayvideoNet.get_holidayvideo_common_holidayvideo_isAuditor(),
    read: (data) => user.updateVideoAuditor(data),
  },
  {
    ask: () => QorUsercenterNet.get_usercenter_common_loginuserinfo_modulepermission(),
    read: (data) => user.updatePermission(data),
  },
  {
    ask: () => QorUsercenterNet.get_usercenter_common_loginuserinfo_myinfo(),
    read: (data) => user.updateUserFromMyinfo(data),
  },
]
const terms: Step = {
  ask: () => QorUsercenterNet.get_usercenter_common_loginuserinfo_terminfo(),
  read: (data) => user.updateUserFromTermininfo(data),
}
const schools: Step = {
  ask: () => QorUsercenterNet.get_usercenter_tch_my_school(),
  read: (data) => user.updateSchoolList(data),
}

/**
 * Brings the logged-in user up to date: the rights, the own record and, after a switch of school,
 * the terms and courses. The requests follow one another, and a newer chain overtakes an older
 * one. The newest runs to its end wherever the user goes meanwhile, because the other tabs need
 * the new school too.
 */
export class UserCenterRefresh {
  static readonly instance = new UserCenterRefresh()

  private newest: symbol | undefined
  /** The session that still holds the terms and courses of its former school. */
  private outdatedSession: number | undefined

  /** From now on the terms and courses are asked for as well, until they have arrived. */
  schoolSwitched(): void {
    this.outdatedSession = user.session
  }

  /** False, too, when a newer chain or a logout has overtaken this one. */
  async permissionNet(): Promise<boolean> {
    const isCurrent = this.begin()
    if (!(await load(ownRecord, isCurrent))) return false
    if (this.outdatedSession === user.session) {
      const loaded = (await load([terms], isCurrent)) && (await requestBasicData())
      if (!loaded || !isCurrent()) return false
      this.outdatedSession = undefined
    }
    // without them the user only can't switch
    if (user.schoolList.length === 0) await load([schools], isCurrent)
    return isCurrent()
  }

  private begin(): () => boolean {
    const chain = Symbol('chain')
    const { session } = user
    this.newest = chain
    return () => this.newest === chain && user.session === session
  }
}

/** All answers are taken in together, so that the rows on the screen change once. */
async function load(steps: Step[], isCurrent: () => boolean): Promise<boolean> {
  const changes: (() => void)[] = []
  for (const { ask, read } of steps) {
    const reply = await ZVNetRequest.sendAndRead(ask(), (data) => {
      changes.push(() => read(data))
      if (changes.length === steps.length && isCurrent()) apply(changes)
    })
    if (!reply.success || !isCurrent()) return false
  }
  return true
}

const apply = action((changes: (() => void)[]) => {
  for (const change of changes) change()
})
