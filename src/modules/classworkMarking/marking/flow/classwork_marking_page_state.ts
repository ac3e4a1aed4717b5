/*
 * Runs the marking screen by wiring its parts together and deciding what follows when one of them
 * ends. The parts share the current place, the activity with its status, and the record of submit
 * results. A step returns an event or nothing; run takes the event to the table of next steps and
 * goes on until nothing follows. The constructor only builds the parts, so open has to be called
 * after it: it ties them to the screen's lifetime and starts the first load.
 */
import { reaction, when } from 'mobx'
import { onAppInactive } from '../../../../common/device/app_lifecycle'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { Newest } from '../../../../kit/life/newest'
import { onEnd } from '../../../../kit/life/lifetime'
import type { ScreenState } from '../../../../kit/life/use_screen_state'
import { holdsWork } from '../../../../kit/life/unsent_work'
import { MarkingGate } from '../../../../marking/controls/marking_gate'
import { MarkingUINotify, type MBCButtonName } from '../../../../marking/controls/marking_ui_notify'
import { ListRenewal } from '../../../../marking/flow/list_renewal'
import { leaveAnswer } from '../../../../marking/flow/marking_alerts'
import { isNotPresent, showFailure } from '../../../../marking/flow/marking_outcome'
import { type MarkingStep, runSteps } from '../../../../marking/flow/marking_steps'
import { SubmitFates } from '../../../../marking/flow/submit_fates'
import { type QorFailure, valueOf } from '../../../../net/ask'
import type { HomeworkMarkingSetting } from '../../../homeworkMarking/settings/homework_marking_setting'
import { ClassworkMarkingDetailRepository } from '../../classwork_marking_detail_repository'
import type { ClassworkMarkingArguments } from '../../models/classwork_marking_arguments'
import type { ClassworkMarkingDetailTask } from '../../models/classwork_marking_detail'
import { isSupported } from '../../models/classwork_question_section'
import { type ClassworkPreviewed, ClassworkPreviews } from '../../preview/classwork_previews'
import { ClassworkActivity } from './classwork_activity'
import { ClassworkCompletion } from './classwork_completion'
import { ClassworkLoading } from './classwork_loading'
import { ClassworkLocalState } from './classwork_local_state'
import { ClassworkMoves } from './classwork_moves'
import type { ClassworkEvent, ClassworkOutcome } from './classwork_outcome'
import { ClassworkPageInk } from './classwork_page_ink'
import { ClassworkPlace } from './classwork_place'
import {
  goneText,
  isOfOneStudent,
  studentLockErrorText,
  submitErrorText,
} from './classwork_refusals'
import { ClassworkScoring } from './classwork_scoring'
import { ClassworkSubmit } from './classwork_submit'

/**
 * Ends with the event that tells what happened, or with undefined when nothing follows.
 */
type Step = MarkingStep<ClassworkEvent>

/** What lies below the top bar. */
export type ClassworkBody =
  | 'loading'
  | 'failed'
  | 'unmarkable'
  | 'unsupported'
  | 'noImages'
  | 'board'

/**
 * The screen on which one class's classwork is marked, by question or by student. Its parts each do
 * one step and say how that ended; what comes next is decided here, in `next`.
 */
export class ClassworkMarkingPageState implements ScreenState {
  /**
   * A label is also the key by which its button is switched later, as with 记录 and 打分板, so the
   * texts have to match.
   */
  readonly uiNotify = new MarkingUINotify(['原卷', '原题', '记录', '打分板', '设置'])
  readonly activity = new ClassworkActivity()
  /**
   * Asked through functions, because fields are set before the constructor body runs and place
   * does not exist yet.
   */
  readonly gate: MarkingGate = new MarkingGate({
    isReady: () => this.readyForMarking,
    answer: () => this.answerInSight,
    item: () => this.place.itemIndex,
    hasSeveral: () => this.place.currentMarkingItems.length > 1,
  })
  readonly previews = new ClassworkPreviews(() => this.previewed)
  readonly place: ClassworkPlace
  readonly local: ClassworkLocalState
  readonly moves: ClassworkMoves
  readonly scoring: ClassworkScoring
  readonly ink: ClassworkPageInk
  readonly submit: ClassworkSubmit
  /**
   * Aborted until open brings the real one, so popPage does nothing before then.
   */
  signal = AbortSignal.abort()
  private readonly repository: ClassworkMarkingDetailRepository
  private readonly loading: ClassworkLoading
  private readonly completion: ClassworkCompletion
  private readonly close: (submittedAny: boolean) => void
  /**
   * Shared with moves, loading, submit and completion, so that a result noted by one is known to
   * the others.
   */
  private readonly fates = new SubmitFates()
  /**
   * Begun when work turns out to be gone and ended when answers have come, so a renewal under way
   * can be told from a first loss.
   */
  private readonly renewal = new ListRenewal()
  /** Whoever leaves wants none, and may have a question to answer. */
  private readonly records = new Newest()

