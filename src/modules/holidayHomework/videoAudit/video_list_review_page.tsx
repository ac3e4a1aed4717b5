/*
 * Lists the videos of one plan with their review status, and leads on to the review screen, the
 * original question, the deleted videos and a sheet of past reviews. The cards come from one load,
 * info, which the screen state holds. While it is loaded again the former cards stay in the page,
 * marked as outdated, with a loading view after them; if it fails, a view with a retry takes their
 * place. Navigation goes through the state, which also decides when to reload.
 */
import { observer } from 'mobx-react-lite'
import { ZVFormatter } from '../../../common/format/zv_formatter'
import { QorLoadView } from '../../../common/load/qor_load_view'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import { ZVSheet } from '../../../kit/sheets/zv_sheet'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { VideoListReviewPageState } from './video_list_review_page_state'
import type { VideoPlanInfoBO } from './video_plan_info_bo'
import { VideoRecords } from './video_records'
import './video_cards.css'

/** The videos of one plan, each with how its review stands. */
export const VideoListReviewPage = observer(function VideoListReviewPage({
  args,
}: PageProps<'/VideoListReviewPage'>) {
  const state = useScreenState(
    () => new VideoListReviewPageState(args.holidayvideoId, args.holidayvideoName),
  )
  const { info } = state
  // Gates what depends on a settled answer. Until then the link to the deleted videos has no
  // callback and the cards carry the outdated class.
  const isReady = info.status === 'ready'
  // The failed status is picked out before QorLoaded gets the load, so a failed reload replaces
  // the cards even when earlier videos are still at hand.
  return (
    <QorSafeStack title={args.holidayvideoName}>
      <div className="video-list-review">
        <header>
          <h2>视频列表</h2>
          <ZVInkWell
            callBack={isReady ? () => state.gotoDeletePage() : undefined}
            className="video-card__link"
          >
            <OwnPicture src="images/video_audit_deleted.svg" alt="" width={14} height={14} />
            已删除
          </ZVInkWell>
        </header>
        {/* after a decision the former statuses are not to be trusted */}
        {info.status === 'failed' ? (
          <QorLoadView failure={info.failure} retry={() => void info.reload()} />
        ) : (
          <QorLoaded load={info} isEmpty={({ videos }) => videos.length === 0}>
            {({ videos }) => (
              <>
                {/* out of sight, they keep the user's place */}
                <div className={`video-cards ${isReady ? '' : 'video-cards--outdated'}`}>
                  {videos.map((video, at) => (
                    <VideoCard key={at} state={state} video={video} index={at} />
                  ))}
                </div>
                {!isReady && <QorLoadView />}
              </>
            )}
          </QorLoaded>
        )}
      </div>
    </QorSafeStack>
  )
})

/**
 * A waiting video has no color of its own and takes the dark text color in the card.
 */
const statuses: Record<string, { word: string; color?: string }> = {
  WAITREVIEW: { word: '待审' },
  SUCCESS: { word: '通过', color: 'var(--success-color)' },
  FAILURE: { word: '不通过', color: 'var(--warning-color)' },
}

interface VideoCardProps {
  state: VideoListReviewPageState
  video: VideoPlanInfoBO
  /**
   * Counted from 0; getTitle adds one where it numbers the videos.
   */
  index: number
}

function VideoCard({ state, video, index }: VideoCardProps) {
  const title = state.getTitle(video, index)
  // A status outside the table gives an empty object, so the card shows no word for it instead of
  // breaking the page.
  const { word, color } = statuses[video.reviewStatus] ?? {}
  // The log is newest first, so its head is the latest review. An empty log leaves this undefined,
  // which hides both the opinion and the link to the records.
  const [latest] = video.reviewLogList
  // A waiting video shows no opinion even when its log holds one. An empty message is falsy and
  // drops the line as well.
  const opinion = video.reviewStatus !== 'WAITREVIEW' && latest?.reviewMsg
  // The tap surface is a sibling of the inner links, not their parent, so that no button is nested
  // in another and each link keeps its own tap. A duration of 0 is shown as a dash, not as a time.
  return (
    <article className="video-card">
      <ZVInkWell
        callBack={() => void state.gotoReviewPage(video, index)}
        label={title}
        className="video-card__surface"
      />
      <h3>{title}</h3>
      <div className="video-card__line">
        <span>
          {video.durationMillisecond > 0
            ? ZVFormatter.formatterHHMMSSByMSec(video.durationMillisecond)
            : '-'}
        </span>
        {state.hasQuestion(video) && (
          <ZVInkWell callBack={() => state.gotoQuestion(video)} className="video-card__link">
            查看原题
          </ZVInkWell>
        )}
      </div>
      <div className="video-card__line">
        <span style={{ color: color ?? 'var(--dark-text-color)' }}>{word}</span>
        {latest && (
          <ZVInkWell
            callBack={() => showMoreBottomSheet(video, state.getTextWithType(video))}
            className="video-card__link"
          >
            更多
          </ZVInkWell>
        )}
      </div>
      {opinion && <p className="video-card__line">意见：{opinion}</p>}
    </article>
  )
}

/**
 * The card offers this only when the log has an entry, so the sheet has at least one review to
 * list. The name comes from the caller because it depends on the plan's studyType, which the video
 * itself doesn't carry.
 */
function showMoreBottomSheet(video: VideoPlanInfoBO, name: string): void {
  const title = (
    <>
      审核记录<small className="video-list-review__name">({name})</small>
    </>
  )
  ZVSheet.sheet(() => (
    <ZVCommonSheet title={title}>
      <ZVPopupList className="video-list-review__records">
        <VideoRecords video={video} />
      </ZVPopupList>
    </ZVCommonSheet>
  ))
}
