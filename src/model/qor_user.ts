import { maskedPhone } from './masked_phone'
import { makeAutoObservable, observableRef } from 'mobx'
import { QorJson, type QorId, type QorJsonMap } from '../json/qor_json'
import { kind } from '../json/qor_model'
import { host } from '../host/current_host'
import { isNoRoom, noRoom } from '../host/no_room'
import { ZVToast } from '../kit/feedback/zv_toast'
import type { QorSchool } from './qor_school'
import type { QorSemester, QorTermininfo } from './qor_termininfo'
import { QorUserModuleAccess } from './qor_user_module_access'
import { type QorLogin, type QorMyinfo, QorUserRecord } from './qor_user_record'

const recordKey = 'QorUserModelKey'
const tokenKey = 'QorUserTokenKey'

/** The one logged-in user: who it is, and what is open to it. */
export class QorUser implements QorUserRecord {
  static readonly instance = new QorUser()

  /** Empty: nobody is logged in. */
  authtoken = ''
  openId = ''
  showRemindBind = false
  /** The server demands another password. */
  showModifyPwd = false
  jwtuuid = ''
  /** The server asks to show the policy again. */
  showPolicy = false
  /** 0 while nobody is logged in; a login without an id fails. */
  id: QorId = 0
  activated = false
  /** Empty: none is bound. */
  phoneNumber = ''
  initpwd = false
  teacherCourseCode = ''
  schoolRegNo = ''
  cityRegNo = ''
  schoolId: QorId | undefined
  classorgId: QorId | undefined
  stuNo = ''
  semester = ''
  gradeCode = ''
  /** "TEACHER", "OPERATION_SPECIALIST", "MANAGEMENT_SPECIALIST", "PARENT" and others. */
  usertypeCode = ''
  isActivated = false
  username = ''
  year = 0
  graduate = false
  name = ''
  schoolName = ''
  schoolTypeCode = ''
  gradeName = ''
  classorgName = ''
  districtId = ''
  /** Maps with "gradeName" and "courseName". */
  courseInfos: QorJsonMap[] = []
  orgType = ''
  roleName = ''
  role = ''
  provinceId = ''
  cityId = ''

  terminfo: readonly QorTermininfo[] = []
  modulepermission = QorUserModuleAccess({})
  permissionDetailMap: ReadonlyMap<string, boolean> = new Map()
  /** The class positions and rights that the user centre asks for. */
  userPermissionDic: QorJsonMap = {}
  /** Whether the user checks the videos of holiday homework. */
  isVideoAuditor = false
  schoolList: readonly QorSchool[] = []

  /**
   * Rises when the user logs out or another account logs in. What was asked for in one session
   * must not change the next.
   */
  session = 0
  /** Rises when the school or the role changes. What hangs on them comes by `askForPost`. */
  post = 0
  /** The school years, courses and permission details are still those of the former school or role. */
  hasMoved = false

  private writing: Promise<void> = Promise.resolve()

  constructor() {
    makeAutoObservable<QorUser, 'writing'>(
      this,
      {
        courseInfos: observableRef,
        terminfo: observableRef,
        modulepermission: observableRef,
        permissionDetailMap: observableRef,
        userPermissionDic: observableRef,
        schoolList: observableRef,
        session: false,
        post: false,
        hasMoved: false,
        writing: false,
      },
      { autoBind: true },
    )
  }

  /** Forgets the user. The school years stay until the next login brings its own. */
  initData(): void {
    this.session++
    this.hasMoved = false
    this.fromCacheMap({})
    this.forgetRights()
    this.permissionDetailMap = new Map()
    this.schoolList = []
  }

  private forgetRights(): void {
    this.modulepermission = QorUserModuleAccess({})
    this.userPermissionDic = {}
    this.isVideoAuditor = false
  }

  // What the server's replies fill

  updateUserFromLogin(login: QorLogin): void {
    if (login.id !== this.id) this.initData()
    Object.assign(this, login)
  }

  updateUserFromMyinfo(myinfo: QorMyinfo): void {
    if (this.isElsewhere(myinfo)) this.leavePost()
    Object.assign(this, myinfo)
    void this.saveCacheUser()
  }

  updateUserFromTermininfo(terminfo: readonly QorTermininfo[]): void {
    this.terminfo = terminfo
  }

  updatePermission(modules: QorUserModuleAccess): void {
    this.modulepermission = modules
  }

  updatePermissionDetails(details: ReadonlyMap<string, boolean>): void {
    this.permissionDetailMap = details
  }

  updateUserPermission(permission: QorJsonMap): void {
    this.userPermissionDic = permission
  }

  updateVideoAuditor(isAuditor: boolean): void {
    this.isVideoAuditor = isAuditor
  }

  updateSchoolList(schools: readonly QorSchool[]): void {
    this.schoolList = schools
  }

