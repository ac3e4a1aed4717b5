/*
 * Keeps the classes, the current class and its abnormal students in step with the sheet and the
 * server. `open` comes first: it supplies the signal and starts the first load. `openStudent`
 * reads a card, shows a sheet if there is something to correct, and then reads the classes again;
 * while the sheet is open, `follow` takes over its progress. After that reload the page renews its
 * students, moves to another class or closes.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { QorRefreshListHead } from '../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../common/load/qor_load'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { Once } from '../../kit/life/once'
import type { ScreenState } from '../../kit/life/use_screen_state'
import type { RouteArguments } from '../../kit/navigation/qor_routes'
import { valueOf } from '../../net/ask'
import { type EPPlace, EPQuestionSheetState } from '../ep_question_sheet_state'
import { requestClasses, requestQuestions, requestStudents } from '../ep_requests'
import { type EPClassModel, resolveRefreshedExceptionPaperClass } from '../models/ep_class_model'
import type { EPStudentModel } from '../models/ep_student_model'

type Arguments = RouteArguments['/ExceptionPaperClassPage']

interface View {
  /** Completes when the sheet has closed. */
  showSheet: (sheet: EPQuestionSheetState) => Promise<unknown>
  close: () => void
}

/** The students of one class whose cards are abnormal. */
export class ExceptionPaperClassPageState implements ScreenState {
  classes: readonly EPClassModel[]
  currentClass: EPClassModel
  /**
   * `args` is not yet set when this field is initialised. That works because the loader reads it,
   * and the current class, only when a load runs.
   */
  readonly students = new QorLoad<readonly EPStudentModel[]>((_, signal) =>
    requestStudents(this.currentClass.classId, this.args.classListParams.exampaperId, signal),
  )
  readonly head = new QorRefreshListHead(this.students)
  private signal: AbortSignal | undefined
  private readonly once = new Once()
  private readonly args: Arguments
  private readonly view: View

  constructor(args: Arguments, view: View) {
    this.args = args
    this.view = view
    this.classes = args.classes
    this.currentClass = args.currentClass
    makeAutoObservable<ExceptionPaperClassPageState, 'signal' | 'args' | 'view'>(
      this,
      {
        classes: observableRef,
        currentClass: observableRef,
        signal: false,
        args: false,
        view: false,
      },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    this.students.endWith(signal)
    this.selectClass(this.currentClass)
  }

  selectClass(currentClass: EPClassModel, classes = this.classes): void {
    this.classes = classes
    // The class must be set before `start`, as the loader takes the id from this field.
    this.currentClass = currentClass
    void this.head.show(this.students.start())
  }

  /** A student with nothing left to correct gets no sheet: the list was out of date. */
  async openStudent(student: EPStudentModel): Promise<void> {
    // Taken before the first wait, so that the card's classes, class and students belong together
    // even if the page changes meanwhile.
    const { classes, currentClass, signal } = this
    const students = this.students.value ?? []
    // The run lasts until the sheet has closed and the classes are read again, so a second tap
    // cannot open another sheet in between.
    await this.once.run(async () => {
      const questions = valueOf(
        await ZVLoading.whileReading(requestQuestions(student, signal), { signal }),
      )
      // No value means that the read gave no answer, and the page stays as it is. An empty list is
      // an answer, and leads to the reload below.
      if (!questions) return
      if (questions.length > 0) {
        const card = { classes, currentClass, students, student, questions }
        const { exampaperId } = this.args.classListParams
        await this.view.showSheet(
          new EPQuestionSheetState(card, exampaperId, (to) => this.follow(to)),
        )
      }
      // If the page ended while the sheet was open, there is nothing left to reload for.
      if (!signal?.aborted) await this.refreshClassAndStudentState()
    })
  }

  /**
   * Called for each new card on the sheet. With students 1, 2 and 3, saving 1 leaves 2 and 3 here,
   * or just 3 if 2 has nothing to correct; no request is needed for it.
   */
  private follow({ classes, currentClass, students }: EPPlace): void {
    this.classes = classes
    this.currentClass = currentClass
    this.students.set(students)
  }

  /** The user keeps their place among the students. */
  private renew(currentClass: EPClassModel, classes: EPClassModel[]): void {
    this.classes = classes
    this.currentClass = currentClass
    void this.head.refresh()
  }

  private async refreshClassAndStudentState(): Promise<void> {
    const classes = valueOf(await requestClasses(this.args.classListParams, this.signal))
    if (!classes) return
    // If class 1 was current and only class 2 comes back, class 2 is selected and its students are
    // loaded. An empty list gives no class, and the page closes.
    const current = resolveRefreshedExceptionPaperClass(classes, this.currentClass.classId)
    if (!current) this.view.close()
    else if (current.classId === this.currentClass.classId) this.renew(current, classes)
    else this.selectClass(current, classes)
  }
}
