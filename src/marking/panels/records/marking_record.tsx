import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { useScreenState } from '../../../kit/life/use_screen_state'
import { useBackHandler, useLayer } from '../../../kit/navigation/zv_navigator_view'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { allScores } from '../../manager/mission_groups'
import type { MissionInfo } from '../../manager/mission_info'
import { isSameScore } from '../../manager/score_text'
import { MarkingCommonPicker } from '../../controls/marking_common_picker'
import { shortScore } from '../../models/score_values'
import { MarkingRecordState } from './marking_record_state'
import './marking_record.css'

interface MarkingRecordProps {
  /** The newest first. */
  dataSource: readonly MissionInfo[]
  /** The score filter in force. */
  selectedScore: string
  /** How many answers the teacher has marked for others. */
  assistedCount: number
  selectedMission: MissionInfo | undefined
  /** The filters on offer. */
  siftedScores: readonly string[]
  /** There is unmarked work to return to. */
  canContinueAppeal: boolean
  filterCallBack: (score: string) => void
  selectedCallBack: (mission: MissionInfo, score: string) => void
  continueCallBack: () => void
}

/** The sheet with the students that the teacher has reached, to mark one of them again. */
export const MarkingRecord = observer(function MarkingRecord(props: MarkingRecordProps) {
  const { dataSource, selectedScore, siftedScores, filterCallBack } = props
  const state = useScreenState(() => new MarkingRecordState(dataSource, selectedScore))
  if (state.page === 'students') return <StudentPage state={state} {...props} />
  return <ScorePage state={state} siftedScores={siftedScores} filterCallBack={filterCallBack} />
})

const StudentPage = observer(function StudentPage(
  props: MarkingRecordProps & { state: MarkingRecordState },
) {
  const { state, assistedCount, canContinueAppeal, continueCallBack } = props
  const layer = useLayer()
  const resume = () => {
    layer.close()
    continueCallBack()
  }
  return (
    <MarkingCommonPicker title="选择学生">
      <div className="marking-record">
        <div className="marking-record__head">
          额外批阅数量：{assistedCount}
          <button
            type="button"
            className="marking-record__filter"
            onClick={() => state.show('scores')}
          >
            {scoreName(state.selectedScore)}
            <img src="images/icon_common_filter.svg" alt="" width={16} height={16} />
          </button>
        </div>
        <Missions {...props} />
        <ZVSingleBtn
          callBack={canContinueAppeal ? resume : undefined}
          className="marking-record__continue"
        >
          <img src="images/icon_appealMore_continue.svg" alt="" width={16} height={16} />
          继续批阅
        </ZVSingleBtn>
      </div>
    </MarkingCommonPicker>
  )
})

const Missions = observer(function Missions(
  props: Pick<MarkingRecordProps, 'selectedMission' | 'selectedCallBack'> & {
    state: MarkingRecordState
  },
) {
  const { state, selectedMission, selectedCallBack } = props
  const layer = useLayer()
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const row = list.current?.querySelector<HTMLElement>('[aria-current=true]')
    if (row && list.current) list.current.scrollTop = row.offsetTop - list.current.clientHeight / 2
  }, [])
  const choose = (mission: MissionInfo) => {
    layer.close()
    selectedCallBack(mission, state.selectedScore)
  }
  const selectedId = String(selectedMission?.missionDetailIds)
  return (
    <div ref={list} className="marking-record__list">
      {state.missions.map((mission) => (
        <button
          key={String(mission.missionDetailIds)}
          type="button"
          className="marking-record__row"
          aria-current={String(mission.missionDetailIds) === selectedId}
          onClick={() => choose(mission)}
        >
          <span className="marking-record__number">{mission.index + 1}</span>
          得分：
          <span className="marking-record__score">
            {mission.hasMarked && mission.score && scoreName(mission.score)}
          </span>
        </button>
      ))}
    </div>
  )
})

const ScorePage = observer(function ScorePage(
  props: Pick<MarkingRecordProps, 'siftedScores' | 'filterCallBack'> & {
    state: MarkingRecordState
  },
) {
  const { state, siftedScores, filterCallBack } = props
  const back = () => state.show('students')
  useBackHandler(back)
  const choose = (score: string) => {
    back()
    filterCallBack(score)
  }
  return (
    <div className="marking-record">
      <button type="button" className="marking-record__back" onClick={back}>
        <img src="images/nav_back_gray.svg" alt="" width={8} height={14} />
        选择分数
      </button>
      <div className="marking-record__list">
        {siftedScores.map((score) => (
          <button
            key={score}
            type="button"
            className="marking-record__row"
            aria-current={isSameScore(score, state.selectedScore)}
            onClick={() => choose(score)}
          >
            {scoreName(score)}
          </button>
        ))}
      </div>
    </div>
  )
})

function scoreName(score: string): string {
  return score === allScores ? score : `${shortScore(score)}分`
}
