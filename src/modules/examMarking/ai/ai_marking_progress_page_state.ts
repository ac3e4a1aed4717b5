/*
 * Keeps the state of a page that follows the machine marking of one paper and lets a teacher reset
 * or continue it. The loads form a chain: the AI progress tells which question types are offered,
 * the chosen type decides the class options, and the chosen class decides the detail. The online
 * classes stand beside the chain and only decide whether 回退 and 继续批阅 are enabled. open comes
 * first, as it binds the loads and the writer to the screen's signal. Both writes run through the
 * writer, and each is checked against a fresh load of the AI progress.
 */
import { makeAutoObservable } from 'mobx'
import { QorLoad } from '../../../common/load/qor_load'
import { DictionaryUtils } from '../../../global/dictionary_utils'
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import type { ScreenState } from '../../../kit/life/use_screen_state'
import type { RouteArguments } from '../../../kit/navigation/qor_routes'
import { ask, type QorAnswer, valueOf } from '../../../net/ask'
import { QorExamcenterNet as Net } from '../../../net/qor_examcenter_net'
import { decline, ScreenWriter } from '../../../common/load/screen_writer'
import { requestClasses } from '../utils/request_classes'
import {
  AiClassOptionModel,
  AiMarkingProgressDetailModel,
  type AiQuestionProgressModel,
} from './ai_models'
import { requestAiClasses, resetAiMarking, showsJob } from './ai_requests'
import { isOnlineMarkingStarted, shouldShowAiQuestionType } from './ai_rules'

type Arguments = RouteArguments['/AiMarkingProgressPage']

/**
 * Sorted by seq here, once, because followOptions falls back to the first enabled entry; the order
 * decides which class opens by default.
 */
const Options = kind.into(kind.list(AiClassOptionModel), (all) =>
  all.toSorted((one, other) => one.seq - other.seq),
)

export function optionName({ gradeCode, name }: AiClassOptionModel): string {
  return DictionaryUtils.getNameByGradeCode(gradeCode) + name
}

/** The machine may have finished by now. */
function goesOn({ status }: AiQuestionProgressModel): true | undefined {
  // Gives undefined, not false, for another status: that the job is no longer MARKING doesn't
  // prove that it never went on. showsJob gives the same undefined when it can't find the job.
  return status === 'MARKING' || undefined
}

/** How far the machine has got with one question type in one class. */
export class AiMarkingProgressPageState implements ScreenState {
  selectedQuestionType: string
  private selectedClassId: QorId | undefined
  private readonly args: Arguments
  private readonly aiLoad = new QorLoad(requestAiClasses)
  private readonly onlineClasses = new QorLoad(requestClasses)
  private readonly optionsLoad = new QorLoad(this.requestOptions.bind(this))
  private readonly detailLoad = new QorLoad(this.requestDetail.bind(this))
  private readonly writer = new ScreenWriter(
    () => [this.aiLoad, this.onlineClasses],
    () => this.refreshAll(),
  )

  /**
   * The loads are built before this body runs, which works because their request methods read args
   * only when a load starts.
   */
  constructor(args: Arguments) {
    this.args = args
    this.selectedQuestionType = args.questionType
    this.selectedClassId = args.classId
    makeAutoObservable<AiMarkingProgressPageState, 'args'>(
      this,
      { args: false },
      { autoBind: true },
    )
  }

  /**
   * The Set merges the types of all classes in the order first met, and that order gives
   * keepTypeOffered its fallback. Two classes with FILLBLANK, CCOMPOSITION and SHORTANSWER in 英语
   * give FILLBLANK and SHORTANSWER.
   */
  get questionTypes(): string[] {
    const types = this.aiClasses.flatMap(({ questionInfoList }) =>
      questionInfoList.map(({ questionType }) => questionType),
    )
    const { subjectName } = this.args
    return [...new Set(types)].filter((one) => one && shouldShowAiQuestionType(one, subjectName))
  }

  /**
   * After a failed load the list is empty whatever value the load holds, so no outdated class can
   * be shown as selected.
   */
  get options(): AiClassOptionModel[] {
    return this.optionsLoad.status === 'failed' ? [] : (this.optionsLoad.value ?? [])
  }

  /**
   * Undefined while the selected id is not among the options, for instance before they have
   * loaded; callers need a fallback.
   */
  get selectedOption(): AiClassOptionModel | undefined {
    return this.options.find(({ id }) => id === this.selectedClassId)
  }

  get selectedClassDisplayName(): string {
    if (this.selectedOption) return optionName(this.selectedOption)
    return this.optionsLoad.status === 'loading' ? '加载中' : '暂无可用班级'
  }

  get selectedQuestionProgress(): AiQuestionProgressModel | undefined {
    return this.aiClasses
      .filter(({ classId }) => classId === this.selectedClassId)
      .flatMap(({ questionInfoList }) => questionInfoList)
      .find(({ questionType }) => questionType === this.selectedQuestionType)
  }

  get detail() {
    return this.detailLoad.value
  }

  get isLoading(): boolean {
    return this.optionsLoad.status === 'loading' || this.detailLoad.status === 'loading'
  }

  /**
   * 回退 appears only when the selected job is known and its start button is gone, so an unknown job
   * shows no button. 继续批阅 appears once the detail is complete, and is enabled only if the server
   * doesn't disable it and teachers haven't begun on the class.
   */
  get buttons() {
    const { detail, selectedQuestionProgress: question } = this
    const isFree = !isOnlineMarkingStarted(this.onlineClasses.value, this.selectedClassId)
    const mayContinue = isFree && detail?.continueGenerateButtonDisable === false
    return [
      { name: '刷新', isShown: true },
      { name: '回退', isShown: question?.startButton.show === false, isEnabled: isFree },
      { name: '继续批阅', isShown: detail?.isComplete === true, isEnabled: mayContinue },
    ] as const
  }

