/*
 * Lets a leader split a teacher's unmarked tasks among other teachers, and leaves the counting,
 * checking and sending to AssignPageState. The questions load first; below them come an optional
 * line for choosing the question and then the shares. Choosing a question, adding or removing
 * teachers and typing counts all go to the state, whose observable values redraw the parts. The
 * page closes only when the state reports that confirming succeeded.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { RowArrow } from '../../../common/icons/arrows'
import { QorLoaded } from '../../../common/load/qor_loaded'
import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVConfirmBar } from '../../../kit/sheets/zv_confirm_bar'
import { showQuestionSheet } from '../question_grid'
import { AssignPageState } from './assign_page_state'
import { AssignTeacherListCell } from './assign_teacher_list_cell'
import './assign_page.css'

interface Of {
  state: AssignPageState
}

/** A leader hands a teacher's unmarked tasks to other teachers. */
export const AssignPage = observer(function AssignPage({ args }: PageProps<'/AssignPage'>) {
  const state = useScreenState(() => new AssignPageState(args))
  const layer = useLayer()
  // Read here so that this observer redraws on changes of the load. A retry goes through
  // state.loadQuestions, not through the load itself.
  const { value, status, failure } = state.questions
  const confirm = async () => {
    // A falsy result keeps the page open with the shares as entered.
    if (await state.confirm()) layer.close()
  }
  // The confirm bar stands outside QorLoaded, so it is there during loading too, but without a
  // handler until isConfirmEnable is true. An empty question list still shows the form, because
  // isEmpty is fixed to false.
  return (
    <QorSafeStack title={args.need_select_question ? '指派' : `${state.questionLabel}-指派`}>
      <div className="assign-page">
        <div className="assign-page__content">
          <div className="assign-page__line">
            <Fact name="原阅卷老师">{args.teacher_name}</Fact>
          </div>
          <QorLoaded
            load={{ value, status, failure, reload: () => state.loadQuestions() }}
            isEmpty={() => false}
          >
            {() => (
              <>
                {args.need_select_question && <QuestionLine state={state} />}
                <Shares state={state} />
              </>
            )}
          </QorLoaded>
        </div>
        <ZVConfirmBar onConfirm={state.isConfirmEnable ? () => void confirm() : undefined} />
      </div>
    </QorSafeStack>
  )
})

function Fact({ name, children }: { name: string; children: ReactNode }) {
  return (
    <>
      <span className="assign-page__name">{name}</span>
      {children}
    </>
  )
}

/**
 * Drawn only when the route asks for a choice of question; otherwise the question's label is
 * already in the title.
 */
const QuestionLine = observer(function QuestionLine({ state }: Of) {
  // Reads the questions at the time of the tap, so the sheet shows the current list and marks the
  // current choice.
  const choose = () =>
    showQuestionSheet({
      questions: state.questions.value ?? [],
      current: state.question,
      onTap: (question) => state.chooseQuestion(question),
    })
  return (
    <ZVInkWell callBack={choose} clickGap={300} className="assign-page__line">
      <Fact name="题目">
        <span className={state.questionId === undefined ? 'assign-page__placeholder' : ''}>
          {state.questionLabel}
        </span>
        <RowArrow isLarge />
      </Fact>
    </ZVInkWell>
  )
})

/**
 * The assignable amount needs a chosen question and the assigned amount needs at least one row,
 * while adding teachers is offered in either case. Rows are keyed by teacher id, so removing one
 * teacher doesn't move what was typed for another onto the wrong row.
 */
const Shares = observer(function Shares({ state }: Of) {
  return (
    <div className="assign-page__shares">
      {state.questionId !== undefined && (
        <p className="assign-page__assignable">
          当前可指派的任务量：<b>{state.assignableCount}</b>
        </p>
      )}
      {state.rows.length > 0 && (
        <p className="assign-page__assigned">
          已分配任务量：<b>{state.assignedCount}</b>
        </p>
      )}
      {state.rows.map((row) => (
        <AssignTeacherListCell
          key={row.teacher.id}
          row={row}
          onDeleteClick={() => state.remove(row.teacher)}
          onInputDone={(count) => state.setCount(row.teacher, count)}
        />
      ))}
      <ZVInkWell callBack={() => void state.addTeachers()} className="assign-page__add">
        + 添加老师
      </ZVInkWell>
    </div>
  )
})
