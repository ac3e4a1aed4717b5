import type { QorId, QorJsonMap } from '../json/qor_json'
import { body, query, silent } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

const common = 'holidayvideo/common/holidayvideo'
const teacher = 'holidayvideo/teacher/holidayvideo'
const student = 'holidayvideo/student/holidayvideo'
/** What a student sees, for a teacher. */
const asStudent = 'holidayvideo/teacher/studentholidayvideo'

const viewer = (isTeacher: boolean) => (isTeacher ? asStudent : student)

export interface VideoNotice {
  holidayvideoId: QorId
  homeworkId: QorId
  noticeContent: string
  /** Absent: a new notice. */
  noticeId?: QorId | undefined
  imageUrls: readonly string[]
}

/** The videos of holiday homework. */
export class QorHolidayvideoNet {
  // Playing

  static get_holidayvideo_teacher_holidayvideo_playauth(videoId: string): ZVNetSender {
    return query('GET', `${teacher}/playauth`, { videoId })
  }

  static get_holidayvideo_student_holidayvideo_video_playauth(
    videoToken: string,
    isTeacher = false,
  ): ZVNetSender {
    return query('GET', `${viewer(isTeacher)}/video/playauth`, { videoToken })
  }

  static put_holidayvideo_student_holidayvideo_video_playlog(
    log: QorJsonMap,
    isTeacher = false,
  ): ZVNetSender {
    return silent(body('PUT', `${viewer(isTeacher)}/video/playlog`, log))
  }

  static get_holidayvideo_teacher_studentholidayvideo_video_vodVideoPlanVO(
    homeworkId: QorId,
    questionId: string,
    analysisSource: boolean,
  ): ZVNetSender {
    const params = { homeworkId, questionId, analysisSource }
    return query('GET', `${asStudent}/video/vodVideoPlanVO`, params)
  }

  static get_holidayvideo_student_holidayvideo_info(
    homeworkId: QorId,
    holidayTask = true,
  ): ZVNetSender {
    return query('GET', `${student}/info`, { homeworkId, holidayTask })
  }

  static get_holidayvideo_student_holidayvideo_info_live(homeworkId: QorId): ZVNetSender {
    return query('GET', `${student}/info/live`, { homeworkId })
  }

  static get_holidayvideo_teacher_studentholidayvideo_info(homeworkId: QorId): ZVNetSender {
    return query('GET', `${asStudent}/info`, { homeworkId, holidayTask: true })
  }

  // Notices

  static get_holidayvideo_student_holidayvideo_notice_list_byhomework(
    homeworkId: QorId,
    holidayTask: boolean,
    isTeacher = false,
  ): ZVNetSender {
    return query('GET', `${viewer(isTeacher)}/notice/list/byhomework`, { homeworkId, holidayTask })
  }

  static get_holidayvideo_teacher_holidayvideo_notice_list(
    holidayvideoId: QorId,
    homeworkId: QorId,
  ): ZVNetSender {
    return query('GET', `${teacher}/notice/list`, { holidayvideoId, homeworkId })
  }

  static post_or_put_teacher_holidayvideo_notice(notice: VideoNotice): ZVNetSender {
    const { holidayvideoId, homeworkId, noticeContent, noticeId, imageUrls } = notice
    const media = imageUrls.map((url) => ({ durationMs: 0, sizeByte: 0, type: 'IMAGE', url }))
    return body(noticeId === undefined ? 'POST' : 'PUT', `${teacher}/notice`, {
      holidayvideoId,
      homeworkId,
      noticeContent,
      noticeId,
      noticeMediaInfo: media.length > 0 ? media : undefined,
    })
  }

  static delete_teacher_holidayvideo_notice(noticeId: QorId): ZVNetSender {
    return query('DELETE', `${teacher}/notice/${noticeId}`)
  }

  // Answer tasks, audit and filters

  static get_teacher_holidayvideo_tasklist(
    pageNum: number,
    onlyToday: boolean,
    nameLike?: string,
  ): ZVNetSender {
    return query('GET', `${teacher}/tasklist`, { pageNum, pageSize: 10, onlyToday, nameLike })
  }

  static get_holidayvideo_common_holidayvideo_isAuditor(): ZVNetSender {
    return query('GET', `${common}/isAuditor`)
  }

  static get_holidayvideo_teacher_holidayvideo_my_audit_list(
    pageNum: number,
    { gradeCode, nameLike, subject }: Record<'gradeCode' | 'nameLike' | 'subject', string>,
  ): ZVNetSender {
    const params = { gradeCode, nameLike, subject, pageNum, pageSize: 20 }
    return query('GET', `${common}/myAuditList`, params)
  }

  static get_holidayvideo_teacher_holidayvideo_my_audit_detail(holidayvideoId: QorId): ZVNetSender {
    return query('GET', `${common}/${holidayvideoId}/reviewinfo`, { holidayvideoId })
  }

  static post_holidayvideo_teacher_holidayvideo_review_save(review: QorJsonMap): ZVNetSender {
    return body('POST', `/${teacher}/manage/video/review/save`, review)
  }

  static get_holidayvideo_common_holidayvideo_grade_and_course(): ZVNetSender {
    return query('GET', `${common}/gradeAndCourse`)
  }

  static get_holidayvideo_teacher_holidayvideo_sensitiveword_check(content: string): ZVNetSender {
    return query('GET', `${asStudent}/sensitiveword/check`, { content })
  }

  // Who has watched

  static get_teacher_holidayvideo_monitor_video(homeworkId: QorId): ZVNetSender {
    return query('GET', `${teacher}/monitor/video`, { homeworkId, videoType: 'VOD' })
  }

  static get_teacher_holidayvideo_monitor_video_clazzdetail(
    homeworkId: QorId,
    classorgId: QorId,
  ): ZVNetSender {
    const params = { homeworkId, classorgId, videoType: 'VOD' }
    return query('GET', `${teacher}/monitor/video/clazzdetail`, params)
  }

  static get_teacher_holidayvideo_monitor_video_studetail(
    homeworkId: QorId,
    stuUid: QorId,
  ): ZVNetSender {
    const params = { homeworkId, stuUid, videoType: 'VOD' }
    return query('GET', `${teacher}/monitor/video/studetail`, params)
  }
}
