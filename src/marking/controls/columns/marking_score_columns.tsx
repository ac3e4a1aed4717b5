import { observer } from 'mobx-react-lite'
import { memo, useEffect, useRef } from 'react'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { isSameScore } from '../scores/score_text'
import { isScorable } from '../scores/score_values'
import type { MarkingScoreColumnNotify } from './marking_score_column_notify'
import type { MarkingGate } from '../marking_gate'
import { MarkingGateGroup } from '../marking_gate_group'
import './marking_score_columns.css'

interface MarkingScoreColumnsProps {
  notify: MarkingScoreColumnNotify
  gate: MarkingGate
  /**
   * `rightWrong` is given when all items become right, or wrong, at once. A question without points
   * gets "1" for right, "2" for half right and "0" for wrong.
   */
  callBack: (score: string, rightWrong?: boolean) => void
  /** Of a question without points: what it has got, to be shown as chosen. */
  verdict?: string | undefined
  allowsHalf?: boolean
}

/** The strip at the edge of the screen on which a score is given with one tap. */
export const MarkingScoreColumns = observer(function MarkingScoreColumns(
  props: MarkingScoreColumnsProps,
) {
  const { notify, gate, callBack, verdict, allowsHalf = true } = props
  const has = (one: string) => (verdict === undefined ? undefined : verdict === one)
  const { scores, currentScore, fullScore } = notify
  if (!isScorable(fullScore ?? '')) return null
  const markAllRight = () => {
    notify.allCorrect()
    callBack(fullScore ?? '1', true)
  }
  const markAllWrong = () => {
    notify.allWrong()
    callBack('0', false)
  }
  return (
    <MarkingGateGroup gate={gate} label="打分栏" className="marking-score-columns">
      <Row gate={gate} title="全对" isChosen={has('1')} tap={markAllRight} act="whole" />
      {fullScore === undefined && allowsHalf && (
        <Row gate={gate} title="半对" isChosen={has('2')} tap={() => callBack('2')} act="whole" />
      )}
      <Row gate={gate} title="全错" isChosen={has('0')} tap={markAllWrong} act="whole" />
      <div className="marking-score-columns__scores">
        {scores.map((score) => (
          <Score key={score} score={score} isChosen={isSameScore(score, currentScore)} {...props} />
        ))}
      </div>
    </MarkingGateGroup>
  )
})

function Row(props: {
  gate: MarkingGate
  title: string
  isChosen: boolean | undefined
  tap: () => void
  /** It scores all items at once. */
  act?: 'whole'
  since?: () => number
}) {
  const { gate, title, isChosen, tap, act, since } = props
  return (
    <ZVSingleBtn
      callBack={() => gate.tap(tap, { act, since: since?.() })}
      hasOwnJudge
      pressed={isChosen}
      className="marking-score-columns__button"
    >
      {title}
    </ZVSingleBtn>
  )
}

interface ScoreProps extends MarkingScoreColumnsProps {
  score: string
  isChosen: boolean
}

const Score = memo(function Score({ score, isChosen, notify, gate, callBack }: ScoreProps) {
  const row = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (isChosen) row.current?.scrollIntoView({ block: 'nearest' })
  }, [isChosen])
  const choose = () => {
    notify.setCurrentScore(score)
    callBack(score)
  }
  return (
    <div ref={row}>
      <Row
        gate={gate}
        title={score}
        isChosen={isChosen}
        tap={choose}
        since={() => notify.sinceOf(score)}
      />
    </div>
  )
})
