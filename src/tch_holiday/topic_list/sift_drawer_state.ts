/*
 * Keeps the filter being edited in the drawer and loads the subjects it can offer. Every choice
 * goes through change(), which puts a new filter object in place of the old. The subjects come
 * from the local database or, for a given holiday task, from the server, and open() starts that
 * load. "Only today" is a mode over the same two times, and choosing either day ends it.
 */
import dayjs from 'dayjs'
import { makeAutoObservable, observableRef } from 'mobx'
import { QorLoad } from '../../common/load/qor_load'
import type { FilterOption } from '../../global/filter/filter_choice'
import type { QorId } from '../../json/qor_json'
import { kind, qorModel } from '../../json/qor_model'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { QorUser } from '../../model/qor_user'
import { ask, done, type QorAnswer } from '../../net/ask'
import { QorHomeworkNet } from '../../net/qor_homework_net'
import { QorSQL } from '../../sql/qor_sql'
import { allContent, type TopicFilter } from './topic_filter'

const allSubjects: FilterOption = { code: '', name: '全部科目' }

/** The drawer's own copy of a filter. */
export class SiftDrawerState implements ScreenState {
  filter: TopicFilter
  private readonly courses: QorLoad<FilterOption[]>

  /** With `holidayTaskId` it offers that task's subjects, else all that the school teaches. */
  constructor(filter: TopicFilter, holidayTaskId?: QorId) {
    this.filter = filter
    // The query is ignored: the source is settled by the task given at construction.
    this.courses = new QorLoad((_, signal) =>
      holidayTaskId === undefined ? schoolCourses() : shelvedCourses(holidayTaskId, signal),
    )
    makeAutoObservable<SiftDrawerState, 'courses'>(this, { filter: observableRef, courses: false })
  }

  get subjects(): FilterOption[] {
    // Nothing is offered until the load has a value, so "all subjects" does not stand alone
    // meanwhile. A loaded but empty list does give just that one option.
    return this.courses.value ? [allSubjects, ...this.courses.value] : []
  }

  open(signal: AbortSignal): void {
    void this.courses.endWith(signal).start()
  }

  /**
   * The empty code of "all subjects" becomes undefined, which is how the filter says all.
   */
  chooseSubject(code: string): void {
    this.change({ currentSubjectCode: code || undefined })
  }

  chooseType(currentType: string): void {
    this.change({ currentType })
  }

  chooseStart(day: Date): void {
    this.change({ onlyToday: false, startDatetime: dayjs(day).startOf('day').valueOf() })
  }

  chooseEnd(day: Date): void {
    // The end is cut to a whole second: 2 July becomes 23:59:59.000, not 23:59:59.999.
    const endDatetime = dayjs(day).endOf('day').millisecond(0).valueOf()
    this.change({ onlyToday: false, endDatetime })
  }

  toggleOnlyToday(): void {
    // Switching on forced the type to video, so switching off opens it to all content; the type
    // chosen before that is not brought back. resetDates() alone leaves the type as it is.
    if (this.filter.onlyToday) {
      this.resetDates()
      this.chooseType(allContent)
      return
    }
    // One reading of the clock serves both ends, so they fall on the same day even around
    // midnight. The times are fixed here and do not move on with the date.
    const today = dayjs()
    this.change({
      onlyToday: true,
      currentType: '视频',
      startDatetime: today.startOf('day').valueOf(),
      endDatetime: today.endOf('day').valueOf(),
    })
  }

  resetDates(): void {
    this.change({ onlyToday: false, startDatetime: undefined, endDatetime: undefined })
  }

  /**
   * A new object is needed twice over: only the reference is observed, and the old one may still
   * belong to the caller.
   */
  private change(values: Partial<TopicFilter>): void {
    this.filter = { ...this.filter, ...values }
  }
}

/**
 * Reads the local database, so there is no signal to pass, and wraps the rows as a finished answer
 * to match the server's variant.
 */
async function schoolCourses(): Promise<QorAnswer<FilterOption[]>> {
  const courses = await QorSQL.instance.queryAllActiveCourse(String(QorUser.instance.schoolId))
  return done(courses.map((one) => ({ code: one.subjectCode, name: one.subjectName })))
}

function shelvedCourses(holidayTaskId: QorId, signal: AbortSignal) {
  const sender = QorHomeworkNet.get_homework_appoint_holidayTask_listshelvedcourse(holidayTaskId)
  return ask(sender, kind.list(qorModel({ code: kind.text, name: kind.text })), signal)
}
