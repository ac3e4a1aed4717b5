import { observer } from 'mobx-react-lite'
import { memo, useEffect, useRef } from 'react'
import { ZVSingleBtn } from '../../../kit/buttons/zv_single_btn'
import { isSameScore } from '../scores/score_text'
import { isClickValue, isScorable } from '../scores/score_values'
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
      <Row title="全对" isChosen={has('1')} tap={() => gate.tap(markAllRight, whole)} />
      {fullScore === undefined && allowsHalf && (
        <Row title="半对" isChosen={has('2')} tap={() => gate.tap(() => callBack('2'), whole)} />
      )}
      <Row title="全错" isChosen={has('0')} tap={() => gate.tap(markAllWrong, whole)} />
      <div className="marking-score-columns__scores">
        {scores.map((score) => (
          <Score key={score} score={score} isChosen={isSameScore(score, currentScore)} {...props} />
        ))}
      </div>
    </MarkingGateGroup>
  )
})

/** It scores all items at once, or the whole list, in view or not. */
const whole = { act: 'whole', view: null } as const

function Row(props: { title: string; isChosen: boolean | undefined; tap: () => void }) {
  const { title, isChosen, tap } = props
  return (
    <ZVSingleBtn
      callBack={tap}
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
  const tap = () => {
    const since = notify.sinceOf(score)
    if (isClickValue(score)) gate.pick(choose, since)
    else gate.tap(choose, { since })
  }
  return (
    <div ref={row}>
      <Row title={score} isChosen={isChosen} tap={tap} />
    </div>
  )
})
