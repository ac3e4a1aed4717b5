/*
 * Loads the progress of teachers and joins it with the set of those who are online. The set
 * outlives a change of school, so that change costs one request, while a reload drops the set and
 * asks for both. The exam paper comes from the page around the tab, and the query of `rows` is the
 * one record of which school is chosen.
 */
import { percentOf } from '../../../../common/format/exact_numbers'
import { QorRefreshListHead } from '../../../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../../../common/load/qor_load'
import { QorTableSort } from '../../../../common/table/qor_table_sort'
import type { QorId } from '../../../../json/qor_json'
import { ZVEventBus } from '../../../../kit/events/zv_event_bus'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { done, type QorAnswer } from '../../../../net/ask'
import { MarkingExceptionRuleChangeEvent } from '../exam_monitor_events'
import type { MonitorSchool, TeacherSchoolProgressModel } from '../models/monitor_records'
import { askOnline, askTeachers } from '../monitor_requests'
import type { MonitorPageState } from '../pages/monitor_page_state'

/** The page around the tab. */
export type MonitorPage = Pick<MonitorPageState<unknown>, 'scope' | 'renew'>

export type TeacherRow = TeacherSchoolProgressModel & { isOnline: boolean }

/**
 * Either figure is enough: 3 marked of a total of 0 still counts as having tasks.
 */
export function hasTasks({ markedTaskCount, totalTaskCount }: TeacherRow): boolean {
  return markedTaskCount !== 0 || totalTaskCount !== 0
}

/** The teachers of all schools or of one, in both monitors. */
export class TeacherProgressTabState implements ScreenState {
  readonly rows = new QorLoad((schoolId: QorId | undefined, signal) => this.ask(schoolId, signal))
  /** Who pulls these rows down gets a new ring above them, too. */
  readonly head = new QorRefreshListHead({
    // The page's own renewal is not awaited; the head follows the reload of the rows alone.
    reload: () => {
      void this.page.renew()
      return this.reload()
    },
  })
  readonly sort = new QorTableSort({
    // Without missions there is nothing to divide by, and -1 keeps such a teacher apart from one
    // who has marked 0 of 10.
    progress: (row: TeacherRow) =>
      row.missionCount > 0 ? percentOf(row.markedTaskCount, row.missionCount) : -1,
    arbitration: (row) => row.causeArbitrationCount,
    exception: (row) => row.doubleMarkedExceptionCount,
  })
  /** Kept over a change of school. */
  private online: ReadonlySet<QorId> | undefined
  private readonly page: MonitorPage
  private readonly followsRules: boolean

  constructor(page: MonitorPage, { followsRules = false } = {}) {
    this.page = page
    this.followsRules = followsRules
  }

  open(signal: AbortSignal): void {
    // Only a tab built with `followsRules` listens, and the signal ends the listening.
    if (this.followsRules) {
      ZVEventBus.on(
        MarkingExceptionRuleChangeEvent,
        () => void this.head.show(this.reload()),
        signal,
      )
    }
    // An undefined query stands for all schools.
    void this.rows.endWith(signal).start(undefined)
  }

  /**
   * The set must go before the rows reload, because `ask` would otherwise reuse it and show old
   * dots.
   */
  private reload(): Promise<QorAnswer<unknown>> {
    this.online = undefined
    return this.rows.reload()
  }

  /** Its place behind "全部学校". */
  schoolIndex(schools: readonly MonitorSchool[]): number {
    // `findIndex` gives -1 when no school is chosen or the chosen one is not in the list, and both
    // become 0; the third school gives 3.
    return schools.findIndex(({ schoolId }) => schoolId === this.rows.query) + 1
  }

  chooseSchool(school: MonitorSchool | undefined): void {
    void this.rows.start(school?.schoolId)
  }

  private async ask(
    schoolId: QorId | undefined,
    signal: AbortSignal,
  ): Promise<QorAnswer<TeacherRow[]>> {
    const { examPaperId } = this.page.scope
    const online = this.online ? done(this.online) : await askOnline(examPaperId, signal)
    if (online.status !== 'done') return online
    // Stored before the teachers are asked, so if that second request fails, the next choice of
    // school can still use the set.
    this.online = online.value
    const answer = await askTeachers(examPaperId, schoolId, signal)
    if (answer.status !== 'done') return answer
    // Reached only when both answers are there; a failed load leaves the sorting as it was.
    this.sort.suspend()
    return done(answer.value.map((row) => ({ ...row, isOnline: online.value.has(row.teacherId) })))
  }
}
