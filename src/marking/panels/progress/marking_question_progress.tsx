import { observer } from 'mobx-react-lite'
import { QorLoadView } from '../../../common/load/qor_load_view'
import { type QorColumn, QorTable } from '../../../common/table/qor_table'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ZVBarBtn } from '../../../kit/buttons/zv_bar_btn'
import { useMarking } from '../../pages/marking_context'
import { MarkingProgressRetry } from './marking_progress_retry'
import { type MarkingProgressQuestions, MarkingProgressState } from './marking_progress_state'
import type { MarkingProgressModel } from './marking_progress_model'
import './marking_question_progress.css'

const columns: QorColumn<MarkingProgressModel>[] = [
  { title: '阅卷老师', cell: (teacher) => teacher.tchName },
  { title: '均分', cell: (teacher) => teacher.average },
  { title: '进度', cell: (teacher) => teacher.progress },
]

interface MarkingQuestionProgressProps extends MarkingProgressQuestions {
  /** Goes back over the teacher's own marked answers. */
  modifyCallBack: () => void
  /** Helps with other teachers' answers. */
  assistCallBack: () => void
}

/** Covers the marking area when the teacher has nothing left to mark of the current questions. */
export function MarkingQuestionProgress(props: MarkingQuestionProgressProps) {
  const { modifyCallBack, assistCallBack, ...questions } = props
  return (
    <section className="marking-question-progress">
      <h2 className="marking-question-progress__title">本题进度</h2>
      <Teachers key={questions.questionIds.join()} {...questions} />
      <WhatNext modifyCallBack={modifyCallBack} assistCallBack={assistCallBack} />
    </section>
  )
}

const Teachers = observer(function Teachers(questions: MarkingProgressQuestions) {
  const state = useScreenState(() => new MarkingProgressState(questions))
  return (
    <div className="marking-question-progress__teachers">
      <QorTable columns={columns} rows={state.rows} rowHeight={30} />
      {state.status === 'waiting' && (
        <div className="marking-question-progress__wait">
          <QorLoadView />
        </div>
      )}
      {state.status === 'failed' && <MarkingProgressRetry retry={() => state.retry()} />}
    </div>
  )
})

const WhatNext = observer(function WhatNext(
  props: Pick<MarkingQuestionProgressProps, 'modifyCallBack' | 'assistCallBack'>,
) {
  const { message, showModifyMarked, showAssist } = useMarking().uiNotify.assistViewModel
  return (
    <>
      <p className="marking-question-progress__message">{message}</p>
      <div className="marking-question-progress__buttons">
        {showModifyMarked && (
          <ZVBarBtn
            title="修改已阅得分"
            callBack={props.modifyCallBack}
            bgColor="var(--main-color)"
          />
        )}
        {showAssist && (
          <ZVBarBtn title="协助批阅" callBack={props.assistCallBack} bgColor="var(--main-color)" />
        )}
      </div>
    </>
  )
})
