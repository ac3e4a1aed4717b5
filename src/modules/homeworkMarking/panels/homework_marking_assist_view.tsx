import { ZVBarBtn } from '../../../kit/buttons/zv_bar_btn'
import { OwnPicture } from '../../../kit/frame/own_picture'
import type { AssistViewModel } from '../../../marking/controls/marking_ui_notify'
import './homework_marking_assist_view.css'

interface HomeworkMarkingAssistViewProps {
  questionName: string
  offer: AssistViewModel
  /** Goes back over the teacher's own marked answers. */
  modifyMarkedCallback: () => void
  /** Helps with other teachers' answers. */
  continueAssistCallback: () => void
}

/** Covers the marking area when the teacher's quota of the question is done. */
export function HomeworkMarkingAssistView(props: HomeworkMarkingAssistViewProps) {
  const { showModifyMarked, showAssist } = props.offer
  return (
    <section className="homework-marking-assist-view">
      <OwnPicture src="images/icon_success.svg" alt="" width={132} height={86} />
      <p>
        <b>{props.questionName}</b> 批改任务已完成
      </p>
      <div className="homework-marking-assist-view__buttons">
        {showModifyMarked && (
          <ZVBarBtn
            title="修改已阅得分"
            callBack={props.modifyMarkedCallback}
            bgColor="var(--main-color)"
          />
        )}
        {showAssist && (
          <ZVBarBtn
            title="继续协助批阅"
            callBack={props.continueAssistCallback}
            bgColor="var(--main-color)"
          />
        )}
      </div>
    </section>
  )
}
