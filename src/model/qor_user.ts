import { makeAutoObservable, observableRef } from 'mobx'
import { QorJson, type QorId, type QorJsonMap, type QorJsonValue } from '../json/qor_json'
import { qorNoNullList, qorNoNullMap, qorNoNullValue } from '../json/qor_no_null_value'
import { host } from '../host/current_host'
import { QorSchool } from './qor_school'
import { QorTermininfo, type QorSemester } from './qor_termininfo'
import { QorUserModuleAccess } from './qor_user_module_access'

type Kind = Parameters<typeof qorNoNullValue>[1]
/** The replies: a login, the "user" inside it, and the user's own record. */
type Source = 'login' | 'user' | 'myinfo'

/** The cached record: each field, in its order, with its kind and the replies that fill it. */
const recordFields = {
  authtoken: ['text', 'login'],
  openId: ['text', 'login'],
  showRemindBind: ['flag', 'login'],
  showModifyPwd: ['flag', 'login'],
  jwtuuid: ['text', 'login'],
  showPolicy: ['flag', 'login'],
  id: ['id', 'user', 'myinfo'],
  activated: ['flag', 'user', 'myinfo'],
  phoneNumber: ['text', 'user', 'myinfo'],
  initpwd: ['flag', 'user', 'myinfo'],
  teacherCourseCode: ['text', 'user', 'myinfo'],
  schoolRegNo: ['text', 'user', 'myinfo'],
  cityRegNo: ['text', 'user', 'myinfo'],
  schoolId: ['id', 'user', 'myinfo'],
  classorgId: ['id', 'user', 'myinfo'],
  stuNo: ['text', 'user', 'myinfo'],
  semester: ['text', 'user'],
  gradeCode: ['text', 'user', 'myinfo'],
  usertypeCode: ['text', 'user', 'myinfo'],
  isActivated: ['flag', 'user'],
  username: ['text', 'user', 'myinfo'],
  year: ['int', 'user'],
  graduate: ['flag', 'user', 'myinfo'],
  name: ['text', 'user', 'myinfo'],
  schoolName: ['text', 'myinfo'],
  schoolTypeCode: ['text', 'myinfo'],
  gradeName: ['text', 'myinfo'],
  classorgName: ['text', 'myinfo'],
  districtId: ['text', 'myinfo'],
  courseInfos: ['list', 'myinfo'],
  orgType: ['text', 'myinfo'],
  roleName: ['text', 'myinfo'],
  role: ['text', 'user', 'myinfo'],
  provinceId: ['text', 'myinfo'],
  cityId: ['text', 'myinfo'],
} satisfies { [name in keyof QorUser]?: [Kind, ...Source[]] }

const recordKey = 'QorUserModelKey'
const tokenKey = 'QorUserTokenKey'

/** The one logged-in user: who it is, and what is open to it. */
export class QorUser {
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
  id: QorId = 0
  activated = false
  /** Empty: none is bound. */
  phoneNumber = ''
  initpwd = false
  teacherCourseCode = ''
  schoolRegNo = ''
  cityRegNo = ''
  schoolId: QorId = 0
  classorgId: QorId = 0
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
  courseInfos: QorJsonValue[] = []
  orgType = ''
  roleName = ''
  role = ''
  provinceId = ''
  cityId = ''

  terminfo: readonly QorTermininfo[] = []
  modulepermission = QorUserModuleAccess.initWithMap()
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
        writing: false,
      },
      { autoBind: true },
    )
  }

  /** Forgets the user. The school years stay until the next login brings its own. */
  initData(): void {
    this.session++
    this.fromCacheMap({})
    this.modulepermission = QorUserModuleAccess.initWithMap()
    this.permissionDetailMap = new Map()
    this.userPermissionDic = {}
    this.isVideoAuditor = false
    this.schoolList = []
  }

  // What the server's replies fill. A reply of the wrong shape throws and changes nothing.

  updateUserFromLogin(data: QorJsonValue | undefined): void {
    const map = qorNoNullMap(data)
    const login = readFields(map, 'login')
    const user = readFields(qorNoNullMap(map.user), 'user')
    if (!login.authtoken) throw new TypeError('a login without a token')
    if (user.id !== this.id) this.initData()
    Object.assign(this, login, user)
  }

  updateUserFromMyinfo(data: QorJsonValue | undefined): void {
    Object.assign(this, readFields(qorNoNullMap(data), 'myinfo'))
    void this.saveCacheUser()
  }

  updateUserFromTermininfo(data: QorJsonValue | undefined): void {
    this.terminfo = qorNoNullList(data).map((year) => QorTermininfo.initWithMap(year))
  }

  updatePermission(data: QorJsonValue | undefined): void {
    this.modulepermission = QorUserModuleAccess.initWithMap(data)
  }

  updatePermissionDetails(data: QorJsonValue | undefined): void {
    const details = new Map<string, boolean>()
    for (const { module, enable } of qorNoNullList(data).filter(isMap)) {
      if (typeof module === 'string') details.set(module, enable === true)
    }
    this.permissionDetailMap = details
  }

  updateUserPermission(data: QorJsonValue | undefined): void {
    this.userPermissionDic = qorNoNullMap(data)
  }

  updateVideoAuditor(data: QorJsonValue | undefined): void {
    this.isVideoAuditor = qorNoNullValue(data, 'flag')
  }

  updateSchoolList(data: QorJsonValue | undefined): void {
    const schools = Array.isArray(data) ? data : []
    this.schoolList = schools.map((school) => QorSchool.fromJson(school))
  }

  // Single changes

  updateAuthToken(token: string): void {
    this.authtoken = token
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
    return this.phoneNumber && `${this.phoneNumber.slice(0, 3)}****${this.phoneNumber.slice(7)}`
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
    const names = Object.keys(recordFields) as (keyof typeof recordFields)[]
    return Object.fromEntries(names.map((name) => [name, this[name]]))
  }

  fromCacheMap(map: QorJsonMap): void {
    Object.assign(this, readFields(map))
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
    return this.write(async () => {
      await host().secureStorage.remove(tokenKey)
      await host().preferences.remove(recordKey)
    })
  }

  /** One write after the other, so that the last one started is the one that stays. */
  private write(change: () => Promise<void>): Promise<void> {
    this.writing = this.writing.then(change).catch((error) => globalThis.reportError?.(error))
    return this.writing
  }
}

/** The fields that this reply fills; without a source, all. An absent one gets its empty value. */
function readFields(map: QorJsonMap, source?: Source): QorJsonMap {
  const fields: QorJsonMap = {}
  for (const [name, [kind, ...sources]] of Object.entries<[Kind, ...Source[]]>(recordFields)) {
    if (!source || sources.includes(source)) fields[name] = qorNoNullValue(map[name], kind)
  }
  return fields
}

function isNow(period: { status: string }): boolean {
  return period.status === 'NOW'
}

function isMap(value: QorJsonValue): value is QorJsonMap {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}

function encodeRecord(record: QorJsonMap): string {
  const bytes = new TextEncoder().encode(QorJson.stringify(record))
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))
}

function decodeRecord(text: string): QorJsonMap {
  const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))
  return qorNoNullMap(QorJson.parse(new TextDecoder().decode(bytes)))
}
