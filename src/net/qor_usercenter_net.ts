import type { QorId } from '../json/qor_json'
import { QorEnvironment } from '../global/qor_environment'
import { host } from '../host/current_host'
import { body, query, withoutToken } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** The account, and the school around the teacher. */
export class QorUsercenterNet {
  // Login, new device, forgotten password

  static async post_usercenter_nnauth_user_login(
    username: string,
    plainPwd: string,
    deviceId: string,
  ): Promise<ZVNetSender> {
    const { version, systemType, systemVersion } = await readClient()
    const params = {
      username,
      plainPwd,
      clientVersion: version,
      clientType: 'TCH_APP',
      systemType,
      systemVersion,
      autoLogin: false,
      // the test environments get no device id
      deviceId: QorEnvironment.instance.currentEnv === 'production' ? deviceId : undefined,
    }
    const sender = body('POST', 'usercenter/nnauth/user/login', params)
    return { ...sender, ...withoutToken, showToast: false }
  }

  static get_usercenter_nnauth_user_token_refresh(): ZVNetSender {
    return { ...query('GET', 'usercenter/nnauth/user/token/refresh'), needAuth: false }
  }

  static async get_usercenter_nnauth_user_sms_login(
    phoneNum: string,
    smsCode: string,
    deviceid: string,
    username: string,
  ): Promise<ZVNetSender> {
    const { version, systemType, systemVersion } = await readClient()
    const params = {
      username,
      phoneNum,
      smsCode,
      clientversion: version,
      clienttype: 'TCH_APP',
      systemtype: systemType,
      systemversion: systemVersion,
      deviceid,
    }
    const sender = body('POST', 'usercenter/nnauth/user/sms/login', params)
    return { ...sender, needAuth: false, showToast: false }
  }

  static get_usercenter_nnauth_user_sendsms(
    phoneNum: string,
    options: { validAccount?: boolean; smscodeType?: string } = {},
  ): ZVNetSender {
    const sender = query('GET', 'usercenter/nnauth/user/sendsms', { phoneNum, ...options })
    return { ...sender, ...withoutToken }
  }

  static async get_usercenter_nnauth_user_loginqrcode(userid: QorId): Promise<ZVNetSender> {
    const { version, systemType, systemVersion } = await readClient()
    const params = {
      clienttype: 'TCH_APP',
      clientversion: version,
      systemtype: systemType,
      systemversion: systemVersion,
      userid,
    }
    return { ...query('GET', 'usercenter/nnauth/user/loginqrcode', params), ...withoutToken }
  }

  static get_usercenter_nnauth_user_getlogininfo(key: string, deviceid: string): ZVNetSender {
    return query('GET', 'usercenter/nnauth/user/getlogininfo', { key, deviceid })
  }

  static get_usercenter_nnauth_user_listUserByParam(userName: string): ZVNetSender {
    return query('GET', 'usercenter/nnauth/user/listUserByParam', { userName })
  }

  static post_usercenter_nnauth_user_resetpwdbysmscode(
    newPlainPwd: string,
    phoneNum: string,
    smsCode: string,
    userName: string,
  ): ZVNetSender {
    const params = { newPlainPwd, phoneNum, smsCode, userName }
    return { ...body('POST', 'usercenter/nnauth/user/resetpwdbysmscode', params), ...withoutToken }
  }

  static get_usercenter_nnauth_user_smscode_verify(smsCode: string, phoneNum: string): ZVNetSender {
    return query('GET', 'usercenter/nnauth/user/smscode/verify', { smsCode, phoneNum })
  }

  /** The account is not logged in: the token is the one that came with its cancellation. */
  static get_usercenter_nnauth_user_logoff_recover(userVerToken: string): ZVNetSender {
    const sender = query('GET', 'usercenter/nnauth/user/logoff/recover', { userVerToken })
    return { ...sender, header: { AuthToken: userVerToken }, needAuth: false }
  }

  // The user's own record

  static get_usercenter_common_loginuserinfo_terminfo(): ZVNetSender {
    return query('GET', 'usercenter/common/loginuserinfo/terminfo')
  }

  static get_usercenter_common_loginuserinfo_myinfo(): ZVNetSender {
    return query('GET', 'usercenter/common/loginuserinfo/myinfo')
  }

  static get_usercenter_tch_my_school(): ZVNetSender {
    return query('GET', 'usercenter/common/loginuserinfo/myschool')
  }

  static get_usercenter_common_loginuserinfo_modulepermission(): ZVNetSender {
    return query('GET', 'usercenter/common/loginuserinfo/modulepermission')
  }

  static get_usercenter_common_loginuserinfo_modulepermission_detail_list(): ZVNetSender {
    return query('GET', 'usercenter/common/loginuserinfo/modulepermission/detail/list')
  }

  static get_usercenter_common_loginuserinfo_confirmpolicy(): ZVNetSender {
    return query('GET', 'usercenter/common/loginuserinfo/confirmpolicy')
  }

  static get_usercenter_switch_school(clientversion: string, schoolId: string): ZVNetSender {
    const params = { clientversion, schoolId }
    return query('POST', 'usercenter/common/loginuserinfo/switchschool', params)
  }

  static get_usercenter_get_user_by_param(userName: string): ZVNetSender {
    const params = { userName: userName || undefined }
    return query('GET', '/usercenter/common/loginuserinfo/getUserByParam', params)
  }

  static get_usercenter_common_loginuserinfo_listUserByParam(phoneNum: string): ZVNetSender {
    return query('GET', 'usercenter/common/loginuserinfo/listUserByParam', { phoneNum })
  }