  // Single changes

  updateAuthToken(token: string): void {
    this.authtoken = token
    void this.saveCacheUser()
  }

  /** Whether the server's record names another school or role than the one that is known here. */
  isElsewhere({ schoolId, role }: QorMyinfo): boolean {
    const isOtherSchool = this.schoolId !== undefined && schoolId !== this.schoolId
    return isOtherSchool || (this.role !== '' && role !== this.role)
  }

  /**
   * The rights were those of the former school or role. Its school years go on until the new ones come,
   * because every list needs one, and so do its permission details, which not every school tells again.
   */
  private leavePost(): void {
    this.post++
    this.hasMoved = true
    this.forgetRights()
  }

  /** All that hangs on the new school and role has arrived. */
  hasSettled(): void {
    this.hasMoved = false
  }

  /** The server has given the user this role. */
  switchRole(role: string, roleName: string): void {
    this.leavePost()
    this.role = role
    this.roleName = roleName
    void this.saveCacheUser()
  }

  /** The server has moved the user to this school. Courses and role were those of the former. */
  switchSchool({ id, name }: QorSchool): void {
    this.leavePost()
    this.schoolId = id
    this.schoolName = name
    this.courseInfos = []
    this.role = ''
    this.roleName = ''
    void this.saveCacheUser()
  }

  updatePhoneNumber(phoneNumber: string): void {
    this.phoneNumber = phoneNumber
  }

  /** The user has changed the password as the server demanded. */
  passwordChanged(): void {
    this.showModifyPwd = false
  }

  // What screens ask

  /** The number with its fourth to seventh digits hidden. */
  get encodePhoneNumber(): string {
    return maskedPhone(this.phoneNumber)
  }

  getCurrentTerm(): QorTermininfo | undefined {
    return this.terminfo.findLast(isNow)
  }

  getCurrentSemester(): QorSemester | undefined {
    const semesters = this.terminfo.filter(isNow).flatMap((year) => year.semesters)
    return semesters.findLast(isNow)
  }

  getCurrentYear(): string {
    return String(this.getCurrentTerm()?.year ?? '')
  }

  getCurrentYearInt(): number {
    return this.getCurrentTerm()?.year ?? 0
  }

  isManager(): boolean {
    return ['MANAGEMENT_SPECIALIST', 'OPERATION_SPECIALIST'].includes(this.usertypeCode)
  }

  hasPermissionDetail(): boolean {
    return this.permissionDetailMap.get('EXAM_AI_MARKING') === true
  }

  // The cached record. The token lies apart from it, in the secure storage.

  toCacheMap(): QorJsonMap {
    const names = Object.keys(QorUserRecord({})) as (keyof QorUserRecord)[]
    return Object.fromEntries(names.map((name) => [name, this[name] ?? 0]))
  }

  fromCacheMap(map: QorJsonMap): void {
    Object.assign(this, QorUserRecord(map))
  }

  saveCacheUser(): Promise<void> {
    const token = this.authtoken
    const record = encodeRecord({ ...this.toCacheMap(), authtoken: '' })
    return this.write(async () => {
      await host().secureStorage.set(tokenKey, token)
      await host().preferences.set(recordKey, record)
    })
  }

  /** Without a record, or with one that can't be read, nobody is logged in. */
  async getCacheUser(): Promise<void> {
    const { session } = this
    try {
      const record = await host().preferences.get(recordKey)
      if (typeof record !== 'string') return
      const map = decodeRecord(record)
      // records of earlier versions hold the token themselves
      const moveToken = Boolean(map.authtoken)
      const authtoken = map.authtoken || (await host().secureStorage.get(tokenKey)) || ''
      if (session !== this.session) return
      this.fromCacheMap({ ...map, authtoken })
      if (moveToken) await this.saveCacheUser()
    } catch {
      // it is overwritten by the next login
    }
  }

  clearCacheUser(): Promise<void> {
    this.initData()
    // each by itself: one alone that stays would log the user in again
    void this.write(() => host().secureStorage.remove(tokenKey))
    return this.write(() => host().preferences.remove(recordKey))
  }

  /** One write after the other, so that the last one started is the one that stays. */
  private write(change: () => Promise<void>): Promise<void> {
    this.writing = this.writing.then(change).catch((error) => {
      // the session lasts as long as the app
      if (isNoRoom(error)) ZVToast.show(noRoom)
      else globalThis.reportError?.(error)
    })
    return this.writing
  }
}

function isNow(period: { status: string }): boolean {
  return period.status === 'NOW'
}

function encodeRecord(record: QorJsonMap): string {
  const bytes = new TextEncoder().encode(QorJson.stringify(record))
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))
}

function decodeRecord(text: string): QorJsonMap {
  const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))
  return kind.map(QorJson.parse(new TextDecoder().decode(bytes)))
}
