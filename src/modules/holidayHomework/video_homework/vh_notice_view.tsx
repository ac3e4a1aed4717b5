/*
 * Shows the newest notice in a bar and opens a sheet with all of them. Bar and sheet read the same
 * load, so what a refresh brings appears in both. The bar makes a new head for each opening,
 * starts its refresh and passes it to the sheet together with the load.
 */
import { observer } from 'mobx-react-lite'
import { QorRefreshList } from '../../../common/list/qor_refresh_list'
import { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import type { QorLoad } from '../../../common/load/qor_load'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorCommonUiSetting } from '../../../common/page/qor_common_ui_setting'
import type { QorId } from '../../../json/qor_json'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import { OwnPicture } from '../../../kit/frame/own_picture'
import type { VHNoticeModel } from '../../homework/announcements/vh_notice_model'
import { HDThumbnails } from '../../homework/media/hd_thumbnails'
import './vh_notice_view.css'

interface Notices {
  notices: QorLoad<VHNoticeModel[], QorId>
}

/** The newest notice, and the way to all of them. */
export const VHNoticeBar = observer(function VHNoticeBar({ notices }: Notices) {
  // Relies on the rows coming newest first. It is undefined before anything has loaded as well as
  // for an empty list.
  const newest = notices.value?.[0]
  const showAll = () => {
    // A load that hasn't been started has nothing to show or repeat, so the tap is ignored.
    if (notices.status === 'idle') return
    const head = new QorRefreshListHead(notices)
    // Not awaited, so the sheet opens at once with the rows already there.
    void head.refresh()
    ZVSheet.sheet(() => <VHNoticeView notices={notices} head={head} />)
  }
  // A notice without text invites the user to look at its pictures. Without a notice,
  // notices.value tells an empty list, which is said in words, from one not loaded yet, which
  // shows nothing.
  return (
    <section className="vh-notice-bar">
      <h2>
        <OwnPicture src="images/video_notice_voice.svg" alt="" width={16} height={16} />
        公告
      </h2>
      <p>
        {newest && <time>{newest.createDatetime}</time>}
        {newest ? newest.noticeContent || '点击查看图片详情' : notices.value && '暂无公告'}
      </p>
      <ZVSingleBtn
        label="全部公告"
        className="vh-notice-bar__all"
        backgroundColor="transparent"
        callBack={showAll}
      >
        <OwnPicture src="images/icon_menu_normal.svg" alt="" width={18} height={18} />
      </ZVSingleBtn>
    </section>
  )
})

function VHNoticeView({ notices, head }: Notices & { head: QorRefreshListHead }) {
  return (
    <ZVCommonSheet title="公告" height={500}>
      <QorRefreshList head={head}>
        <QorLoaded load={notices} loading={null}>
          {(rows) => rows.map((notice, at) => <NoticeCard key={at} notice={notice} />)}
        </QorLoaded>
      </QorRefreshList>
    </ZVCommonSheet>
  )
}

const NoticeCard = observer(function NoticeCard({ notice }: { notice: VHNoticeModel }) {
  // A notice may lack text, and its paragraph is then left out; without media the thumbnails get
  // an empty list.
  return (
    <article className="vh-notice-card">
      <time>
        <OwnPicture src="images/video_notice_time.svg" alt="" width={13} height={13} />
        {notice.createDatetime}
      </time>
      {notice.noticeContent && <p>{notice.noticeContent}</p>}
      <HDThumbnails
        urls={notice.noticeMediaInfo.map(({ url }) => url)}
        columns={QorCommonUiSetting.instance.picRowCount}
      />
    </article>
  )
})
