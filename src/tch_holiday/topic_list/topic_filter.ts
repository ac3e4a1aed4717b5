import type { HolidayHomeworkFilter } from '../../net/qor_homework_net'

/** What the drawer chooses. */
export interface TopicFilter {
  /** Absent: all. */
  currentSubjectCode?: string | undefined
  currentType: string
  /** Between them the video goes on air. */
  startDatetime?: number | undefined
  endDatetime?: number | undefined
  /** Only for the drawer: the server gets the two times. */
  onlyToday: boolean
}

export const allContent = '全部内容'
/** The server knows each by its place here. */
export const contentTypes = [allContent, '打卡', '视频', '练习', '资料']

export const noFilter: TopicFilter = { currentType: allContent, onlyToday: false }

export function filterParameters(filter: TopicFilter): HolidayHomeworkFilter {
  const type = contentTypes.indexOf(filter.currentType)
  return {
    holidayTaskType: type > 0 ? type : undefined,
    subjectCode: filter.currentSubjectCode,
    videoStartDatetime: filter.startDatetime,
    videoEndDatetime: filter.endDatetime,
  }
}
