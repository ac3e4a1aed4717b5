import { observer } from 'mobx-react-lite'
import { memo, useEffect, useRef } from 'react'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { isSameScore } from '../manager/score_text'
import { useMarking } from '../pages/marking_context'
import type { MarkingScoreColumnNotify } from '../models/marking_score_column_notify'
import './marking_score_columns.css'

interface MarkingScoreColumnsProps {
  /** `rightWrong` is given when all items become right, or wrong, at once. */
  callBack: (score: string, rightWrong?: boolean) => void
}

/** The strip at the edge of the screen on which a score is given with one tap. */
export const MarkingScoreColumns = observer(function MarkingScoreColumns({
  callBack,
}: MarkingScoreColumnsProps) {
  const { scoreColumnNotify: notify } = useMarking()
  const { scores, currentScore } = notify
  const markAllRight = () => {
    notify.allCorrect()
    callBack(notify.fullScore, true)
  }
  const markAllWrong = () => {
    notify.allWrong()
    callBack('0', false)
  }
  return (
    <div className="marking-score-columns" role="group" aria-label="打分栏">
      <MarkAll title="全对" mark={markAllRight} />
      <MarkAll title="全错" mark={markAllWrong} />
      <div className="marking-score-columns__scores">
        {scores.map((score) => (
          <Score
            key={score}
            score={score}
            isChosen={isSameScore(score, currentScore)}
            notify={notify}
            callBack={callBack}
          />
        ))}
      </div>
    </div>
  )
})

function MarkAll({ title, mark }: { title: string; mark: () => void }) {
  return (
    // it may submit: the second half of a double tap must not mark the next student as well
    <ZVSingleBtn callBack={mark} clickGap={300} className="marking-score-columns__button">
      {title}
    </ZVSingleBtn>
  )
}

interface ScoreProps extends MarkingScoreColumnsProps {
  score: string
  isChosen: boolean
  notify: MarkingScoreColumnNotify
}

const Score = memo(function Score({ score, isChosen, notify, callBack }: ScoreProps) {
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
      <ZVSingleBtn
        callBack={choose}
        clickGap={0}
        pressed={isChosen}
        className="marking-score-columns__button"
      >
        {score}
      </ZVSingleBtn>
    </div>
  )
})
