/*
 * Frames a reading page with its bar and shows one of three things below: the content, a failure
 * or the loading view. It observes the load, so the change from one to the other needs nothing
 * from the page. The page supplies the content as a function and may add its own handlers for
 * going back and for picking an article.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { showInstructions } from '../../../audio_homework/ah_instructions'
import { AHAppBar, AHIconBtn } from '../../../audio_homework/views/ah_app_bar'
import { QorEmptyView } from '../../../common/load/qor_empty_view'
import { QorLoadView } from '../../../common/load/qor_load_view'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { QorEmptyAlert } from '../../../kit/alerts/qor_empty_alert'
import { ZVDialog } from '../../../kit/alerts/zv_dialog'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import type { AHInfoModel } from './ah_info_model'
import type { AHReading } from './ah_reading'
import './ah_reading_frame.css'

interface AHReadingFrameProps {
  title: string
  reading: AHReading
  navBackClick?: () => void
  /** Given, the bar has "选题". */
  pickerBtnClick?: () => void
  /**
   * Called only with a loaded model, so a page's content need not deal with a missing one.
   */
  children: (model: AHInfoModel) => ReactNode
}

/** The frame of a student's two reading pages. */
export const AHReadingFrame = observer(function AHReadingFrame(props: AHReadingFrameProps) {
  const { title, reading, navBackClick, pickerBtnClick } = props
  const { signal } = useLayer()
  const { value: model, status } = reading.load
  // Does nothing while the homework is still loading, since it is not yet known whether there is a
  // requirement. After a failure, or with an empty comment, the empty alert appears.
  const showGuide = () => {
    if (!model && status !== 'failed') return
    const message = model?.info.comment
    if (message) showInstructions({ title: '朗读要求', message, signal })
    else ZVDialog.show(() => <QorEmptyAlert title="朗读要求" />)
  }
  const topBar = (
    <AHAppBar title={title} navBackClick={navBackClick}>
      <AHIconBtn icon="homeworkDetail_guide" title="说明" callBack={showGuide} />
      {pickerBtnClick && (
        <AHIconBtn icon="homeworkDetail_picker" title="选题" callBack={pickerBtnClick} />
      )}
    </AHAppBar>
  )
  // A model goes first: once there is one, the status no longer matters here.
  return (
    <QorSafeStack title={title} topBar={topBar} navBackClick={navBackClick}>
      {model && <div className="ah-reading">{props.children(model)}</div>}
      {!model && (status === 'failed' ? <QorEmptyView /> : <QorLoadView />)}
    </QorSafeStack>
  )
})
