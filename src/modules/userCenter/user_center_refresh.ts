import { askSchoolYears } from '../../global/refresh_school_years'
import { runInAction } from 'mobx'
import { QorLoad } from '../../common/load/qor_load'
import { kind } from '../../json/qor_model'
import type { QorSchool } from '../../model/qor_school'
import { QorUser } from '../../model/qor_user'
import { QorPermissionDetails, QorUserModuleAccess } from '../../model/qor_user_module_access'
import { QorMyinfo } from '../../model/qor_user_record'
import { ask, askAll, done, type QorAnswer } from '../../net/ask'
import { QorHolidayvideoNet } from '../../net/qor_holidayvideo_net'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { loadSchools, requestBasicData } from '../../sql/load_basic_data'

const user = QorUser.instance

/**
 * Brings the logged-in user up to date: the rights, the own record and, after a switch of school,
 * the terms and courses. The requests follow one another, and a newer chain overtakes an older
 * one. The newest runs to its end wherever the user goes meanwhile, because the other tabs need
 * the new school too.
 */
export class UserCenterRefresh {
  static readonly instance = new UserCenterRefresh()

  private readonly chain = new QorLoad((_: void, signal) => this.permissionNet(signal))
  /** The session that still holds the terms and courses of its former school. */
  private outdatedSession: number | undefined

  reload(): Promise<QorAnswer> {
    return this.chain.start()
  }

  /** From now on the terms and courses are asked for as well, until they have arrived. */
  schoolSwitched(school: QorSchool): void {
    user.switchSchool(school)
    this.outdatedSession = user.session
  }

  private async permissionNet(signal: AbortSignal): Promise<QorAnswer> {
    const own = await askOwnRecord(signal)
    if (own.status !== 'done') return own
    if (this.outdatedSession === user.session) {
      const school = await askSchool(signal)
      if (school.status !== 'done') return school
      if (signal.aborted) return { status: 'dropped' }
      this.outdatedSession = undefined
      runInAction(() => {
        const [terms, details] = school.value
        user.updateUserFromTermininfo(terms)
        user.updatePermissionDetails(details)
        own.value()
      })
    } else runInAction(own.value)
    // without them the user only can't switch
    if (user.schoolList.length === 0) await loadSchools()
    return done(undefined)
  }
}

/** What takes all answers in together: nobody has the rights of one school and the name of another. */
async function askOwnRecord(signal: AbortSignal): Promise<QorAnswer<() => void>> {
  const Net = QorUsercenterNet
  const rights = await ask(Net.get_usercenter_teacher_permission_userpermission(), kind.map, signal)
  if (rights.status !== 'done') return rights
  const isAuditor = QorHolidayvideoNet.get_holidayvideo_common_holidayvideo_isAuditor()
  const auditor = await ask(isAuditor, kind.flag, signal)
  if (auditor.status !== 'done') return auditor
  const access = Net.get_usercenter_common_loginuserinfo_modulepermission()
  const modules = await ask(access, QorUserModuleAccess, signal)
  if (modules.status !== 'done') return modules
  const myinfo = await ask(Net.get_usercenter_common_loginuserinfo_myinfo(), QorMyinfo, signal)
  if (myinfo.status !== 'done') return myinfo
  return done(() => {
    user.updateUserPermission(rights.value)
    user.updateVideoAuditor(auditor.value)
    user.updatePermission(modules.value)
    user.updateUserFromMyinfo(myinfo.value)
  })
}

/** What else hangs on the school, once its courses are there too. */
async function askSchool(signal: AbortSignal) {
  const details =
    QorUsercenterNet.get_usercenter_common_loginuserinfo_modulepermission_detail_list()
  const school = await askAll([askSchoolYears(signal), ask(details, QorPermissionDetails, signal)])
  if (school.status !== 'done') return school
  const courses = await requestBasicData()
  return courses.status === 'done' ? school : courses
}
