/*
 * Builds the page state from the route's arguments and fits the controls into the marking frame.
 * The state's body value decides what the middle shows and whether the scoring controls are there
 * at all. Failures and locked work get their own view, with ways to retry, leave or pass on to the
 * next student.
 */
import { observer } from 'mobx-react-lite'
import { QorEmptyView } from '../../../../common/load/qor_empty_view'
import { QorLoadView } from '../../../../common/load/qor_load_view'
import { ZVBarBtn } from '../../../../kit/buttons/zv_bar_btn'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import type { PageProps as RouteProps } from '../../../../kit/navigation/qor_routes'
import { useBackHandler, useLayer } from '../../../../kit/navigation/zv_navigator_view'
import { MarkingFrame } from '../../../../marking/controls/frame/marking_frame'
import { ClassworkNoteBoard } from '../../ink/classwork_note_board'
import { ClassworkScoreBoxes } from '../boxes/classwork_score_boxes'
import { ClassworkMarkingPageState } from '../flow/classwork_marking_page_state'
import { Arrows, Bar, Columns, type PageProps, Tools, Wait } from './classwork_controls'
import {
  ClassworkSubmitGroup,
  ClassworkSubmitPlace,
  KeypadAndQuickButtons,
} from './classwork_submit_group'
import './classwork_marking_page.css'

/** Marks one class's classwork: a group of questions student by student, or one student's groups. */
export const ClassworkMarkingPage = observer(function ClassworkMarkingPage({
  args,
}: RouteProps<'/ClassworkMarkingPage'>) {
  const layer = useLayer<'/ClassworkMarkingPage'>()
  // The state closes the page through this callback and so needs no knowledge of layers;
  // submittedAny becomes the result of the layer.
  const page = useScreenState(
    () => new ClassworkMarkingPageState(args, (submittedAny) => layer.close(submittedAny)),
  )
  // The back key asks the page state instead of closing the layer directly.
  useBackHandler(() => page.backKey())
  // Without a loaded or markable answer there is nothing to score, so these slots get false and
  // stay empty. The bar, the arrows and the wait are not bound to this, which keeps the ways out
  // open. An unsupported question or one without pictures keeps its controls.
  const hasControls = page.body !== 'failed' && page.body !== 'unmarkable'
  return (
    <MarkingFrame
      notify={page.uiNotify}
      bar={<Bar page={page} />}
      board={
        <div className="classwork-marking-body">
          <Body page={page} />
        </div>
      }
      tools={hasControls && <Tools page={page} />}
      arrows={<Arrows page={page} />}
      keypad={hasControls && <KeypadAndQuickButtons page={page} />}
      columns={hasControls && <Columns page={page} />}
      submit={hasControls && <ClassworkSubmitPlace page={page} />}
      floating={hasControls && <ClassworkSubmitGroup page={page} />}
      wait={<Wait page={page} />}
    />
  )
})

/**
 * The early returns cover the states without an answer to show; every other body, 'noImages'
 * included, reaches the score boxes at the end. While loading it draws nothing, as the wait has
 * its own slot in the frame.
 */
const Body = observer(function Body({ page }: PageProps) {
  const { body, ink } = page
  if (body === 'loading') return null
  if (body === 'failed') return <LoadFailed page={page} />
  if (body === 'unmarkable') return <QorEmptyView tip={page.unmarkableText} />
  if (body === 'unsupported') return <QorEmptyView tip="暂不支持该题型" />
  // from an item without a picture, the boxes lead to the others
  return (
    <>
      {body === 'noImages' ? (
        <QorEmptyView tip="暂无作答图片" />
      ) : (
        <ClassworkNoteBoard
          controller={ink.boardController}
          preview={() => page.previews.original()}
        />
      )}
      <ClassworkScoreBoxes page={page} />
    </>
  )
})

const LoadFailed = observer(function LoadFailed({ page }: PageProps) {
  // A lock text takes precedence over the request's failure: the failure is then withheld, the
  // lock text becomes the tip and a button back to the list appears. Passing over the student
  // depends on canPassOver alone, so that button can stand with or without the other. Retrying
  // goes through leave with 'workChosen', passing on through run with 'passWanted'.
  const { lockText, activity } = page
  return (
    <QorLoadView
      failure={lockText ? undefined : activity.failure}
      tip={lockText ?? '加载失败，请稍后重试'}
      retry={() => void page.leave(() => 'workChosen')}
    >
      {lockText && (
        <ZVBarBtn title="返回列表" callBack={() => page.popPage()} bgColor="var(--main-color)" />
      )}
      {page.canPassOver && (
        <ZVBarBtn
          title="下一学生"
          callBack={() => void page.run(() => 'passWanted')}
          bgColor="var(--main-color)"
        />
      )}
    </QorLoadView>
  )
})
