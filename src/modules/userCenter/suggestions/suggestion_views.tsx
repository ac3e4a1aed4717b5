/*
 * Draws complaints without knowing their record type: the list leaves the inside of a card to the
 * caller's render function, and the status and the answer take plain values. Rows come from the
 * paged load, which also feeds the refresh list around them.
 */
import type { ReactNode } from 'react'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import type { QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { HDThumbnails } from '../../homework/media/hd_thumbnails'
import './suggestion_texts.css'
import './suggestion_views.css'

/** Complaints in pages, a card for each. */
export function SuggestionList<Row>(props: {
  pages: QorRefreshListPages<Row>
  children: (row: Row) => ReactNode
}) {
  // `Row` promises no id, so the index is the key: state kept inside a card belongs to its
  // position, not to its record.
  const { pages, children: card } = props
  return (
    <QorRefreshList head={pages.head} pages={pages}>
      <QorLoaded load={pages} loading={null}>
        {(rows) =>
          rows.map((row, index) => (
            <article key={index} className="suggestion-card">
              {card(row)}
            </article>
          ))
        }
      </QorLoaded>
    </QorRefreshList>
  )
}

/**
 * A solved complaint has the base class alone; an open one adds the modifier.
 */
export function SuggestionStatus({ isSolved }: { isSolved: boolean }) {
  return (
    <span className={`suggestion-status ${isSolved ? '' : 'suggestion-status--open'}`}>
      {isSolved ? '已处理' : '未处理'}
    </span>
  )
}

/** What the school has answered. */
export function SuggestionResult(props: {
  remarks: string
  remarkFileUrls: readonly string[]
  children?: ReactNode
}) {
  return (
    <div className="suggestion-box">
      <h2 className="suggestion-heading">处理结果</h2>
      <p className="suggestion-text">{props.remarks}</p>
      <HDThumbnails urls={props.remarkFileUrls} />
      {props.children}
    </div>
  )
}
