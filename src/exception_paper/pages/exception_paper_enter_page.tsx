/*
 * Shows a button with the number of abnormal cards of a paper and leads the user on to them. The
 * state built from the route arguments holds the load of the class list; the button stands inside
 * QorLoaded for that load and takes its count and its callback from the same state.
 */
import { observer } from 'mobx-react-lite'
import { RowArrow } from '../../common/icons/arrows'
import { QorLoaded } from '../../common/load/qor_loaded'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { OwnPicture } from '../../kit/frame/own_picture'
import { EPCounted } from '../ep_alerts'
import { ExceptionPaperEnterPageState } from './exception_paper_enter_page_state'
import '../exception_paper.css'

/** The way to the abnormal cards of a paper. */
export const ExceptionPaperEnterPage = observer(function ExceptionPaperEnterPage({
  args,
}: PageProps<'/ExceptionPaperEnterPage'>) {
  const state = useScreenState(() => new ExceptionPaperEnterPageState(args))
  // Both are plain getters worked out from the class list at this read, so they are taken anew in
  // each render. With a total of 0 or a finished exam the button gets no callback, though the
  // count is still drawn.
  const { total, isEnabled } = state
  return (
    <QorSafeStack title={args.exampaperTitle}>
      <QorLoaded load={state.classes} loading={null} isEmpty={() => false}>
        {() => (
          <ZVSingleBtn callBack={isEnabled ? () => state.enter() : undefined} className="ep-enter">
            <OwnPicture
              src="images/ic_mission_exception_handle.svg"
              alt=""
              width={36}
              height={36}
            />
            <span className="ep-enter__text">
              <EPCounted name="处理异常卷" count={total} />
            </span>
            <RowArrow isLarge />
          </ZVSingleBtn>
        )}
      </QorLoaded>
    </QorSafeStack>
  )
})