  /**
   * The steps that load drop the drafts first, so no typed score can end up on the answer that
   * comes in.
   */
  private readonly next: Record<ClassworkEvent, Step> = {
    workChosen: () => {
      this.hideKeypad()
      this.scoring.dropDrafts()
      return this.offer(this.loading.load())
    },
    // What was finished stays in sight while the next work loads, so the keypad goes only after
    // the load.
    workOffered: async () => {
      this.scoring.dropDrafts()
      this.submit.hideScore()
      const outcome = await this.offer(this.loading.load(this.place.coming))
      this.hideKeypad()
      return outcome
    },
    // Chosen by hand, so through renewed and not offer: a group with a missing answer then stays
    // in sight as unmarkable instead of being passed over.
    groupChosen: () => {
      this.hideKeypad()
      this.scoring.dropDrafts()
      return this.renewed(this.loading.loadAnswer())
    },
    taskChosen: () => {
      this.scoring.dropDrafts()
      return this.renewed(this.loading.loadAnswer())
    },
    taskOffered: () => {
      this.scoring.dropDrafts()
      return this.offer(this.loading.loadAnswer())
    },
    nextOffered: async () => {
      this.scoring.dropDrafts()
      const outcome = await this.offer(this.loading.loadAnswer(this.place.coming))
      // By student the next group is another question. By question only the student changes, and
      // the keypad can stay.
      if (!this.place.byQuestion) this.hideKeypad()
      return outcome
    },
    answersCame: () => {
      this.renewal.end()
      this.scoring.showItem()
    },
    answersMissing: () => {
      // The text names the student at the current place, so it is read before the page passes on.
      ZVToast.show(this.unmarkableText)
      return this.moves.passOver()
    },
    scoresComplete: () => (this.scoring.isSubmittedByItself ? 'submitWanted' : undefined),
    submitWanted: () => this.submit.submit(),
    saved: () => this.afterSubmit(),
    corrected: () => this.afterSubmit(true),
    passWanted: () => this.moves.passOver(),
    tasksDone: () => this.completion.refreshQuestionTasksBeforeCompletion(),
    questionDone: () => this.completion.showQuestionCompletedDialog(),
    studentDone: () => this.completion.showStudentCompletedDialog(),
    leaveWanted: () => this.popPage(),
  }

  constructor(entry: ClassworkMarkingArguments, close: (submittedAny: boolean) => void) {
    const { activity, gate, fates } = this
    // The order counts: place is read by the other parts, and scoring and ink have to exist before
    // submit gets them.
    const repository = new ClassworkMarkingDetailRepository(entry)
    const place = new ClassworkPlace(entry)
    const local = new ClassworkLocalState({ place, activity })
    const scoring = new ClassworkScoring({ place, local })
    const ink = new ClassworkPageInk({
      repository,
      place,
      local,
      isWanted: () => this.body === 'board',
    })
    this.close = close
    this.repository = repository
    this.place = place
    this.local = local
    this.scoring = scoring
    this.ink = ink
    this.moves = new ClassworkMoves({ place, activity, local, fates })
    this.loading = new ClassworkLoading({ repository, place, activity, local, ink, fates })
    this.submit = new ClassworkSubmit({ repository, place, activity, scoring, ink, gate, fates })
    this.completion = new ClassworkCompletion({ repository, place, activity, fates })
    this.uiNotify.updateDataSource({})
    this.uiNotify.changeNavButtonState('记录', true, place.byQuestion)
  }

  open(signal: AbortSignal): void {
    const { local, place } = this
    this.signal = signal
    for (const part of [this.activity, this.gate, this.completion, this.records])
      part.endWith(signal)
    local.open(signal)
    this.ink.open(signal)
    this.ink.boardController.takesTouch = () => this.gate.takesTouch()
    this.previews.open(signal)
    holdsWork(() => this.isWaiting, signal)
    // Kept at both moments, since an app in the background may be stopped without the screen
    // ending in order.
    onAppInactive(() => local.persistLocalState(), signal)
    onEnd(signal, () => local.persistLocalState())
    // Fires at once, so the button is right for the first item as well.
    reaction(
      () => place.currentMarkingItem?.question.hasScore === true,
      (hasScore) => this.offerKeypad(hasScore),
      { signal, fireImmediately: true },
    )
    // Runs once and not at later loads. A failed load ends the opening too.
    when(
      () => this.activity.status !== 'loading',
      () => this.uiNotify.change({ isOpening: false }),
      { signal },
    )
    // Last, so that everything above is listening when the first load starts.
    void this.run(() => 'workChosen')
  }

