/*
 * Loads the classes of a paper, adds up their abnormal cards and opens the page of one class. The
 * load is started by open; the total, the enabled state and the target of enter are all derived
 * from its value, so nothing is counted twice. After a visit to a class the list is loaded again.
 */
import { QorLoad } from '../../common/load/qor_load'
import type { ScreenState } from '../../kit/life/use_screen_state'
import { QorRouter } from '../../kit/navigation/qor_router'
import type { RouteArguments } from '../../kit/navigation/qor_routes'
import { isFinished } from '../../modules/examMarking/models/exam_marking_task_model'
import type { EPClassListParams } from '../../net/exception_paper_net'
import { showEPClassAlert } from '../ep_alerts'
import { requestClasses } from '../ep_requests'
import type { EPClassModel } from '../models/ep_class_model'

/** How many abnormal cards a paper has, and the way to them. */
export class ExceptionPaperEnterPageState implements ScreenState {
  readonly classes = new QorLoad<EPClassModel[], EPClassListParams>(requestClasses)
  /**
   * Serves the load here and is also handed to the class page, so both work from the same request
   * parameters.
   */
  private readonly classListParams: EPClassListParams
  private readonly examFinished: boolean

  constructor(args: RouteArguments['/ExceptionPaperEnterPage']) {
    const { exampaperId, isScanMarking, schoolId, semester, year } = args
    this.classListParams = { exampaperId, isScanMarking, schoolId, semester, year }
    this.examFinished = isFinished(args.examStatus)
  }

  get total(): number {
    // Before a list has arrived the value counts as empty and the sum is 0; classes with 2, 0 and
    // 3 cards give 5.
    return (this.classes.value ?? []).reduce((sum, one) => sum + one.exceptionCount, 0)
  }

  get isEnabled(): boolean {
    return this.total > 0 && !this.examFinished
  }

  open(signal: AbortSignal): void {
    void this.classes.endWith(signal).start(this.classListParams)
  }

  enter(): void {
    const classes = this.classes.value ?? []
    const [first] = classes
    // Several classes let the user pick one, a single class is opened at once, and an empty list
    // does nothing.
    if (classes.length > 1) showEPClassAlert(classes, (one) => void this.openClass(one, classes))
    else if (first) void this.openClass(first, classes)
  }

  private async openClass(currentClass: EPClassModel, classes: EPClassModel[]): Promise<void> {
    await QorRouter.jumpToPageWithNavigator('/ExceptionPaperClassPage', {
      arguments: { currentClass, classes, classListParams: this.classListParams },
    })
    // Runs when the awaited jump has resolved; if the jump throws, the list stays as it was.
    void this.classes.reload()
  }
}
