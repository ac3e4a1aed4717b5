/*
 * Defines how the reply about a live lesson is read, and merges it with the signed-in user and the
 * current environment into one flat map. The homework's id comes from the caller, not from the
 * reply.
 */
import { environmentTypes, QorEnvironment } from '../../../global/qor_environment'
import type { QorId, QorJsonMap } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { QorUser } from '../../../model/qor_user'

export const LiveInfo = qorModel({
  holidayvideoId: kind.orElse(kind.id, 0),
  homeworkName: kind.text,
  teacherUname: kind.text,
  thirdAccessToken: kind.text,
  switchAudioShare: kind.flag,
  switchDiscuss: kind.flag,
  videoInfo: kind.list(qorModel({ videoId: kind.text })),
})

/** What the host app needs to open a live lesson. */
export function liveInputParams(homeworkId: QorId, info: QorRead<typeof LiveInfo>): QorJsonMap {
  // Only the first video counts, and an empty list gives ''. With homework "A" and teacher "B" the
  // title has two lines, "A" and "主讲老师：B"; without a teacher it is just "A". `environment` is a
  // position in `environmentTypes`, so reordering that list changes the number sent.
  const { homeworkName, teacherUname } = info
  const user = QorUser.instance
  return {
    thirdAccessToken: info.thirdAccessToken,
    homeworkName,
    teacherUname,
    videoId: info.videoInfo[0]?.videoId ?? '',
    classorgId: user.classorgId ?? 0,
    id: user.id,
    schoolId: user.schoolId ?? 0,
    homeworkId,
    holidayvideoId: info.holidayvideoId,
    switchAudioShare: info.switchAudioShare,
    switchDiscuss: info.switchDiscuss,
    contentTitle: teacherUname ? `${homeworkName}\n主讲老师：${teacherUname}` : homeworkName,
    appType: 1,
    environment: environmentTypes.indexOf(QorEnvironment.instance.currentEnv),
    authtoken: user.authtoken,
  }
}
