/*
 * Lists explanation videos page by page and opens the player for the one tapped. `pages` serves
 * both the refresh list, which gets its `head`, and `QorLoaded`, which hands over the rows once
 * they are there. The cells keep no state of their own, so a row can be keyed by its place.
 */
import { observer } from 'mobx-react-lite'
import { TimeUtils } from '../../common/format/time_utils'
import { QorRefreshList } from '../../common/list/qor_refresh_list'
import type { QorRefreshListPages } from '../../common/list/qor_refresh_list_pages'
import { QorEmptyView } from '../../common/load/qor_empty_view'
import { QorLoaded } from '../../common/load/qor_loaded'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { QorRouter } from '../../kit/navigation/qor_router'
import { OwnPicture } from '../../kit/frame/own_picture'
import type { VideoexplainModel } from './videoexplain_model'
import './ve_refresh_view.css'

/** The videos of the library or of its search. */
export const VERefreshView = observer(function VERefreshView<Query>(props: {
  /**
   * `Query` is left open because the view never reads it; lists with different queries can share
   * the view.
   */
  pages: QorRefreshListPages<VideoexplainModel, Query>
}) {
  // While `awaitsSearch` holds, an empty view takes the place of the loading display, as nothing
  // has been asked for yet.
  const { pages } = props
  return (
    <QorRefreshList head={pages.head} pages={pages}>
      <QorLoaded load={pages} loading={pages.awaitsSearch && <QorEmptyView />}>
        {(rows) => (
          <div className="ve-refresh-view">
            {rows.map((model, at) => (
              <VideoexplainCell key={at} model={model} />
            ))}
          </div>
        )}
      </QorLoaded>
    </QorRefreshList>
  )
})

function VideoexplainCell({ model }: { model: VideoexplainModel }) {
  // The route takes the id as text, hence `String`. Passing it matters: the player page logs the
  // watching only when it has one.
  const play = () =>
    void QorRouter.jumpToPageWithNavigator('/QorViedoPage', {
      arguments: { videoUrl: model.url, videoId: String(model.id) },
    })
  // When this comes out empty, the last line of the cell stays blank instead of showing 更新 without
  // a time.
  const time = TimeUtils.formatDateTimeStamp(model.modifyDatetime, 'yyyy-MM-dd HH:mm')
  return (
    <ZVInkWell className="videoexplain-cell" callBack={play}>
      <span className="videoexplain-cell__picture">
        <OwnPicture src="images/icon_videoplay_bg.svg" alt="" width={128} height={72} />
        <OwnPicture src="images/homeworkDetail_videoPlayGray.svg" alt="" width={28} height={28} />
      </span>
      <span className="videoexplain-cell__name">
        {model.prefix}
        <span>{model.examPaperName}</span>）
      </span>
      <small>
        {model.gradeName} · {model.courseName}
      </small>
      <small>{time && `${time} 更新`}</small>
    </ZVInkWell>
  )
}
