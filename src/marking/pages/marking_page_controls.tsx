import { observer } from 'mobx-react-lite'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { MarkingBoardController } from '../controls/marking_board_controller'
import { MarkingScoreBoard } from '../controls/marking_score_board'
import { MarkingScoreColumns } from '../controls/marking_score_columns'
import type { MBCButtonName } from '../models/marking_ui_notify'
import type { MarkingPageState } from './marking_page_state'
import './marking_page_controls.css'

interface PageProps {
  page: MarkingPageState
}

/** All that lies over the answers, within reach of the thumbs. */
export const MarkingPageControls = observer(function MarkingPageControls(
  props: PageProps & { isBatch: boolean },
) {
  const { page, isBatch } = props
  const { scoring, uiNotify } = page
  return (
    <>
      {!isBatch && <GroupArrows page={page} />}
      {!isBatch && (
        <div className="marking-page-controls__tools">
          <MarkingBoardController callBack={(name, isOn) => applyTool(page, name, isOn)} />
        </div>
      )}
      {uiNotify.scoreBoardShow ? (
        <div className="marking-page-controls__keypad">
          <MarkingScoreBoard callBack={(score, key) => scoring.keypadCallBack(score, key)} />
        </div>
      ) : (
        <>
          <div className="marking-page-controls__columns">
            <MarkingScoreColumns
              callBack={(value, rightWrong) => scoring.columnsCallBack(value, rightWrong)}
            />
          </div>
          <div className="marking-page-controls__submit">
            {!isBatch && <Total page={page} />}
            <SubmitButton page={page} />
          </div>
        </>
      )}
    </>
  )
})

/** The flags for an answer are read when it is submitted. */
function applyTool(
  { boardController }: MarkingPageState,
  name: MBCButtonName,
  isOn: boolean,
): void {
  if (name === 'pen') boardController.startDrawing(isOn)
  if (name === 'eraser') boardController.withdrawLastTrace()
}

/** To the students before and after this one. They lie over the answer, so only where they lead. */
const GroupArrows = observer(function GroupArrows({ page }: PageProps) {
  const { missionManager, moves } = page
  const { currentGroupIndex, missionGroups } = missionManager
  const isMarked = missionManager.getCurrentGroup()[0]?.hasMarked === true
  return (
    <div className="marking-page-controls__arrows">
      {currentGroupIndex > 0 && (
        <Arrow
          label="上一份"
          image="icon_appeal_laststu"
          callBack={() => void moves.lastGroupStu()}
        />
      )}
      {isMarked && currentGroupIndex < missionGroups.length - 1 && (
        <Arrow
          label="下一份"
          image="icon_appeal_nextstu"
          callBack={() => void moves.nextGroupStu()}
        />
      )}
    </div>
  )
})

function Arrow(props: { label: string; image: string; callBack: () => void }) {
  const { label, image, callBack } = props
  return (
    <ZVSingleBtn
      callBack={callBack}
      clickGap={0}
      label={label}
      className="marking-page-controls__arrow"
    >
      <img src={`images/${image}.svg`} alt="" width={34} height={34} />
    </ZVSingleBtn>
  )
}

/** What the click marks, or a saved result, add up to. */
const Total = observer(function Total({ page }: PageProps) {
  const { questionManager, missionManager } = page
  const mission = missionManager.getCurrentMissionInfo()
  const isClick = questionManager.getCurrentSetting()?.appealType === 'click'
  if (!mission || !(mission.hasMarked || isClick)) return null
  return (
    <output className="marking-page-controls__total">{missionManager.getAllItemScore()}分</output>
  )
})

const SubmitButton = observer(function SubmitButton({ page }: PageProps) {
  return (
    <ZVSingleBtn
      callBack={page.canSubmit ? () => void page.moves.submitAction() : undefined}
      clickGap={0}
      className="marking-page-controls__pill"
    >
      提交
    </ZVSingleBtn>
  )
})
