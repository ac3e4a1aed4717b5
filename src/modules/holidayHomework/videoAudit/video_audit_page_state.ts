/*
 * Holds the search terms and the paged list of an auditor's plans, and reads the server's answers
 * entry by entry. A search stores the filter and restarts the list, which gets its pages from
 * requestPlans with the terms gathered in the searchedBy callback. Entries that can't be read are
 * reported, counted and left out. open ties the list to the screen's signal before it starts the
 * first search.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { refreshSchoolYears } from '../../../global/refresh_school_years'
import type { QorJsonMap } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { onReturn } from '../../../kit/navigation/on_return'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { ask } from '../../../net/ask'
import { QorHolidayvideoNet } from '../../../net/qor_holidayvideo_net'
import type { AuditFilter } from './tch_share_sift_view_state'

/** A plan of videos that is given to the auditor. */
const VideoAuditEntity = qorModel({
  holidayvideoId: kind.id,
  holidayvideoName: kind.required(kind.text),
  typeName: kind.required(kind.text),
  studyType: kind.text,
  reviewedVideoCount: kind.required(kind.int),
  pendingVideoCount: kind.required(kind.int),
  courseName: kind.required(kind.text),
  courseCode: kind.required(kind.text),
  gradeCode: kind.required(kind.text),
})
export type VideoAuditEntity = QorRead<typeof VideoAuditEntity>

const AuditPage = kind.into(
  qorModel({ records: kind.named('dataList', kind.records), totalCount: kind.int }),
  ({ records, totalCount }) => {
    // readable gives one row or none, so the difference in length is the number left out: 10
    // records with 2 bad ones give 8 rows and leftOut 2.
    const rows = records.flatMap(readable)
    return { rows, totalCount, leftOut: records.length - rows.length }
  },
)

/** With nothing but bad entries the load has failed: the auditor does have plans. */
const FirstAuditPage = kind.into(AuditPage, (page) => {
  // A page that came without any records has leftOut 0 and passes as a true empty result.
  if (page.rows.length === 0 && page.leftOut > 0) throw new TypeError('expected a plan, got none')
  return page
})

/** One bad entry must not keep the auditor from the others. */
function readable(record: QorJsonMap): VideoAuditEntity[] {
  try {
    return [VideoAuditEntity(record)]
  } catch (error) {
    // The optional call skips the report where the platform has no reportError; the entry is
    // dropped either way.
    globalThis.reportError?.(new Error(`Error parsing data: ${String(error)}`))
    return []
  }
}

type Query = AuditFilter & { nameLike: string }

/** The auditor's plans, by name, grade and subject. */
export class VideoAuditPageState {
  /** As it is typed. */
  nameLike = ''
  filter: AuditFilter = { gradeCode: '', subject: '' }
  readonly list = new QorRefreshListPages(requestPlans, (plan) => plan.holidayvideoId).searchedBy(
    () => ({ ...this.filter, nameLike: this.nameLike }),
  )

  constructor() {
    // filter is tracked by reference, so it must be replaced as a whole: a change to one of its
    // fields would not be noticed.
    makeAutoObservable(this, { filter: observableRef, list: false }, { autoBind: true })
  }

  open(signal: AbortSignal): void {
    this.list.endWith(signal)
    // the cards count the videos that wait
    onReturn(() => void this.list.renew(), signal)
    this.search()
    void refreshSchoolYears(signal)
  }

  type(nameLike: string): void {
    this.nameLike = nameLike
  }

  search(filter = this.filter): void {
    // Stored before the search starts, because the list takes its terms from this.filter. Called
    // without an argument, search keeps the filter in force.
    this.filter = filter
    void this.list.search()
  }

  gotoDetail({ holidayvideoId, holidayvideoName }: VideoAuditEntity): void {
    void QorRouter.jumpToPageWithNavigator('/VideoListReviewPage', {
      arguments: { holidayvideoId, holidayvideoName },
    })
  }
}

function requestPlans(pageNum: number, query: Query, signal: AbortSignal) {
  const sender = QorHolidayvideoNet.get_holidayvideo_teacher_holidayvideo_my_audit_list(
    pageNum,
    query,
  )
  // A later page of nothing but bad entries adds no rows instead of failing, since plans are
  // already listed by then.
  return ask(sender, pageNum === 1 ? FirstAuditPage : AuditPage, signal)
}
