import { askSchoolYears } from '../../global/refresh_school_years'
import { runInAction } from 'mobx'
import { QorLoad } from '../../common/load/qor_load'
import { kind } from '../../json/qor_model'
import type { QorTermininfo } from '../../model/qor_termininfo'
import { QorUser } from '../../model/qor_user'
import { QorPermissionDetails, QorUserModuleAccess } from '../../model/qor_user_module_access'
import { QorMyinfo } from '../../model/qor_user_record'
import { ask, askAll, done, type QorAnswer, valueOf } from '../../net/ask'
import { QorHolidayvideoNet } from '../../net/qor_holidayvideo_net'
import { silent } from '../../net/qor_sender'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { loadSchools, requestBasicData } from '../../sql/load_basic_data'

const user = QorUser.instance

/**
 * Brings the logged-in user up to date: the rights, the own record and, when that names another
 * school or role than before, the terms and courses. The requests follow one another, and a newer
 * chain overtakes an older one. The newest runs to its end wherever the user goes meanwhile, because
 * the other tabs need the new school too.
 */
export class UserCenterRefresh {
  static readonly instance = new UserCenterRefresh()

  private readonly chain = new QorLoad((_: void, signal) => this.permissionNet(signal))

  reload(): Promise<QorAnswer> {
    return this.chain.start()
  }

  private async permissionNet(signal: AbortSignal): Promise<QorAnswer> {
    const own = await askOwnRecord(signal)
    if (own.status !== 'done') return own
    const { rights, isAuditor, modules, myinfo } = own.value
    if (user.isElsewhere(myinfo)) {
      // moved on the web site, or by a request whose reply was lost: the rights may be the former ones
      user.updateUserFromMyinfo(myinfo)
      return this.permissionNet(signal)
    }
    const school = user.hasMoved ? await askSchool(signal) : undefined
    if (school && school.status !== 'done') return school
    if (signal.aborted) return { status: 'dropped' }
    // together: nobody has the rights of one school and the name of another
    runInAction(() => {
      if (school) takeSchool(school.value)
      user.updateUserPermission(rights)
      user.updateVideoAuditor(isAuditor)
      user.updatePermission(modules)
      user.updateUserFromMyinfo(myinfo)
    })
    // without them the user only can't switch
    if (user.schoolList.length === 0) await loadSchools()
    return done(undefined)
  }
}

async function askOwnRecord(signal: AbortSignal) {
  const Net = QorUsercenterNet
  const rights = await ask(Net.get_usercenter_teacher_permission_userpermission(), kind.map, signal)
  if (rights.status !== 'done') return rights
  const auditing = QorHolidayvideoNet.get_holidayvideo_common_holidayvideo_isAuditor()
  const auditor = await ask(auditing, kind.flag, signal)
  if (auditor.status !== 'done') return auditor
  const access = Net.get_usercenter_common_loginuserinfo_modulepermission()
  const modules = await ask(access, QorUserModuleAccess, signal)
  if (modules.status !== 'done') return modules
  const myinfo = await ask(Net.get_usercenter_common_loginuserinfo_myinfo(), QorMyinfo, signal)
  if (myinfo.status !== 'done') return myinfo
  return done({
    rights: rights.value,
    isAuditor: auditor.value,
    modules: modules.value,
    myinfo: myinfo.value,
  })
}

/** What else hangs on the school and the role, once the courses are there too. */
async function askSchool(signal: AbortSignal) {
  const school = await askAll([askSchoolYears(signal), askDetails(signal)])
  if (school.status !== 'done') return school
  const courses = await requestBasicData()
  return courses.status === 'done' ? school : courses
}

/** Not every school tells them again. Those that the tab view gets then go on. */
async function askDetails(signal: AbortSignal) {
  const sender = QorUsercenterNet.get_usercenter_common_loginuserinfo_modulepermission_detail_list()
  const details = await ask(silent(sender), QorPermissionDetails, signal)
  return done(valueOf(details))
}

type School = readonly [QorTermininfo[], ReadonlyMap<string, boolean> | undefined]

function takeSchool([terms, details]: School) {
  user.updateUserFromTermininfo(terms)
  if (details) user.updatePermissionDetails(details)
  user.hasSettled()
}
