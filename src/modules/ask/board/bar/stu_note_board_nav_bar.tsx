/*
 * Draws the top bar of a board page from the page's notifier. `showBottomBtn` decides between two
 * states: the back button with an optional submit button, or the recording clock. The title stays
 * in both.
 */
import { observer } from 'mobx-react-lite'
import { ZVFormatter } from '../../../../common/format/zv_formatter'
import { ZVSingleBtn } from '../../../../kit/buttons/zv_single_btn'
import { ZVAppBar } from '../../../../kit/frame/zv_app_bar'
import { OwnPicture } from '../../../../kit/frame/own_picture'
import type { StuNoteBoardNotify } from '../stu_note_board_notify'
import './stu_note_board_nav_bar.css'

interface StuNoteBoardNavBarProps {
  notify: StuNoteBoardNotify
  title: string
  /**
   * Can't be reached from this bar while the clock shows, because the button is not rendered then.
   */
  backAction: () => void
  /** Absent: there is no such button. */
  submitHandle?: (() => void) | undefined
}

/** While a recording runs, its clock shows in place of the buttons. */
export const StuNoteBoardNavBar = observer(function StuNoteBoardNavBar(
  props: StuNoteBoardNavBarProps,
) {
  // The fields of `notify` are read below, during rendering; this is how `observer` learns what to
  // redraw for. While `canSubmit` is false, the submit button stays visible but has no callback.
  const { notify, title, backAction, submitHandle } = props
  return (
    <ZVAppBar>
      <div className="stu-note-board-nav-bar">
        {notify.showBottomBtn ? (
          <ZVSingleBtn label="返回" btnWidth={40} btnHeight={40} callBack={backAction}>
            <OwnPicture src="images/nav_back_gray.svg" alt="" />
          </ZVSingleBtn>
        ) : (
          <span role="timer">
            <OwnPicture src="images/stu_board_record.svg" alt="" width={14} height={14} />
            {ZVFormatter.formatterMMSSBySec(notify.recordTime)}
          </span>
        )}
        <h1>{title}</h1>
        {submitHandle && notify.showBottomBtn && (
          <ZVSingleBtn
            className="stu-note-board-nav-bar__submit"
            callBack={notify.canSubmit ? submitHandle : undefined}
          >
            提交
          </ZVSingleBtn>
        )}
      </div>
    </ZVAppBar>
  )
})
