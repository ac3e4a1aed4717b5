/*
 * Hands the shared objects of the marking screen to the views below a provider, without passing
 * them through props. React redraws the readers when the provider gets another value object, not
 * when something inside these objects changes.
 */
import { createContext, useContext } from 'react'
import type { ZVBoardController } from '../../whiteboard/zv_board_controller'
import type { MissionManager } from '../manager/mission_manager'
import type { QuestionManager } from '../manager/question_manager'
import type { MarkingScoreBoardNotify } from '../models/marking_score_board_notify'
import type { MarkingScoreColumnNotify } from '../models/marking_score_column_notify'
import type { MarkingUINotify } from '../models/marking_ui_notify'

/** What the views of the exam marking screen share. */
export interface MarkingContextValue {
  readonly uiNotify: MarkingUINotify
  readonly questionManager: QuestionManager
  readonly missionManager: MissionManager
  readonly scoreBoardNotify: MarkingScoreBoardNotify
  readonly scoreColumnNotify: MarkingScoreColumnNotify
  readonly boardController: ZVBoardController
}

/**
 * The default is undefined, so that a view without a provider can be told apart.
 */
export const MarkingContext = createContext<MarkingContextValue | undefined>(undefined)

export function useMarking(): MarkingContextValue {
  const value = useContext(MarkingContext)
  // Failing here spares every caller a check for undefined.
  if (!value) throw new Error('a marking view outside the marking screen')
  return value
}
