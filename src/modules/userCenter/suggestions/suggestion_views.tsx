import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { QorFile } from '../../../common/file/qor_file'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import type { QorRefreshListPages } from '../../../common/list/qor_refresh_list_pages'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorCommonUiSetting } from '../../../common/page/qor_common_ui_setting'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { HDPhotoPreviewPage } from '../../homework/hd_photo_preview_page'
import type { HDPhoto } from '../../homework/hd_photo_preview_page_state'
import './suggestion_views.css'

/** Complaints in pages, a card for each. */
export function SuggestionList<Row>(props: {
  pages: QorRefreshListPages<Row>
  children: (row: Row) => ReactNode
}) {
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
      <SuggestionPictures urls={props.remarkFileUrls} />
      {props.children}
    </div>
  )
}

/** Thumbnails; a tap shows the whole pictures. */
export function SuggestionPictures({ urls }: { urls: readonly string[] }) {
  if (urls.length === 0) return null
  return (
    <PictureGrid gap={12}>
      {urls.map((url, index) => (
        <ZVInkWell
          key={url}
          label={`图片${index + 1}`}
          className="suggestion-picture"
          callBack={() => previewPictures(urls, index)}
        >
          <img src="images/image_placeholder.svg" alt="" />
          <img
            src={QorFile.thumbnailUrl(url)}
            alt=""
            loading="lazy"
            onError={(event) => (event.currentTarget.style.display = 'none')}
          />
        </ZVInkWell>
      ))}
    </PictureGrid>
  )
}

export const PictureGrid = observer(function PictureGrid(props: {
  gap: number
  children: ReactNode
}) {
  const gridTemplateColumns = `repeat(${QorCommonUiSetting.instance.rowCount}, minmax(0, 1fr))`
  return (
    <div style={{ display: 'grid', gridTemplateColumns, gap: props.gap }}>{props.children}</div>
  )
})

export function previewPictures(images: readonly HDPhoto[], index: number): void {
  void QorRouter.fadeJump(() => <HDPhotoPreviewPage images={images} index={index} />)
}
