/*
 * Sorts classes by status and by publish audience into the numbers that the summary line and the
 * batch rules go by. The audience counts use the same filter that picks the classes to cancel, so
 * a count and its targets agree.
 */
import type { ClassProgressModel } from '../models/class_progress_model'
import { ScorePublishPolicy } from '../utils/score_publish_policy'

/** How many of some classes have got how far. */
export function classCounts(classes: readonly ClassProgressModel[]) {
  const inStatus = (status: string) => classes.filter((one) => one.status === status).length
  const [finishedCount, publishedCount] = [inStatus('FINISHED'), inStatus('SCOREPUBLISHED')]
  return {
    finishedCount,
    publishedCount,
    overCount: finishedCount + publishedCount,
    publishedToParentCount: cancelTargets(classes, true).length,
    publishedToStudentOnlyCount: cancelTargets(classes, false).length,
  }
}

export function cancelTargets(classes: readonly ClassProgressModel[], withParent: boolean) {
  return classes.filter((one) => ScorePublishPolicy.isCancelTarget(one, withParent))
}
