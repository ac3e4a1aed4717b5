/*
 * Draws the page that readings and punch-ins share, around a `CorrectingState`. The state's draft
 * feeds the tip, the student's work and the teacher's tool, while the buttons call back into the
 * state to skip, finish or leave. What differs between the kinds comes in through `chip`, `panel`,
 * `waitsForLevel` and `children`.
 */
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { QorLoaded } from '../../common/load/qor_loaded'
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { AHButtons } from '../ah_buttons'
import { type CorrectionRecord, needsCorrection, topTip } from '../correction_record'
import { AHAppBar } from '../views/ah_app_bar'
import { AHTipBar } from '../views/ah_tip_bar'
import { AHWorkCard, AHWorkCards } from '../views/ah_work_card'
import { AHCorrectTool } from './ah_correct_tool'
import type { CorrectingState } from './correcting_state'
import type { CorrectionDraft } from './correction_draft'
import './correcting_frame.css'

/**
 * `R` ties the state to `children`, so a page can read the members that only its own kind of
 * record has.
 */
interface CorrectingFrameProps<R extends CorrectionRecord> {
  state: CorrectingState<R>
  /** After the title. */
  chip?: ReactNode
  /** Above what scrolls. */
  panel?: ReactNode
  /** "完成批改" is faint until a level is chosen; otherwise a tap asks for one. */
  waitsForLevel?: boolean
  /** What the student has handed in. */
  children: (draft: CorrectionDraft<R>) => ReactNode
}

/** The page on which a reading or a punch-in is corrected. */
export const CorrectingFrame = observer(function CorrectingFrame<R extends CorrectionRecord>(
  props: CorrectingFrameProps<R>,
) {
  const { state, chip, panel, waitsForLevel = false, children } = props
  const draft = state.draft.value
  const back = () => void state.back()
  // A failed load leaves nothing to save, so the button is faint whatever `waitsForLevel` says.
  const hasFailed = !draft && state.draft.status === 'failed'
  // During loading `draft?.level` is undefined as well. With `waitsForLevel` the button is then
  // faint; without it a tap reaches `finish`, which returns when there is no draft.
  const isWaiting = hasFailed || (waitsForLevel && draft?.level === undefined)
  const topBar = (
    <AHAppBar title={state.title} navBackClick={back} beside={chip}>
      <ZVInkWell
        callBack={() => void state.skip()}
        clickGap={400}
        className="correcting-frame__next"
      >
        下一份
      </ZVInkWell>
    </AHAppBar>
  )
  // Tip and stamp follow `record.level`, the level that was fetched, not `draft.level`, which
  // changes as the teacher taps. The foot button depends on `state.isCorrecting`, which has an
  // answer before the work is loaded.
  return (
    <QorSafeStack title={state.title} topBar={topBar} navBackClick={back}>
      <div className="correcting-frame">
        {draft && (
          <AHTipBar tip={topTip(draft.record)} isWarning={draft.record.level === needsCorrection} />
        )}
        {panel}
        {/* each student begins at the top, with nothing unfolded or playing */}
        <AHWorkCards key={state.draft.query}>
          <QorLoaded load={state.draft} loading={null}>
            {(shown) => (
              <>
                <AHWorkCard stamp={shown.record.level}>{children(shown)}</AHWorkCard>
                <AHCorrectTool draft={shown} onRecord={() => void state.recordVoice(shown)} />
              </>
            )}
          </QorLoaded>
        </AHWorkCards>
        {state.isCorrecting && (
          <AHButtons
            title="完成批改"
            clickGap={0}
            callBack={isWaiting ? undefined : () => void state.finish()}
          />
        )}
      </div>
    </QorSafeStack>
  )
})
