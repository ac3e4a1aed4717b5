import { observer } from 'mobx-react-lite'
import { QorLoadView } from '../../common/load/qor_load_view'
import { useScreenState } from '../../kit/life/use_screen_state'
import { ZVAppBar } from '../../kit/frame/zv_app_bar'
import { useBackHandler, useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVScaffold } from '../../kit/frame/zv_scaffold'
import { ZVWhiteBoard } from '../../whiteboard/zv_white_board'
import { MarkingContext } from './marking_context'
import { MarkingNavBar } from '../controls/marking_nav_bar'
import { MarkingGroupView } from '../panels/score_boxes/marking_group_view'
import { MarkingNoMissionView } from '../panels/progress/marking_no_mission_view'
import { MarkingQuestionProgress } from '../panels/progress/marking_question_progress'
import { MarkingWhiteListView } from '../panels/batch/marking_white_list_view'
import { MarkingPageControls } from './marking_page_controls'
import { MarkingPageCorner, MarkingPageNotes } from './marking_page_notes'
import { type MarkingPageArguments, MarkingPageState } from './marking_page_state'
import { MarkingPageWait } from './marking_page_wait'
import './marking_page.css'

/** Marks an exam paper, question by question: ordinary marking, arbitration and problem papers. */
export function MarkingPage({ args: entry }: { args: MarkingPageArguments }) {
  const layer = useLayer()
  const page = useScreenState(() => new MarkingPageState(entry, layer))
  useBackHandler(() => page.backAction())
  return (
    <MarkingContext value={page}>
      <ZVScaffold
        appBar={<ZVAppBar backgroundColor="var(--main-color)" toolbarHeight={0} elevation={0} />}
        backgroundColor="white"
        body={
          <div className="marking-page">
            <MarkingNavBar callBack={(title) => page.navigation.didClickNavBtns(title)} />
            <main className="marking-page__area">
              <Answers page={page} />
              <Cover page={page} />
              <MarkingPageWait page={page} />
            </main>
          </div>
        }
      />
    </MarkingContext>
  )
}

interface PageProps {
  page: MarkingPageState
}

/** Stays in place while something covers it, and the board with its zoom. */
const Answers = observer(function Answers({ page }: PageProps) {
  const { questionManager, uiNotify } = page
  const isBatch = questionManager.isBatchMode()
  return (
    <div className="marking-page__answers" hidden={page.view !== 'answers'}>
      <div
        className={`marking-page__content ${uiNotify.scoreBoardShow ? 'marking-page__content--wide' : ''}`}
      >
        <div className="marking-page__single" hidden={isBatch}>
          <MarkingPageNotes page={page} />
          <div className="marking-page__board">
            <Board page={page} />
            <MarkingPageCorner page={page} />
            <MarkingGroupView
              selectItemCallBack={(path) => page.scoring.selectItem(path)}
              scoreChangeCallBack={() => page.settings.updateScoreBoardAndColumns()}
            />
          </div>
        </div>
        {isBatch && (
          <MarkingWhiteListView
            scoreCallBack={(score) => page.scoring.listCallBack(score)}
            lastGroupCallBack={() => void page.moves.lastGroupStu()}
            nextGroupCallBack={() => void page.moves.nextGroupStu()}
            tapCallBack={() => uiNotify.updateDataSource(page.missionManager)}
          />
        )}
      </div>
      <MarkingPageControls page={page} isBatch={isBatch} />
    </div>
  )
})

function Board({ page }: PageProps) {
  return (
    <ZVWhiteBoard
      controller={page.boardController}
      fixType="portraitFirst"
      showTools={page.entry.paper_type !== 'exception'}
      lineColor="#cb1a1a"
    />
  )
}

/** Stands in place of the answers when there are none to mark. */
const Cover = observer(function Cover({ page }: PageProps) {
  const { questionManager, assisting, navigation, view } = page
  if (view === 'answers') return null
  return (
    <div className="marking-page__cover">
      {view === 'failed' && <QorLoadView retry={page.retry} />}
      {view === 'progress' && (
        <MarkingQuestionProgress
          examPaperId={questionManager.paperId}
          classId={questionManager.classId ?? ''}
          questionIds={questionManager.getCurrentQuestionids()}
          modifyCallBack={() => void assisting.modifyMarkedAction()}
          assistCallBack={() => void assisting.assistAction()}
        />
      )}
      {(view === 'nothing' || view === 'reset') && (
        <MarkingNoMissionView
          paperType={questionManager.paperType}
          questionName={questionManager.currentQuestionName()}
          refreshCallBack={() => void navigation.refreshAction()}
        />
      )}
    </div>
  )
})
