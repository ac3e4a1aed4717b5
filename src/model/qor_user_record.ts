import { kind, qorModel, type QorRead } from '../json/qor_model'

const { text, flag, int } = kind
/** The cached record and the host know 0 for "none". */
const optionalId = kind.into(kind.optional(kind.id), (sent) => sent || undefined)

const ofLogin = {
  authtoken: text,
  openId: text,
  showRemindBind: flag,
  showModifyPwd: flag,
  jwtuuid: text,
  showPolicy: flag,
}

/** Both the login's "user" and the user's own record have these. */
const ofBoth = {
  id: kind.id,
  activated: flag,
  phoneNumber: text,
  initpwd: flag,
  teacherCourseCode: text,
  schoolRegNo: text,
  cityRegNo: text,
  schoolId: optionalId,
  classorgId: optionalId,
  stuNo: text,
  gradeCode: text,
  usertypeCode: text,
  username: text,
  graduate: flag,
  name: text,
  role: text,
}

const ofLoginUser = { ...ofBoth, semester: text, isActivated: flag, year: int }
const LoginUser = kind.into(kind.map, qorModel({ ...ofLoginUser, id: optionalId }))

const ofMyinfo = {
  ...ofBoth,
  schoolName: text,
  schoolTypeCode: text,
  gradeName: text,
  classorgName: text,
  districtId: text,
  courseInfos: kind.records,
  orgType: text,
  roleName: text,
  provinceId: text,
  cityId: text,
}

/** The reply to a login, and to its renewal. Without an id it says nothing of the user. */
export type QorLogin = QorRead<typeof QorLogin>
export const QorLogin = kind.into(
  qorModel({ ...ofLogin, user: LoginUser }),
  ({ user, ...login }) => {
    if (!login.authtoken) throw new TypeError('a login without a token')
    return { ...login, ...(user.id ? user : {}) }
  },
)

/** The user's own record at the server. */
export type QorMyinfo = QorRead<typeof QorMyinfo>
export const QorMyinfo = qorModel(ofMyinfo)

/** All that the device keeps of a user. */
export type QorUserRecord = QorRead<typeof QorUserRecord>
export const QorUserRecord = qorModel({
  ...ofLogin,
  ...ofLoginUser,
  ...ofMyinfo,
  id: kind.orElse(kind.id, 0),
})