  get body(): ClassworkBody {
    const { status } = this.activity
    const { currentQuestionType, currentAnswerImages } = this.place
    // Other states, such as advancing and submitting, go on to the checks below, which keeps the
    // answer in sight meanwhile.
    if (status === 'loading' || status === 'failed') return status
    if (this.isAnswerMissing) return 'unmarkable'
    if (!isSupported({ questionType: currentQuestionType })) return 'unsupported'
    return currentAnswerImages.length > 0 ? 'board' : 'noImages'
  }

  /** Why there is nothing to mark here. */
  get unmarkableText(): string {
    const { byQuestion, student } = this.place
    return byQuestion
      ? `${student.stuName}的作答不全，请按人批改`
      : '批改任务数据异常，请返回刷新后重试'
  }

  /** Why the student's work could not be loaded, if somebody else has it or it is closed. */
  get lockText(): string | undefined {
    const { code = '' } = this.activity.failure ?? {}
    return this.place.byQuestion ? undefined : studentLockErrorText(code)
  }

  /** Past a student whose work the server refuses. */
  get canPassOver(): boolean {
    // A failure without a response is no refusal, and an index below 0 means that nobody else
    // waits.
    return this.activity.failure?.response !== undefined && this.place.nextStudentIndex >= 0
  }

  /** Does a step, and then all that follows from it. */
  run(step: Step): Promise<void> {
    const { next, signal } = this
    return runSteps(step, { next, signal, fail: (failure) => this.submitFailed(failure) })
  }

  /** The device's key first takes away what covers the answer: the wait for a paper or for "记录". */
  backKey(): void {
    // Read before the wait is given up. A cover that is gone afterwards has used up the key; with
    // no cover, or one that stopReading can't take away, the key leaves.
    const isCovered = ZVLoading.visible
    this.stopReading()
    if (!isCovered || ZVLoading.visible) void this.leave(() => 'leaveWanted')
  }

  /** To another answer, or away. Scores are asked about; the ink of an open answer waits there. */
  leave(step: Step): Promise<void> {
    // Taken before the dialog, so both describe the answer being left. The ink is discarded only
    // inside go, that is, when leaving really happens.
    const { isWaiting, hasNewInk } = this
    const go: Step = () => {
      if (isWaiting && hasNewInk) this.ink.discard()
      return step()
    }
    // Before the dialog opens, so that no loading cover lies over it.
    this.stopReading()
    return this.run(() => leaveAnswer(this, isWaiting, go))
  }

  /** In a sheet. What is up already stays, with all that was given. */
  chooseTask(index: number): void {
    if (index !== this.place.taskIndex) void this.leave(() => this.moves.selectTask(index))
  }

  chooseQuestion(totalSeq: number): void {
    // With questions 1 and 2 up, choosing either does nothing.
    if (!this.place.currentGroupTotalSeqs.includes(totalSeq))
      void this.leave(() => this.moves.selectQuestion(totalSeq))
  }

  private stopReading(): void {
    this.records.cancel()
    this.previews.giveUp()
  }

  private get isWaiting(): boolean {
    // A save with an unknown result counts as work too, even if no score was typed since.
    const isInDoubt = this.fates.isInDoubt(this.place.missionIds)
    return this.readyForMarking && (this.scoring.hasDrafts || this.hasNewInk || isInDoubt)
  }

  /** On a marked answer. */
  private get hasNewInk(): boolean {
    return this.place.isMarked && this.ink.hasNewInk
  }

  get canSubmit(): boolean {
    return this.submit.canSubmit
  }

  async submitHere(): ReturnType<ClassworkSubmit['submit']> {
    // Submits outside run and does not move on, so it clears the kept local state itself. A
    // correction is returned as 'saved' too, which leaves callers one success to check.
    const outcome = await this.submit.submit()
    if (outcome !== 'saved' && outcome !== 'corrected') return outcome
    this.noteSaved()
    return 'saved'
  }

  // Steps that concern several parts

  move(delta: 1 | -1): ClassworkOutcome {
    const outcome = this.moves.move(delta)
    // Where no move is possible there is no outcome, and the keypad stays.
    if (outcome) this.hideKeypad()
    return outcome
  }

  quickSubmit(verdict: 'right' | 'wrong'): ClassworkOutcome {
    this.scoring.setAllScores(verdict)
    return 'submitWanted'
  }

  toolCallBack(name: MBCButtonName, isOn: boolean): void {
    if (name === 'pen') this.ink.boardController.startDrawing(isOn)
    else if (this.activity.status === 'ready') this.ink.boardController.undo()
  }

  changeSetting(edited: HomeworkMarkingSetting): void {
    // Dropped before storing where the group does not support it, as with blanks.
    const autoSubmit = edited.autoSubmit && this.scoring.supportsAutoSubmit
    this.local.changeSetting({ ...edited, autoSubmit })
    this.scoring.showItem()
  }

