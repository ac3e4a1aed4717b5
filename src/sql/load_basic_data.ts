import { isNoRoom, noRoom } from '../host/no_room'
import { kind } from '../json/qor_model'
import { ZVToast } from '../kit/feedback/zv_toast'
import { QorSchools } from '../model/qor_school'
import { QorUser } from '../model/qor_user'
import { ask, askAll, done, type QorAnswer } from '../net/ask'
import { QorBasicdataNet } from '../net/qor_basicdata_net'
import { QorUsercenterNet } from '../net/qor_usercenter_net'
import { QorBasicData } from './qor_basic_data'
import { QorCourse } from './qor_course'
import { QorSQL } from './qor_sql'

const dictTypes = ['QUESTIONTYPE', 'GRADE', 'TCHROLE', 'EXAMTYPE']

/** The reply holds a list of entries for each type. */
const Dictionary = kind.into(kind.map, (lists) =>
  Object.values(lists).flatMap(kind.list(QorBasicData)),
)

/**
 * Brings the dictionary, the user's schools and the school's courses up to date. Done when the
 * dictionary and the courses have come, also where the device can't store them. A caller that asks for the user's own record at the same
 * time says with `isWanted` when that is there; with false nothing is stored.
 */
export async function requestBasicData(isWanted = Promise.resolve(true)): Promise<QorAnswer> {
  const user = QorUser.instance
  const { session, schoolId } = user
  const asked = askAll([
    ask(QorBasicdataNet.get_basicdata_common_dictionary_listbytypes(dictTypes), Dictionary),
    askCourses(),
  ])
  void loadSchools()
  if (!(await isWanted) || user.session !== session) return { status: 'dropped' }
  if (user.schoolId !== schoolId) return requestBasicData()
  const answer = await asked
  if (answer.status !== 'done') return answer
  const [dictionary, courses] = answer.value
  try {
    await QorSQL.instance.saveBasicData(dictionary)
    await QorSQL.instance.saveCourses(String(schoolId ?? ''), courses)
  } catch (error) {
    // the server has answered: the user goes on with what the device has
    tellNotStored(error)
  }
  return user.session === session ? done(undefined) : { status: 'dropped' }
}

function tellNotStored(error: unknown): void {
  if (!isNoRoom(error)) globalThis.reportError?.(error)
  ZVToast.show(isNoRoom(error) ? noRoom : '数据无法保存在此设备上')
}

/** What the user's school teaches, now or in another semester. Without a school: nothing. */
export async function askCourses(when?: {
  year: string
  semester: string
}): Promise<QorAnswer<QorCourse[]>> {
  const { schoolId } = QorUser.instance
  if (schoolId === undefined) return done([])
  return ask(
    QorUsercenterNet.get_usercenter_common_school_course_list(schoolId, when),
    kind.list(QorCourse),
  )
}

/** Without them the user keeps the list of the last time. */
export async function loadSchools(): Promise<void> {
  const schools = await ask(QorUsercenterNet.get_usercenter_tch_my_school(), QorSchools)
  if (schools.status === 'done') QorUser.instance.updateSchoolList(schools.value)
}
