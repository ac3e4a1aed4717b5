import type { QorJsonValue } from '../json/qor_json'
import { qorNoNullList, qorNoNullMap, qorRequiredValue } from '../json/qor_no_null_value'
import { QorUser } from '../model/qor_user'
import { QorBasicdataNet } from '../net/qor_basicdata_net'
import { QorUsercenterNet } from '../net/qor_usercenter_net'
import { ZVNetRequest } from '../net/zv_net_request'
import { QorBasicData } from './qor_basic_data'
import { QorCourse } from './qor_course'
import { QorSQL } from './qor_sql'

const dictTypes = ['QUESTIONTYPE', 'GRADE', 'TCHROLE', 'EXAMTYPE']

/**
 * Brings the dictionary, the user's schools and the school's courses up to date. True when the
 * dictionary and the courses are stored; false, too, when the login has ended in the meantime.
 */
export async function requestBasicData(): Promise<boolean> {
  const user = QorUser.instance
  const { session } = user
  if (!(await loadDictionary()) || user.session !== session) return false
  void loadSchools(session)
  return (await loadCourses()) && user.session === session
}

async function loadDictionary(): Promise<boolean> {
  const sender = QorBasicdataNet.get_basicdata_common_dictionary_listbytypes(dictTypes)
  const reply = await ZVNetRequest.sendAndRead(sender, (data) =>
    QorSQL.instance.saveBasicData(readDictionary(data)),
  )
  return reply.success
}

/** The reply holds a list of entries for each type. */
function readDictionary(data: QorJsonValue | undefined): QorBasicData[] {
  const lists = Object.values(qorNoNullMap(data)).map((list) => qorRequiredValue(list, 'list'))
  return lists.flat().map((entry) => QorBasicData.initWithMap(entry))
}

/** Nothing waits for the schools; without them the user keeps the list of the last time. */
async function loadSchools(session: number): Promise<void> {
  await ZVNetRequest.sendAndRead(QorUsercenterNet.get_usercenter_tch_my_school(), (data) => {
    if (QorUser.instance.session === session) QorUser.instance.updateSchoolList(data)
  })
}

async function loadCourses(): Promise<boolean> {
  const { schoolId } = QorUser.instance
  const sender = QorUsercenterNet.get_usercenter_common_school_course_list(schoolId)
  const reply = await ZVNetRequest.sendAndRead(sender, (data) => {
    const courses = qorNoNullList(data).map((entry) => QorCourse.initWithMap(entry))
    return QorSQL.instance.saveCourses(String(schoolId), courses)
  })
  return reply.success
}
