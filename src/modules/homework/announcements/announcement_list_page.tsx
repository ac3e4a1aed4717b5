/*
 * Shows a homework's announcements in a list that can be refreshed, with a button for adding one.
 * Loading and deleting belong to AnnouncementListPageState, while adding and editing open another
 * page. That page does not hand its result back here: the state hears of it through an event and
 * reads the list again.
 */
import { TimeUtils } from '../../../common/format/time_utils'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { HDThumbnails } from '../media/hd_thumbnails'
import { AnnouncementListPageState } from './announcement_list_page_state'
import type { VideoNoticeModel } from './video_notice_model'
import './announcement_list_page.css'

/** What the teachers have announced to the students of one video homework. */
export function AnnouncementListPage({ args }: PageProps<'/AnnouncementListPage'>) {
  // The title serves the heading alone. The remaining arguments say which homework is meant, and
  // go both to the state and to the page for writing.
  const { title, ...board } = args
  const state = useScreenState(() => new AnnouncementListPageState(board))
  // Without a notice the key notice_model is left out altogether, and the opened page starts an
  // empty draft. With one, its text, pictures and id go along, so the same notice is changed.
  const write = (notice_model?: VideoNoticeModel) =>
    void QorRouter.jumpToPageWithNavigator('/AddAnnouncementPage', {
      arguments: { ...board, ...(notice_model && { notice_model }) },
    })
  // The button for adding stands outside the refreshed list, so it is there while the notices are
  // still loading or could not be loaded. The page passes the load on as an object, and the inner
  // function draws the rows once there are some.
  return (
    <QorSafeStack title={title}>
      <QorRefreshList head={state.head}>
        <QorLoaded load={state.notices} loading={null}>
          {(notices) => (
            <div className="announcement-list-page">
              {notices.map((notice) => (
                <AnnouncementListCell
                  key={notice.id}
                  notice={notice}
                  onEditClick={() => write(notice)}
                  onDeleteClick={() => void state.delete(notice)}
                />
              ))}
            </div>
          )}
        </QorLoaded>
      </QorRefreshList>
      <ZVInkWell label="发布公告" className="announcement-list-page__add" callBack={() => write()}>
        <OwnPicture src="images/icon_suggestReply_button.svg" alt="" width={60} height={60} />
      </ZVInkWell>
    </QorSafeStack>
  )
}

/**
 * Keeps no state of its own: the page binds both callbacks to the row's notice. The buttons for
 * editing and deleting appear only if the notice's canModify is set, and a notice without text
 * gets no empty paragraph.
 */
function AnnouncementListCell(props: {
  notice: VideoNoticeModel
  onEditClick: () => void
  onDeleteClick: () => void
}) {
  const { canModify, createDatetime, noticeContent, imageUrls } = props.notice
  return (
    <article className="announcement-list-cell">
      <header>
        <OwnPicture src="images/icon_suggestReply_time.svg" alt="" width={14} height={14} />
        <time>{TimeUtils.formatDateTimeStamp(createDatetime, 'yyyy-MM-dd HH:mm')}</time>
        {canModify && (
          <>
            <ZVSingleBtn label="编辑" callBack={props.onEditClick}>
              <OwnPicture src="images/ic_edit.svg" alt="" width={18} height={18} />
            </ZVSingleBtn>
            <ZVSingleBtn label="删除" callBack={props.onDeleteClick}>
              <OwnPicture src="images/icon_wrongpaper_delete.svg" alt="" width={18} height={18} />
            </ZVSingleBtn>
          </>
        )}
      </header>
      {noticeContent && <p>{noticeContent}</p>}
      <HDThumbnails urls={imageUrls} />
    </article>
  )
}