  /**
   * Until the first load has a value, the progress handed over by the route stands in, so types
   * can be offered at once.
   */
  private get aiClasses() {
    return this.aiLoad.value?.aiClassProgresses ?? this.args.aiClasses
  }

  open(signal: AbortSignal): void {
    const { aiLoad, onlineClasses, optionsLoad, detailLoad, writer } = this
    for (const part of [aiLoad, onlineClasses, optionsLoad, detailLoad, writer])
      part.endWith(signal)
    void aiLoad.start(this.args).then(() => this.keepTypeOffered())
    void onlineClasses.start(this.args.examPaperId)
    void this.followOptions(optionsLoad.start(this.selectedQuestionType))
    // Checks the type against the classes from the route without waiting for the load. With none
    // of them there is no first type, and nothing changes.
    this.keepTypeOffered()
  }

  /**
   * The promise covers the progress, the online classes and the options. The detail is started
   * again by followOptions but not waited for.
   */
  refreshAll(): Promise<unknown> {
    return Promise.all([
      this.aiLoad.reload().then(() => this.keepTypeOffered()),
      this.onlineClasses.reload(),
      this.followOptions(this.optionsLoad.reload()),
    ])
  }

  selectQuestionType(questionType: string): void {
    if (questionType === this.selectedQuestionType) return
    // Set before the loads start, because requestDetail reads the type from this field and not
    // from an argument.
    this.selectedQuestionType = questionType
    // Forgetting the class makes followOptions take the first enabled one of the new type.
    this.selectedClassId = undefined
    void this.followOptions(this.optionsLoad.start(questionType))
  }

  selectClass(option: AiClassOptionModel | undefined): void {
    this.selectedClassId = option?.id
    // Starts the load even when the class is unchanged; this is how a refresh fetches the detail
    // anew.
    if (option) void this.detailLoad.start(option.id)
    else this.detailLoad.clear()
  }

  async reset(): Promise<void> {
    // Class, job and detail are read together before any waiting, so the question put to the
    // teacher and the request concern the same job even if the selection changes meanwhile.
    const { selectedClassId: classId, selectedQuestionProgress: question, detail } = this
    if (classId === undefined || !question) return
    // The detail's ids win if there are any; an empty list or a detail not yet loaded falls back
    // to the ids in the class progress.
    const ids = detail?.settingIds.length ? detail.settingIds : question.aiMarkingSettingIds
    // the options may still be on their way
    const aiClass = this.aiClasses.find((one) => one.classId === classId)
    await resetAiMarking(
      this.writer,
      this.aiLoad,
      this.args.examPaperId,
      { classId, className: this.selectedOption?.name ?? aiClass?.className ?? '' },
      { ...question, aiMarkingSettingIds: ids },
    )
  }

  async continueMarking(): Promise<void> {
    const { selectedOption: option, selectedQuestionType: questionType, detail, writer } = this
    if (!option || !detail) return
    await writer.run(async () => {
      // The count is the sum over the detail's rows: 3 and 2 make 5份 in the message, while 0
      // declines before the teacher is asked.
      if (detail.humanMarkedCount === 0) return decline('暂无人工批阅份数')
      const message = `当前${option.name}人工批阅共有${detail.humanMarkedCount}份。若继续批阅后份数未发生变化，请老师进行批阅`
      if (!(await writer.confirm([message, '再想想', '继续批阅']))) return false
      const sender = Net.post_examcenter_ai_marking_task_continue_generate({
        exampaperId: this.args.examPaperId,
        classIds: [option.id],
        questionType,
        aiMarkingSettingIds: detail.settingIds,
      })
      return { sender, isDone: () => showsJob(this.aiLoad, option.id, questionType, goesOn) }
    })
  }

  /**
   * If FILLBLANK is selected and only SHORTANSWER is still offered, SHORTANSWER is selected. An
   * empty list changes nothing, so the choice survives until types are known.
   */
  private keepTypeOffered(): void {
    const [first] = this.questionTypes
    if (first && !this.questionTypes.includes(this.selectedQuestionType)) {
      this.selectQuestionType(first)
    }
  }

  /** The selected class stays if it may, else the first takes its place. */
  private async followOptions(loading: Promise<QorAnswer<AiClassOptionModel[]>>): Promise<void> {
    // Cleared before waiting, so the old detail isn't shown for a new type while its options load.
    this.detailLoad.clear()
    const answer = await loading
    // A dropped answer must not choose a class, or it could overwrite the choice made for a later
    // load.
    if (answer.status === 'dropped') return
    const enabled = (valueOf(answer) ?? []).filter(({ enable }) => enable)
    // Reads the selected id after the wait, so a choice made meanwhile counts. With no enabled
    // class this passes undefined, which clears both class and detail.
    this.selectClass(enabled.find(({ id }) => id === this.selectedClassId) ?? enabled[0])
  }

  private requestOptions(questionType: string, signal: AbortSignal) {
    const { examPaperId, classAuth } = this.args
    const sender = Net.get_examcenter_teacher_markingprogress_exam_paper_ai_class_info(
      examPaperId,
      questionType,
      classAuth,
    )
    return ask(sender, Options, signal)
  }

  private requestDetail(classId: QorId, signal: AbortSignal) {
    const sender = Net.get_examcenter_ai_marking_task_class_progress_info(
      this.args.examPaperId,
      classId,
      this.selectedQuestionType,
    )
    return ask(sender, AiMarkingProgressDetailModel, signal)
  }
}
