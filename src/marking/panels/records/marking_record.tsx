/*
 * Lets a teacher pick an already reached student to mark again, or go back to unmarked work. The
 * outer component switches between a student list and a score filter, and holds the chosen score
 * so that it survives the switch. The list asks dataSource for the students under that score. The
 * surrounding screen hears about the score only through selectedCallBack, together with the chosen
 * student.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { useBackHandler, useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { allScores } from '../../manager/mission_groups'
import type { MissionInfo } from '../../models/mission_info'
import { isSameScore } from '../../controls/scores/score_text'
import { scoreWithUnit } from '../../controls/scores/score_values'
import { MarkingRecordList, MarkingRecordSheet } from '../../controls/sheets/marking_record_list'
import '../../controls/sheets/marking_record_rows.css'
import './marking_record.css'

interface MarkingRecordProps {
  /** The students under a filter, the newest first. */
  dataSource: (score: string) => readonly MissionInfo[]
  /** The score filter in force. */
  selectedScore: string
  /** How many answers the teacher has marked for others. */
  assistedCount: number
  selectedMission: MissionInfo | undefined
  /** The filters on offer. */
  siftedScores: readonly string[]
  /** There is unmarked work to return to. */
  canContinueAppeal: boolean
  selectedCallBack: (mission: MissionInfo, score: string) => void
  continueCallBack: () => void
}

/**
 * The sheet with the students that the teacher has reached, to mark one of them again. The screen
 * follows its filter only when a student is chosen.
 */
export function MarkingRecord(props: MarkingRecordProps) {
  // Each page is unmounted when the other one shows, so whatever must outlast a switch belongs
  // here and not in the pages.
  const [page, setPage] = useState<'students' | 'scores'>('students')
  // The prop is just the starting value. While the sheet stays mounted, a later change of
  // props.selectedScore does not alter this filter.
  const [score, setScore] = useState(props.selectedScore)
  return page === 'students' ? (
    <StudentPage {...props} selectedScore={score} showScores={() => setPage('scores')} />
  ) : (
    <ScorePage
      siftedScores={props.siftedScores}
      selectedScore={score}
      filter={setScore}
      back={() => setPage('students')}
    />
  )
}

function StudentPage(props: MarkingRecordProps & { showScores: () => void }) {
  const { selectedScore, assistedCount, canContinueAppeal, continueCallBack } = props
  const layer = useLayer()
  // Closes the sheet's layer before the screen is told to continue. When canContinueAppeal is
  // false, the button gets undefined in place of this callback.
  const resume = () => {
    layer.close()
    continueCallBack()
  }
  const head = (
    <>
      额外批阅数量：{assistedCount}
      <button type="button" className="marking-record__filter" onClick={props.showScores}>
        {scoreName(selectedScore)}
        <OwnPicture src="images/icon_common_filter.svg" alt="" width={16} height={16} />
      </button>
    </>
  )
  return (
    <MarkingRecordSheet head={head}>
      <Missions {...props} />
      <ZVSingleBtn
        callBack={canContinueAppeal ? resume : undefined}
        className="marking-record__continue"
      >
        <OwnPicture src="images/icon_appealMore_continue.svg" alt="" width={16} height={16} />
        继续批阅
      </ZVSingleBtn>
    </MarkingRecordSheet>
  )
}

/**
 * An observer of its own, so that changes to the observable data read by dataSource or from a
 * mission redraw the rows without the page around them.
 */
const Missions = observer(function Missions(props: MarkingRecordProps) {
  const { dataSource, selectedScore, selectedMission, selectedCallBack } = props
  // Ids are compared in their text form, so equal contents match even when the values are
  // different objects. Without a selected mission this is the text 'undefined', which matches no
  // mission that has ids.
  const selectedId = String(selectedMission?.missionDetailIds)
  // Names count from 1, so the mission with index 0 is shown as "1". The result stays falsy until
  // the mission is both marked and has a score.
  const rows = dataSource(selectedScore).map((mission) => ({
    name: String(mission.index + 1),
    label: '得分：',
    result: mission.hasMarked && mission.score && scoreName(mission.score),
    isCurrent: String(mission.missionDetailIds) === selectedId,
    // Passes the local filter along with the mission, since the screen may still be using another
    // one.
    choose: () => selectedCallBack(mission, selectedScore),
  }))
  return <MarkingRecordList rows={rows} />
})

interface ScorePageProps extends Pick<MarkingRecordProps, 'siftedScores' | 'selectedScore'> {
  filter: (score: string) => void
  back: () => void
}

function ScorePage({ siftedScores, selectedScore, filter, back }: ScorePageProps) {
  // Going back from the scores leads to the students and leaves the filter as it was.
  useBackHandler(back)
  // Both calls set state of the parent in one click, so React renders the student list once,
  // already with the new filter.
  const choose = (score: string) => {
    back()
    filter(score)
  }
  return (
    <div className="marking-record">
      <button type="button" className="marking-record__back" onClick={back}>
        <OwnPicture src="images/nav_back_gray.svg" alt="" width={8} height={14} />
        选择分数
      </button>
      <ZVPopupList choice={selectedScore} className="marking-record__list">
        {siftedScores.map((score) => (
          <button
            key={score}
            type="button"
            className="marking-record__row"
            aria-current={isSameScore(score, selectedScore)}
            onClick={() => choose(score)}
          >
            {scoreName(score)}
          </button>
        ))}
      </ZVPopupList>
    </div>
  )
}

/**
 * The entry for all scores is a label and not a number, so it is shown without a unit.
 */
function scoreName(score: string): string {
  return score === allScores ? score : scoreWithUnit(score)
}
