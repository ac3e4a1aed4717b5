import type { PaperType } from '../../net/exam_marking_net'

export type { PaperType }

/** Stored settings name a mode by its place in this list. */
export const paperTypes: readonly PaperType[] = ['exam', 'arbitration', 'exception']