  /** The students of the current group as the server has them now. */
  async loadRecord(): Promise<ClassworkMarkingDetailTask[] | undefined> {
    const { repository, place } = this
    // The list is remembered to compare it after the wait: if it was replaced meanwhile, the reply
    // is dropped. A read that was cancelled gives undefined without a message.
    const { tasks, currentGroupTotalSeqs } = place
    if (tasks.length === 0) return undefined
    const signal = this.records.begin()
    const asked = repository.loadQuestionTasks(currentGroupTotalSeqs, signal)
    const reply = await ZVLoading.whileReading(asked, { signal })
    if (reply.status === 'failed') ZVToast.show('批改记录加载失败')
    return place.tasks === tasks ? valueOf(reply) : undefined
  }

  /** Not while results are on their way. */
  popPage(): void {
    if (!this.signal.aborted && this.activity.status !== 'submitting')
      this.close(this.fates.hasCommitted)
  }

  private get readyForMarking(): boolean {
    // While advancing, the old answer is still visible but can't be marked.
    return this.activity.status === 'ready' && this.place.isMarkable
  }

  private get isAnswerMissing(): boolean {
    // By question an empty list has no task, and then no answer is missing.
    const { byQuestion, task, isMarkable } = this.place
    return !isMarkable && (!byQuestion || task !== undefined)
  }

  /** An answer without pictures is scored as it is. */
  private get answerInSight(): unknown {
    const { byQuestion, answers, questions, currentAnswerImages } = this.place
    // With pictures there is no answer in sight until the board has them ready.
    const hasPictures = currentAnswerImages.length === 0 || this.ink.boardController.isReady
    if (!hasPictures) return undefined
    return byQuestion ? answers : questions
  }

  private get previewed(): ClassworkPreviewed {
    const { place } = this
    return {
      classworkId: place.entry.classworkId,
      stuId: place.student.stuId,
      questions: place.currentGroup,
      totalSeq: place.currentMarkingItem?.question.totalSeq ?? 0,
      questionType: place.currentQuestionType,
      imageUrls: place.currentAnswerImages,
    }
  }

  private offerKeypad(hasScore: boolean): void {
    this.uiNotify.changeNavButtonState('打分板', true, hasScore)
    if (!hasScore) this.hideKeypad()
  }

  private hideKeypad(): void {
    this.uiNotify.change({ scoreBoardShow: false })
  }

  /** Nobody is held up by a student whose turn it is, but whose answers are not all there. */
  private async offer(load: Promise<ClassworkOutcome>): Promise<ClassworkOutcome> {
    const outcome = await this.renewed(load)
    // If student 12 lacks question 1, his turn ends in 'answersMissing' and the page passes on.
    // One who is already marked stays in sight.
    const isPassed = this.isAnswerMissing && this.place.byQuestion && !this.place.isMarked
    return outcome && isPassed ? 'answersMissing' : outcome
  }

  /**
   * What was given back makes room for what is there now: by question the list loads anew, by student
   * the next one comes.
   */
  private async renewed(load: Promise<ClassworkOutcome>): Promise<ClassworkOutcome> {
    // The failure is in activity only after the load has ended. By student, work that is gone is
    // passed over just during a renewal; at a first loss the failure stays in sight. By question,
    // begin decides whether the list loads again.
    const outcome = await load
    const { status, failure } = this.activity
    if (status !== 'failed' || !failure || !isNotPresent(failure)) return outcome
    if (!this.place.byQuestion) return this.renewal.isUnderWay ? 'passWanted' : undefined
    return this.renewal.begin(failure) ? 'workChosen' : undefined
  }

  private afterSubmit(isCorrection = false): ClassworkOutcome {
    // Before the move, while place still names the group that was submitted.
    this.noteSaved()
    return this.moves.afterSubmit(isCorrection)
  }

  private noteSaved(): void {
    this.local.clearLocalState()
  }

  private submitFailed(failure: QorFailure): ReturnType<Step> {
    const { code } = failure
    // From the special to the general: work that is gone loads anew, a student's lock offers the
    // list, a refusal that concerns one student offers the next, and the rest is only shown.
    if (isNotPresent(failure) && this.renewal.begin(failure)) {
      ZVToast.show(goneText)
      return 'workChosen'
    }
    const lockText = studentLockErrorText(code)
    if (lockText && !this.place.byQuestion) return this.completion.offerList(lockText, '返回列表')
    const message = submitErrorText(code)
    const isHeldUp = isOfOneStudent(code) && !this.place.isMarked
    if (isHeldUp && this.place.nextStudentIndex >= 0) return this.completion.offerToPass(message)
    showFailure({ ...failure, message })
    // The refusal concerns this student but nobody else waits, so the dialog for the end of the
    // question takes over.
    return isHeldUp ? 'questionDone' : undefined
  }
}
