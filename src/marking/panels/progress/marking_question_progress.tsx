/*
 * Takes the place of the board when the teacher's own work on the current questions is done. The
 * upper part loads and lists the progress of the teachers; the lower part shows a message and the
 * ways to go on that the parent offers. The two are independent, so the buttons can be used while
 * the list is still loading or has failed.
 */
import { observer } from 'mobx-react-lite'
import { type QorColumn, QorTable } from '../../../common/table/qor_table'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { ZVBarBtn } from '../../../kit/buttons/zv_bar_btn'
import { MarkingProgressState } from './marking_progress_state'
import type { MarkingProgressModel } from './marking_progress_model'
import type { MarkedQuestions } from '../../../net/exam_marking_net'
import { QorLoaded } from '../../../common/load/qor_loaded'
import type { AssistViewModel } from '../../controls/marking_ui_notify'
import './marking_question_progress.css'

/**
 * The cells are texts that the model has already prepared, including the dash for a missing
 * average, so no formatting is needed here.
 */
const columns: QorColumn<MarkingProgressModel>[] = [
  { title: '阅卷老师', cell: (teacher) => teacher.tchName },
  { title: '均分', cell: (teacher) => teacher.average },
  { title: '进度', cell: (teacher) => teacher.progress },
]

interface MarkingQuestionProgressProps {
  questions: MarkedQuestions
  offer: AssistViewModel
  /** Goes back over the teacher's own marked answers. */
  modifyCallBack: () => void
  /** Helps with other teachers' answers. */
  assistCallBack: () => void
}

/** Covers the marking area when the teacher has nothing left to mark of the current questions. */
export function MarkingQuestionProgress(props: MarkingQuestionProgressProps) {
  // The joined ids serve as the key of `Teachers`: going from questions 1 and 2 to question 3
  // changes it from "1,2" to "3". React then mounts a new component with its own state, and the
  // rows of the former questions don't linger.
  const { questions } = props
  return (
    <section className="marking-question-progress">
      <h2 className="marking-question-progress__title">本题进度</h2>
      <Teachers key={questions.questionIds.join()} {...questions} />
      <WhatNext {...props} />
    </section>
  )
}

/**
 * Receives the questions spread out as its props, so the props object itself can be handed to the
 * state. The table is drawn even without a value, with its headings and no rows, and the load view
 * below it reports on the loading. An empty list adds nothing, and neither does a loaded one,
 * since the rows are in the table.
 */
const Teachers = observer(function Teachers(questions: MarkedQuestions) {
  const { teachers } = useScreenState(() => new MarkingProgressState(questions))
  return (
    <div className="marking-question-progress__teachers">
      <QorTable columns={columns} rows={teachers.value ?? []} rowHeight={30} />
      <QorLoaded load={teachers} empty={null}>
        {() => null}
      </QorLoaded>
    </div>
  )
})

/**
 * Each button depends on its own flag in the offer, so both, one or neither may appear. The
 * message is shown in any case.
 */
function WhatNext(props: MarkingQuestionProgressProps) {
  const { message, showModifyMarked, showAssist } = props.offer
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
}
