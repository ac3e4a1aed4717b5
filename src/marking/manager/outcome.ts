import type { ExamMarkingReply } from '../../net/exam_marking_net'

/**
 * How a load ended. `outdated`: a newer one has taken its place, and this one has changed nothing;
 * whoever asked does nothing either.
 */
export type Outcome<T = void> = ExamMarkingReply<T> | { status: 'outdated' }
