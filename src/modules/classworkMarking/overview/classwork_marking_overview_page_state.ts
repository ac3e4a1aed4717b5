/*
 * Keeps the state behind the classwork overview: which class is shown, in which mode, and how far
 * it is marked. The query of the main load is itself the choice of class and mode, so choosing
 * means starting a load, and the getters derive the rest from its result. `open` has to run first
 * to begin loading. From there `start` picks a question or student and hands it to `mark`, which
 * opens the marking page and reloads after a save.
 */
import { percentOf } from '../../../common/format/exact_numbers'
import { QorRefreshListHead } from '../../../common/list/qor_refresh_list_head'
import { QorLoad } from '../../../common/load/qor_load'
import type { QorId } from '../../../json/qor_json'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import { QorRouter } from '../../../kit/navigation/qor_router'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ClassworkMarkingRepository } from '../classwork_marking_repository'
import type { ClassworkMarkingArguments } from '../models/classwork_marking_arguments'
import type { ClassworkMarkingMode } from '../models/classwork_marking_mode'
import {
  type ClassworkMarkingOverview,
  type ClassworkStudentProgress,
  studentsOf,
} from '../models/classwork_marking_overview'
import type { ClassworkQuestionProgress } from '../models/classwork_question_section'

type Arguments = RouteArguments['/ClassworkMarkingOverviewPage']

interface Choice {
  classId: QorId
  name: string
  mode: ClassworkMarkingMode
}

/** How far one class of a classwork is marked, and the way into the marking. */
export class ClassworkMarkingOverviewPageState implements ScreenState {
  /**
   * Field initializers run before the constructor body, so `this.args` may only be read inside the
   * function, when a load runs.
   */
  readonly load = new QorLoad(({ classId, mode }: Choice, signal) =>
    ClassworkMarkingRepository.load(classId, mode, this.args.classworkId, signal),
  )
  readonly head = new QorRefreshListHead(this.load)
  /**
   * A load of its own, so the counts neither wait for these names nor fail with them.
   */
  private readonly aiQuestionNames = new QorLoad(ClassworkMarkingRepository.loadAiQuestionNames)
  private readonly args: Arguments

  constructor(args: Arguments) {
    this.args = args
  }

  open(signal: AbortSignal): void {
    void this.aiQuestionNames.endWith(signal).start(this.args.classworkId)
    void this.load.endWith(signal).start(this.choice)
  }

  /** At first the class that was tapped, if it can be marked. */
  get choice(): Choice {
    // Once a load has begun, its query is the choice; the arguments matter only before that.
    if (this.load.query) return this.load.query
    const { classOptions, classId, className: name } = this.args
    const enabled = classOptions.filter((one) => one.enabled)
    // With class 1 closed to marking and 2 and 3 open, a tap on 1 leads to 2. If no class is open,
    // the tapped one is shown all the same.
    const first = enabled.find((one) => one.classId === classId) ?? enabled[0] ?? { classId, name }
    return { ...first, mode: 'byQuestion' }
  }

  get isByQuestion(): boolean {
    return this.choice.mode === 'byQuestion'
  }

  /** A failed refresh leaves no counts that may be out of date. */
  get overview(): ClassworkMarkingOverview | undefined {
    // During a reload the former value stays visible; only a failure hides it.
    return this.load.status === 'failed' ? undefined : this.load.value
  }

  get classTitle(): string {
    const { overview } = this
    // Until the names are loaded, or if both are empty, the name of the chosen option stands in.
    return (overview && overview.gradeName + overview.className) || this.choice.name
  }

  get students(): ClassworkStudentProgress[] {
    return this.overview ? studentsOf(this.overview) : []
  }

  get hints(): string[] {
    if (!this.overview) return []
    // Names that are still loading, or could not be loaded, simply give no hint.
    const names = this.aiQuestionNames.value ?? []
    return [
      ...(this.isByQuestion ? [] : ['全部批改完成后显示学生作业错题数']),
      ...(names.length > 0 ? [`已开启智能批阅题号：${names.join('、')}`] : []),
    ]
  }

  /**
   * By student a submission is enough; by question there must also be a section, since submitted
   * work may hold nothing to mark by hand.
   */
  get canStart(): boolean {
    const { submitCount = 0, questionSections = [] } = this.overview ?? {}
    return submitCount > 0 && (!this.isByQuestion || questionSections.length > 0)
  }

  selectMode(mode: ClassworkMarkingMode): void {
    if (mode !== this.choice.mode) void this.load.start({ ...this.choice, mode })
  }

  selectClass(index: number): void {
    // An index outside the list gives `undefined` and is ignored, like a disabled class or the one
    // already shown.
    const option = this.args.classOptions[index]
    if (option?.enabled && option.classId !== this.choice.classId)
      void this.load.start({ ...option, mode: this.choice.mode })
  }

  loadAnew(): void {
    void this.load.start(this.choice)
  }

  /** Begins with the first question or student that is still open, or else with the last. */
  async start(): Promise<void> {
    // what was open before the last visit may be done by now
    const isOld = this.load.status === 'loading'
    // Any outcome but 'done' opens nothing, so a failed reload does not lead into marking with old
    // counts.
    if (isOld && (await this.load.reload()).status !== 'done') return
    if (this.isByQuestion) {
      const questions = this.overview?.questionSections.flatMap((one) => one.questions) ?? []
      // With questions at 100, 42 and 0 per cent the second is taken. Without questions `at(-1)`
      // is `undefined` and nothing opens.
      const question = questions.find((one) => progressOf(one) < 100) ?? questions.at(-1)
      if (question) void this.mark({ question })
    } else {
      const student = this.students.find(({ marked }) => !marked) ?? this.students.at(-1)
      // If all are marked, this student is too, and `mark` then passes `reMark` as true.
      if (student) void this.mark({ student })
    }
  }

  /**
   * `start` holds the question or the student, whichever fits the mode, and is spread into the
   * arguments. The promise settles when the marking page closes, and its result tells whether
   * anything was saved.
   */
  async mark(start: Pick<ClassworkMarkingArguments, 'question' | 'student'>): Promise<void> {
    const { classId, mode } = this.choice
    const hasSaved = await QorRouter.jumpToPageWithNavigator('/ClassworkMarkingPage', {
      arguments: {
        classworkId: this.args.classworkId,
        classId,
        mode,
        sections: this.overview?.questionSections ?? [],
        students: this.students,
        reMark: start.student?.marked ?? false,
        ...start,
      },
    })
    if (hasSaved) void this.load.reload()
  }
}

/** In percent. Cut, not rounded: 100 means that nothing is left. */
export function progressOf({ markedCount, totalCount }: ClassworkQuestionProgress): number {
  // 299 of 300 gives 99; rounded it would be 100, and `start` would pass over a question with an
  // answer left. More marked than there are, such as 8 of 7, is held at 100. A total of 0 gives 0,
  // which also avoids the division.
  return totalCount > 0 ? Math.min(100, Math.floor(percentOf(markedCount, totalCount))) : 0
}
