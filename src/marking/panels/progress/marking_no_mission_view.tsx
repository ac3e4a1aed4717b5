/*
 * Fills the empty marking area with a picture, a message and a refresh button that calls the
 * parent back. The message depends on the paper type and on whether there is a question name to
 * point at; nothing is loaded or remembered here.
 */
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { OwnPicture } from '../../../kit/frame/own_picture'
import type { PaperType } from '../../models/paper_type'
import './marking_no_mission_view.css'

interface MarkingNoMissionViewProps {
  paperType: PaperType
  /** "第3题", or empty when there is no question either. */
  questionName: string
  refreshCallBack: () => void
}

/** Covers the marking area while there is no answer to put on the board. */
export function MarkingNoMissionView(props: MarkingNoMissionViewProps) {
  const { paperType, questionName, refreshCallBack } = props
  return (
    <div className="marking-no-mission-view">
      <OwnPicture src="images/icon_common_nodata.svg" alt="" width={128} height={128} />
      <p className="marking-no-mission-view__message">
        {resolveMarkingNoMissionMessage(paperType, questionName)}
      </p>
      <ZVSingleBtn
        callBack={refreshCallBack}
        className="marking-no-mission-view__refresh"
        radius={21}
        btnWidth={82}
        btnHeight={38}
      >
        刷新
      </ZVSingleBtn>
    </div>
  )
}

/**
 * Only problem papers have a message for an empty question name. Otherwise the name is put into
 * the text: arbitration with 第3题 gives 本题暂无待处理仲裁任务，可【刷新】或点击上方【第3题】选择其他题目. Each type other than
 * 'exception' gets the arbitration wording.
 */
function resolveMarkingNoMissionMessage(paperType: PaperType, questionName: string): string {
  const isException = paperType === 'exception'
  if (isException && questionName === '') return '当前暂无待处理问题卷，可点击【刷新】重试'
  const what = isException ? '问题卷' : '仲裁任务'
  return `本题暂无待处理${what}，可【刷新】或点击上方【${questionName}】选择其他题目`
}
