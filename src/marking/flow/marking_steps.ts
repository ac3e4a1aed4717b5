import { runInAction } from 'mobx'
import type { QorFailure } from '../../net/ask'

export type MarkingStepOutcome<Event> = Event | QorFailure | undefined | void

export type MarkingStep<Event> = () =>
  | MarkingStepOutcome<Event>
  | Promise<MarkingStepOutcome<Event>>

interface MarkingRoads<Event extends string> {
  /** What follows each event. */
  next: Record<Event, MarkingStep<Event>>
  /** What follows a load that has failed. */
  fail: (failure: QorFailure, step: MarkingStep<Event>) => ReturnType<MarkingStep<Event>>
  /** Nothing more is done once the screen is gone. */
  signal: AbortSignal
}

/** Does a step of a marking screen, and then all that follows from it. */
export async function runSteps<Event extends string>(
  step: MarkingStep<Event>,
  roads: MarkingRoads<Event>,
): Promise<void> {
  if (roads.signal.aborted) return
  const started = runInAction(step)
  // what needs no reply goes on in the same tap
  const outcome = started instanceof Promise ? await started : started
  if (!outcome) return
  await runSteps(
    typeof outcome === 'string' ? roads.next[outcome] : () => roads.fail(outcome, step),
    roads,
  )
}