  static get_usercenter_common_loginuserinfo_loginbykey(key: string): ZVNetSender {
    return query('GET', 'usercenter/common/loginuserinfo/loginbykey', { key })
  }

  // Password, phone, cancellation, complaints

  static post_usercenter_common_loginuserinfo_resetpwd(
    newPlainPwd: string,
    oldPlainPwd: string,
  ): ZVNetSender {
    const params = { oldPlainPwd, newPlainPwd }
    return body('POST', 'usercenter/common/loginuserinfo/resetpwd', params)
  }

  static post_usercenter_common_loginuserinfo_resetpwdwithname(
    newPlainPwd: string,
    name?: string,
  ): ZVNetSender {
    const params = { newPlainPwd, name }
    return body('POST', 'usercenter/common/loginuserinfo/resetpwdwithname', params)
  }

  static post_usercenter_common_loginuserinfo_resetpwdbysmscode(
    newPlainPwd: string,
    smsCode: string,
  ): ZVNetSender {
    const params = { newPlainPwd, smsCode }
    return body('POST', 'usercenter/common/loginuserinfo/resetpwdbysmscode', params)
  }

  static post_usercenter_common_loginuserinfo_suggestion(
    comment: string,
    fileUrls: string[],
    phoneNumber: string | null,
  ): ZVNetSender {
    const params = { comment, fileUrls, phoneNumber }
    return body('POST', 'usercenter/common/loginuserinfo/suggestion', params)
  }

  static get_usercenter_common_loginuserinfo_suggestion(pageNum: number): ZVNetSender {
    const params = { pageNum, pageSize: 10 }
    return query('GET', 'usercenter/common/loginuserinfo/suggestion', params)
  }

  static get_usercenter_common_loginuserinfo_bindmobile_exchange(
    inputSmscode: string,
    phoneNumber: string,
  ): ZVNetSender {
    const params = { inputSmscode, phoneNumber }
    return query('GET', 'usercenter/common/loginuserinfo/bindmobile/exchange', params)
  }

  static get_usercenter_common_loginuserinfo_bindmobile_change_sendsms(): ZVNetSender {
    return query('GET', 'usercenter/common/loginuserinfo/bindmobile/change/sendsms')
  }

  static get_usercenter_common_loginuserinfo_bindmobile_change_versmscode(
    inputSmscode: string,
  ): ZVNetSender {
    const params = { inputSmscode }
    return query('GET', 'usercenter/common/loginuserinfo/bindmobile/change/versmscode', params)
  }

  static get_usercenter_common_loginuserinfo_bindmobile_unbind(): ZVNetSender {
    return query('GET', 'usercenter/common/loginuserinfo/bindmobile/unbind')
  }

  static delete_usercenter_common_loginuserinfo_logoff(): ZVNetSender {
    return query('DELETE', 'usercenter/common/loginuserinfo/logoff')
  }

  // School, courses, teachers, classes

  static get_usercenter_common_school_course_list(
    schoolId: QorId,
    options: { semester?: string | undefined; year?: string | undefined } = {},
  ): ZVNetSender {
    const params = { schoolId, semester: options.semester, year: options.year }
    return query('GET', 'usercenter/common/school/course/list', params)
  }

  static get_usercenter_tch_userinfo_classorgtchinfo(): ZVNetSender {
    return query('GET', 'usercenter/common/schoolteacher/classorgtchinfo')
  }

  static get_usercenter_common_schoolteacher_querySubjectTeacher(
    schoolId: QorId,
    gradeCode: string,
    courseCode: string,
  ): ZVNetSender {
    const params = { courseCode, gradeCode, schoolId }
    return query('GET', 'usercenter/common/schoolteacher/querySubjectTeacher', params)
  }

  static get_usercenter_teacher_classorg_listbygrade(gradeCode: string): ZVNetSender {
    return query('GET', 'usercenter/teacher/classorg/listbygrade', { gradeCode })
  }

  static get_teacher_classorg_positions(classorgId: QorId): ZVNetSender {
    return query('GET', 'usercenter/teacher/classorg/positions', { classorgId })
  }

  static post_teacher_classorg_positions(
    classorgId: QorId,
    monitors: QorId[],
    subject: string | undefined,
    type: 'STUDY_MONITOR' | 'SUBJECT_MONITOR',
  ): ZVNetSender {
    const params = { classorgId, monitors, type, subject }
    return body('POST', 'usercenter/teacher/classorg/positions', params)
  }

  // Roles and permissions

  static getGradeAndSubjectByRoles(
    semester: string,
    year: string,
    roles: string[] = [],
  ): ZVNetSender {
    const params = { year, semester, roles }
    return query('GET', 'usercenter/teacher/permission/gradeandsubjectbyroles', params)
  }

  static get_usercenter_teacher_permission_userpermission(): ZVNetSender {
    return query('GET', 'usercenter/teacher/permission/userpermission')
  }

  static get_usercenter_tch_userrole(): ZVNetSender {
    return query('GET', 'usercenter/teacher/permission/userrole')
  }

  static post_usercenter_teacher_permission_changerole(
    clientversion: string,
    role: string,
  ): ZVNetSender {
    const params = { clientversion, role }
    return query('POST', 'usercenter/teacher/permission/changerole', params)
  }
}

/** What the login requests say about this client. */
async function readClient() {
  const [{ version }, device] = await Promise.all([host().appInfo(), host().deviceInfo()])
  const bits = device.supported64BitAbis.length > 0 ? 64 : 32
  return { version, systemType: `${device.model}_${bits}`, systemVersion: device.release }
}
