import { runInAction } from 'mobx'
import type { QorAnswer } from '../../net/ask'
import { isGone } from './marking_outcome'
import type { MarkingStep, MarkingStepOutcome } from './marking_steps'

/** Whoever wants to leave waits no longer for the server, and is asked. */
const patience = 2000

export interface KeptAnswer {
  /** The server had no result when it was loaded. */
  readonly isOpen: boolean
  /** The teacher gave it something that was not submitted. */
  readonly isChanged: boolean
}

/** The answers that the teacher has left on a marking screen, and the ways back to them and out. */
export interface KeptAnswers<Answer extends KeptAnswer, Event> {
  /** All that were ever on the screen, without those that are. */
  left(): readonly Answer[]
  /** Asks the server how the answer stands now. */
  read(answer: Answer): Promise<QorAnswer<readonly KeptAnswer[]>>
  /** The server has a result, or the answer is no longer this teacher's. */
  forget(answer: Answer): void
  ask(answers: readonly Answer[]): Promise<'leave' | 'goBack' | undefined>
  leave(): void
  /** The way back: its question or student becomes the current one, */
  choose(answer: Answer): void
  /** the missions load, */
  load(): ReturnType<MarkingStep<Event>>
  /** and among them this one is up. */
  goTo(answer: Answer): Event
  /** The way back is a step of its own: when it fails, it can be tried again without the question. */
  run(step: MarkingStep<Event>): Promise<void>
}

/**
 * The screen is to be left. What was given to an open answer waits there for its submit, and would go
 * with the screen: then the teacher is asked about all such answers, and can go back to the first.
 */
export function leaveKept<Answer extends KeptAnswer, Event>(
  kept: KeptAnswers<Answer, Event>,
): ReturnType<MarkingStep<Event>> {
  const waiting = waitingOf(kept)
  return waiting.length > 0 ? askAbout(waiting, kept) : kept.leave()
}

/** Open ones, with something that was not submitted. */
export function waitingOf<Answer extends KeptAnswer>({
  left,
}: Pick<KeptAnswers<Answer, unknown>, 'left'>): Answer[] {
  return left().filter(({ isOpen, isChanged }) => isOpen && isChanged)
}

async function askAbout<Answer extends KeptAnswer, Event>(
  waiting: readonly Answer[],
  kept: KeptAnswers<Answer, Event>,
): Promise<MarkingStepOutcome<Event>> {
  const late = new Promise<undefined>((resolve) => setTimeout(resolve, patience))
  for (const answer of waiting) {
    const reply = await Promise.race([kept.read(answer), late])
    if (!reply) break
    if (reply.status === 'dropped') return undefined
    if (isSettled(reply)) kept.forget(answer)
  }
  const open = waitingOf(kept)
  const [first] = open
  if (!first) return kept.leave()
  const wish = await kept.ask(open)
  if (wish === 'goBack') return kept.run(() => goBackTo(first, kept))
  return wish && kept.leave()
}

async function goBackTo<Answer extends KeptAnswer, Event>(
  answer: Answer,
  kept: KeptAnswers<Answer, Event>,
): Promise<MarkingStepOutcome<Event>> {
  runInAction(() => kept.choose(answer))
  const outcome = await runInAction(() => kept.load())
  return typeof outcome === 'string' ? runInAction(() => kept.goTo(answer)) : outcome
}

/** A colleague was faster, or a reply that was lost was that of a saved result. */
function isSettled(reply: QorAnswer<readonly KeptAnswer[]>): boolean {
  if (reply.status === 'done') return !reply.value.some(({ isOpen }) => isOpen)
  return reply.status === 'failed' && isGone(reply)
}
