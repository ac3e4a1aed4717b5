/*
 * Holds the machine marking of a paper for one tab of the class list: whether the tab exists,
 * whether it is selected, and what can be started or reset. open starts the load if the user has
 * the permission, and the getters derive the rest from its value. The paper, the online classes,
 * the writer and the page's refresh come from the owner through Needs. start and reset go through
 * that writer and reload the progress to see whether the change took effect.
 */
import { makeAutoObservable } from 'mobx'
import { QorLoad } from '../../../common/load/qor_load'
import { QorRouter } from '../../../kit/navigation/qor_router'
import { QorUser } from '../../../model/qor_user'
import { type QorAnswer, valueOf } from '../../../net/ask'
import { QorExamcenterNet as Net } from '../../../net/qor_examcenter_net'
import { type ClassProgressModel, isAllScanned } from '../models/class_progress_model'
import { decline, type ScreenWriter } from '../../../common/load/screen_writer'
import type { AiClassProgressModel, AiQuestionProgressModel } from './ai_models'
import { type AiPaper, requestAiClasses, resetAiMarking, showsJob } from './ai_requests'
import {
  findAiMarkingConflictClassName,
  isOnlineMarkingStarted,
  shouldShowAiQuestionType,
} from './ai_rules'

interface Needs {
  paper: AiPaper
  classes: { readonly value: readonly ClassProgressModel[] | undefined }
  writer: ScreenWriter
  /** Both lists of the page. */
  refresh: () => void
}

/** The class list's tab 智能阅卷: the machine's marking, by class and question type. */
export class AiTabState {
  /**
   * The user's wish, kept apart from whether the tab exists. It begins as true, so the tab is
   * selected as soon as the server allows it.
   */
  private isWanted = true
  readonly load = new QorLoad(requestAiClasses)
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
    makeAutoObservable<AiTabState, 'needs'>(this, { load: false, needs: false }, { autoBind: true })
  }

  /**
   * False until a load has brought a value, so the tab doesn't appear early.
   */
  get showAiTab(): boolean {
    return this.load.value?.showAi === true
  }

  get isSelected(): boolean {
    return this.showAiTab && this.isWanted
  }

  get aiClassProgresses(): AiClassProgressModel[] {
    return this.load.value?.aiClassProgresses ?? []
  }

  /**
   * Without the permission nothing is loaded, and showAiTab therefore stays false.
   */
  open(signal: AbortSignal): void {
    if (!QorUser.instance.hasPermissionDetail()) return
    void this.follow(this.load.endWith(signal).start(this.needs.paper))
  }

  reload(): Promise<void> {
    return this.follow(this.load.reload())
  }

  select(isWanted: boolean): void {
    this.isWanted = isWanted
  }

  questionsOf({ questionInfoList }: AiClassProgressModel): AiQuestionProgressModel[] {
    const { subjectName } = this.needs.paper
    return questionInfoList.filter((one) => shouldShowAiQuestionType(one.questionType, subjectName))
  }

  isOnlineStarted({ classId }: AiClassProgressModel): boolean {
    return isOnlineMarkingStarted(this.needs.classes.value, classId)
  }

  /** A start that only waits for another class is not drawn faint. */
  isStartFaint(one: AiClassProgressModel, question: AiQuestionProgressModel): boolean {
    // A conflict counts as possible because start can then name the busy class. Compared with
    // undefined, since a class with an empty name is a conflict too.
    const isPossible = question.startButton.enable || this.conflict(one, question) !== undefined
    return this.isOnlineStarted(one) || !isPossible
  }

  start(one: AiClassProgressModel, question: AiQuestionProgressModel): Promise<unknown> {
    const { paper, writer } = this.needs
    const { classId, className, unUploadStudentCount } = one
    const { questionType, aiMarkingSettingIds, startButton } = question
    // The order decides what the user is told. If another class is busy and the button is disabled
    // as well, the message names that class instead of giving disableTip.
    const prepare = async () => {
      if (this.isOnlineStarted(one)) return false
      const conflict = this.conflict(one, question)
      if (conflict !== undefined) return decline(`在${conflict}智能阅卷结束前，不可启动`)
      if (!startButton.enable) return decline(startButton.disableTip)
      // With 3 pupils not yet scanned, the question warns that these 3 can't take part if uploaded
      // later.
      const message = isAllScanned(one)
        ? `确定${className}启动智能阅卷？`
        : `${className}还有${unUploadStudentCount}个学生未扫描，启动后，后续上传学生无法参与智能阅卷`
      if (!(await writer.confirm([message, '再想想', '确认启动']))) return false
      const sender = Net.post_examcenter_ai_marking_task_generate({
        exampaperId: paper.examPaperId,
        classIds: [classId],
        questionType,
        aiMarkingSettingIds,
      })
      return { sender, isDone: () => showsJob(this.load, classId, questionType, hasStarted) }
    }
    return writer.run(prepare, { about: [question] })
  }

  /**
   * The whole class progress is passed, as it carries the classId and className that the reset
   * needs.
   */
  reset(one: AiClassProgressModel, question: AiQuestionProgressModel): Promise<unknown> {
    return resetAiMarking(this.needs.writer, this.load, this.needs.paper.examPaperId, one, question)
  }

  async openProgress(
    { classId }: AiClassProgressModel,
    { questionType }: AiQuestionProgressModel,
  ): Promise<void> {
    const { paper, refresh } = this.needs
    // Passing the current progress lets the opened page offer its types before its own load
    // answers.
    await QorRouter.jumpToPageWithNavigator('/AiMarkingProgressPage', {
      arguments: { ...paper, classId, questionType, aiClasses: this.aiClassProgresses },
    })
    // Runs only after the navigation's promise resolves, so that changes made on that page reach
    // the lists.
    refresh()
  }

  private conflict({ classId }: AiClassProgressModel, { questionType }: AiQuestionProgressModel) {
    return findAiMarkingConflictClassName(this.aiClassProgresses, classId, questionType)
  }

  /** A tab that was withdrawn does not come back selected. */
  private async follow(loading: Promise<QorAnswer<{ showAi: boolean }>>): Promise<void> {
    // Acts only on a clear false; an answer without a value leaves the user's choice alone.
    if (valueOf(await loading)?.showAi === false) this.select(false)
  }
}

/**
 * Gives a definite false while the start button is still there. A reset checks the opposite, that
 * the button has come back.
 */
function hasStarted({ startButton }: AiQuestionProgressModel): boolean {
  return !startButton.show
}
