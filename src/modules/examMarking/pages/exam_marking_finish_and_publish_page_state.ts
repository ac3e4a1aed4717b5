/*
 * Holds the classes of one exam paper for the page that finishes and publishes them. The
 * operations work on the same `classes` load that the page shows, and the writer reloads it.
 * `open` must run before anything is loaded.
 */
import { QorLoad } from '../../../common/load/qor_load'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { FinishPageOperations } from '../publish/finish_page_operations'
import { ScreenWriter } from '../../../common/load/screen_writer'
import { requestClassesBehindOverlay } from '../utils/request_classes'

type Arguments = RouteArguments['/ExamMarkingFinishAndPublishPage']

/** The classes of one exam paper, to be finished and published. */
export class ExamMarkingFinishAndPublishPageState implements ScreenState {
  readonly classes = new QorLoad(requestClassesBehindOverlay)
  readonly operations
  /**
   * A single load is affected here, so the writer lists it and refreshes it alone.
   */
  private readonly writer = new ScreenWriter(
    () => [this.classes],
    () => this.classes.reload(),
  )
  private readonly args

  constructor(args: Arguments) {
    this.args = args
    const { classes, writer } = this
    this.operations = new FinishPageOperations(
      { examPaperId: args.exam_paper_id, isUnion: args.is_union, classes, writer },
      { scanMarking: args.scan_marking, distributeWay: args.distribute_way },
    )
  }

  open(signal: AbortSignal): void {
    // Writer and load both end with the signal of the screen.
    this.writer.endWith(signal)
    void this.classes.endWith(signal).start(this.args.exam_paper_id)
  }

  /** Of an exam that is marked on paper, no answer card has come yet. */
  get isShowEmpty(): boolean {
    // Undefined while nothing has loaded, which must not pass for empty, hence the comparison with
    // `true` below. A list without classes does count as bare, since `every` holds for it; counts
    // of 0 and 2 do not.
    const isBare = this.classes.value?.every(({ uploadStudentCount }) => uploadStudentCount === 0)
    return !this.args.scan_marking && isBare === true
  }
}
