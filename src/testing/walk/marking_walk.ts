/*
 * Plays a teacher who marks a short exam, one answer at a time or several in a list. It drives the
 * real page state and tells what the screen shows, what the school has stored and with which
 * scores an answer starts, all as fields under the same names so that they can be compared. The
 * steps are worked out afresh at each reading, because they depend on the view, the open question
 * and the sheet. Entering makes a new page, a new life and new score boxes together, while the
 * school and the paper last as long as the walk. A flaw is a contradiction on the screen itself,
 * such as a score in the columns that is not that of the current item.
 */
import { setMaxListeners } from 'node:events'
import type { ExamPaper } from '../../../sandbox/exams/exam_paper'
import type { MissionDetail } from '../../../sandbox/exams/script'
import { sumScores } from '../../common/format/exact_numbers'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import { isSameScore } from '../../marking/controls/scores/score_text'
import type { MarkingOutcome } from '../../marking/flow/marking_outcome'
import { MarkingPageState } from '../../marking/flow/marking_page_state'
import type { PaperType } from '../../marking/models/paper_type'
import type { StuQuestionInfo } from '../../marking/models/stu_question_info'
import {
  MarkingErrorPaperViewState,
  whyNoReport,
} from '../../marking/panels/problem_paper/marking_error_paper_view_state'
import { MarkingGroupViewState } from '../../marking/panels/score_boxes/marking_group_view_state'
import { MarkingSettingViewState } from '../../marking/settings/marking_setting_view_state'
import { columnSteps, dialogSteps, keySteps } from './control_steps'
import type { WalkScreen, WalkStep } from './walk'
import { addShortExam, examPeople, mark } from './walk_exam'
import { questionUp, type WalkAnswers, type WalkFields } from './walk_judge'
import { settingSteps } from './setting_steps'
import { WalkSchool } from './walk_school'

/** The screen on which an exam is marked, in one of its three modes. */
export class MarkingWalk implements WalkScreen {
  readonly school: WalkSchool
  private readonly paper: ExamPaper
  private readonly paperType: PaperType
  /**
   * Page and boxes are set by enter(), which open() calls before it hands out the walk.
   */
  private page!: MarkingPageState
  private boxes!: MarkingGroupViewState
  private life = new AbortController()
  /** The sheet 设置, while it is open. */
  private sheet: MarkingSettingViewState | undefined = undefined
  /** After a report in a list, the next score would go to somebody who needs none. */
  private isAstray = false

  private constructor(school: WalkSchool, paperType: PaperType) {
    this.school = school
    this.paper = addShortExam(school.state)
    this.paperType = paperType
  }

  /**
   * The account opened here must be the one that user gives, or stored would look at the work of
   * somebody else: the marker for 'exam', the leader for the other types.
   */
  static async open(paperType: PaperType): Promise<MarkingWalk> {
    const { marker, leader } = examPeople
    const school = await WalkSchool.open(paperType === 'exam' ? marker : leader)
    const walk = new MarkingWalk(school, paperType)
    walk.enter()
    await school.settle()
    return walk
  }

  close(): void {
    this.life.abort()
    for (const layer of zvNavigator.live) layer.close()
  }

  // What can be seen

  get isClosed(): boolean {
    return this.life.signal.aborted
  }

  /**
   * Empty unless answers are up and the group is shown. In a list it holds one entry for each
   * answer of the group, otherwise usually one.
   */
  get shown(): WalkAnswers {
    const { page } = this
    const { answers } = page.missions
    if (this.isClosed || page.view !== 'answers' || !answers.isGroupShown()) return new Map()
    return new Map(
      answers.currentStuQuestionInfos.map((one) => [idOf(one), this.fieldsOnScreen(one)]),
    )
  }

  /**
   * A field that the screen cannot tell is left out, since '' would claim that there is nothing. A
   * list gives neither flag nor strokes, and strokes wait until the board has loaded.
   */
  private fieldsOnScreen(answer: StuQuestionInfo): WalkFields {
    const { isBatch, boardController: board } = this.page
    const scores = scoreFields(answer.itemInfoList.map(({ score }) => score))
    const problem = this.paperType !== 'exception' && answer.exception ? '是' : ''
    if (isBatch) return { ...scores, problem }
    const flag = answer.canBeFlagged ? { flag: answer.stuAnswerFlag } : {}
    const strokes = board.loadState === 'ready' ? { strokes: count(board.traceHistory.length) } : {}
    return { ...scores, problem, ...flag, ...strokes }
  }

  /**
   * For 'exam' only the missions open to the user count; for the other types all of them do.
   */
  get stored(): WalkAnswers {
    const own = this.paper
      .missions(this.paperType)
      .filter((mission) => this.paperType !== 'exam' || mission.isOpenTo(this.user))
    const details = own.flatMap((mission) => mission.details)
    return new Map(details.map((detail) => [String(detail.id), this.fieldsOf(detail)]))
  }

  private get user() {
    const { marker, leader } = examPeople
    return this.school.state.account(this.paperType === 'exam' ? marker : leader)
  }

  private fieldsOf({ answer, marking, mission }: MissionDetail): WalkFields {
    const full = answer.question.onSheet.itemScores
    // Goes by the items of the question, not by the marking, so an unmarked answer with two items
    // still has the fields 1 and 2, both ''.
    return {
      ...scoreFields(full.map((_, at) => String(marking?.itemScores[at] ?? ''))),
      problem: this.paperType !== 'exception' && mission.isReported ? '是' : '',
      flag: answer.tag,
      strokes: count(this.school.strokesIn(marking?.markingDataUrl ?? '')),
    }
  }

  /**
   * The scores an answer has before anybody touches it, according to the setting. An answer that
   * is not on the screen has none to tell.
   */
  startOf(id: string): WalkFields {
    const { questions, missions, isBatch } = this.page
    const answer = missions.answers.currentStuQuestionInfos.find((one) => idOf(one) === id)
    const setting = missions.answers.shownSetting
    if (!answer || !setting) return {}
    const full = answer.itemInfoList.map(({ questionScore }) => questionScore)
    if (!isBatch && setting.appealType === 'click')
      return scoreFields(full.map((score) => (setting.clickType === 'sub' ? score : '0')))
    // Outside a list, the default values count only for a fill-in question.
    if (!isBatch && !questions.currentQuestionIsFill()) return {}
    const { defaultValue, defaultScoreValue } = setting
    // One function for each defaultValue, called with the full score of an item. Only right makes
    // use of it: items worth 2 and 3 start at 2 and 3, with wrong at 0 and 0, with none empty.
    const start = {
      none: () => '',
      right: (score: string) => score,
      wrong: () => '0',
      score: () => defaultScoreValue,
    }
    return scoreFields(full.map(start[defaultValue]))
  }

  /**
   * Puts the settings that decide how scores are given into one text, so that two ways of marking
   * can be told apart. The click type counts only when marking by click; otherwise its place reads
   * false.
   */
  get way(): string {
    const setting = this.page.missions.answers.shownSetting
    if (!setting) return ''
    const { batchMode, appealType, clickType, defaultValue, defaultScoreValue } = setting
    const isClick = appealType === 'click'
    return [batchMode, isClick && clickType, defaultValue, defaultScoreValue].join()
  }

  /** The columns show what the one has who gets the next score, and 记录 what each has on the server. */
  get flaw(): string | undefined {
    const { page } = this
    if (this.isAstray) return 'after a report somebody is up who needs no score'
    if (questionUp() || this.shown.size === 0) return undefined
    if (this.paperType === 'exam' && this.hasOldRecord) return 'a record has another score'
    if (page.missions.answers.shownSetting?.appealType !== 'score') return undefined
    const score = page.missions.answers.getCurrentQuestionItemInfo()?.score ?? ''
    const { currentScore } = page.notifiers.columns
    return isSameScore(currentScore, score)
      ? undefined
      : 'the columns show a score of somebody else'
  }

  private get hasOldRecord(): boolean {
    const { list, answers } = this.page.missions
    const { stored } = this
    return list.getCurrentGroup().some((mission) => {
      const own = answers.answersOf(mission)
      // Missions that are unmarked or have a reported answer are not compared, as their score need
      // not be the sum of their answers.
      const isKnown = mission.hasMarked && !own.some(({ record }) => record.exception)
      // saved since, it may still be up, and have been given another score
      const totals = [
        own.map(({ loadedScore }) => loadedScore),
        own.map(({ totalScore }) => totalScore),
        own.flatMap((answer) => storedScores(stored.get(idOf(answer)))),
      ].map(sumScores)
      // One matching total is enough. If 3 was loaded and 4 is now given and stored, a record may
      // say 3 or 4, but 5 is a flaw.
      return isKnown && !totals.some((total) => isSameScore(mission.score, total))
    })
  }

  // What can be done

  get steps(): readonly WalkStep[] {
    // What lies on top hides the rest: first the closed screen, then a question, then the sheet,
    // and only then the page.
    const { page, sheet } = this
    if (this.isClosed) return [{ name: '进入', act: () => this.enter() }]
    if (questionUp() !== undefined) return dialogSteps()
    if (sheet) return settingSteps(sheet, (edited) => this.closeSheet(edited))
    return [
      ...this.outerSteps(),
      ...(page.markingContentReady ? this.answerSteps() : this.coverSteps()),
    ]
  }

  private enter(): void {
    const life = new AbortController()
    // or Node takes a busy screen for a leak
    setMaxListeners(0, life.signal)
    // Set before the page opens, because isClosed would otherwise still answer for the stay
    // before.
    this.life = life
    this.sheet = undefined
    this.page = new MarkingPageState(
      { exam_paper_id: this.paper.plan.id, paper_type: this.paperType },
      { close: () => life.abort() },
    )
    this.page.open(life.signal)
    // Has to follow the new page: the boxes read its questions and answers, and the old ones would
    // go on showing the page that was left.
    this.boxes = new MarkingGroupViewState(this.page.questions, this.page.missions.answers)
  }

  private outerSteps(): WalkStep[] {
    return [
      { name: '返回', weight: 0.7, act: () => this.page.leaveScreen() },
      { name: '重新加载', weight: 0.5, restarts: true, act: () => this.reload() },
      ...this.othersSteps(),
    ]
  }

  /**
   * Closing comes first, as close() aborts whichever life is current and would otherwise end the
   * new stay.
   */
  private reload(): void {
    this.close()
    this.enter()
  }

  private othersSteps(): WalkStep[] {
    const { paper, paperType } = this
    const { state } = this.school
    const colleague = state.account(examPeople.colleague)
    const missions = paper.missions(paperType)
    // The colleague takes a mission that is lent to the marker, so work can be done by somebody
    // else while the marker has it.
    const [open] = missions.filter(
      (one) => !one.isMarked && one.isLentTo(state.account(examPeople.marker)),
    )
    // The last one that is marked and not reported is sent back.
    const marked = missions.findLast((one) => one.isMarked && !one.isReported)
    const steps: (WalkStep | false | undefined)[] = [
      open && paperType === 'exam' && { name: '同事批阅', act: () => mark(open, colleague) },
      marked && { name: '打回', act: () => marked.script.sendBack(marked, '重新给分') },
    ]
    return steps.flatMap((step) => (step ? { ...step, plays: true, weight: 0.25 } : []))
  }

  /** Where no answer is on the screen. */
  private coverSteps(): WalkStep[] {
    const { page } = this
    const { moves, assisting, loading, view } = page
    // While the page is busy nothing is offered here; the outer steps are still there.
    if (page.missions.activity.status !== 'none') return []
    if (view === 'failed') return [{ name: '重试', act: () => page.retry() }, ...this.moveSteps()]
    if (view === 'progress')
      return [
        { name: '修改已阅得分', act: () => page.leave(() => moves.modifyMarkedAction()) },
        { name: '协助批阅', act: () => page.leave(() => assisting.assistAction()) },
        ...this.questionSteps(),
      ]
    return [
      { name: '刷新', act: () => page.leave(() => loading.refreshAction(view === 'reset')) },
      ...this.questionSteps(),
    ]
  }

  private answerSteps(): WalkStep[] {
    // Reading the steps has an effect here: the gate learns of the pictures before any step of the
    // list can be tapped.
    this.showPictures()
    return [
      ...this.scoreSteps(),
      ...(this.page.isBatch ? this.listSteps() : this.boardSteps()),
      ...this.submitSteps(),
      ...this.moveSteps(),
      ...this.questionSteps(),
      ...this.barSteps(),
    ]
  }

  /** In a list, each answer tells that its picture has come. */
  private showPictures(): void {
    const { gate, missions, isBatch } = this.page
    // The gate is told once for each answer; those whose picture it already has are passed over.
    for (const { markingMissionDetailId: id } of missions.answers.currentStuQuestionInfos)
      if (isBatch && !gate.hasPicture(id)) gate.setPicture(id, true)
  }

  private scoreSteps(): WalkStep[] {
    const { page } = this
    const { notifiers, gate, scoring, missions } = page
    const columns = columnSteps({
      notify: notifiers.columns,
      gate,
      // Here the page also learns whether the whole answer was marked right or wrong, which is
      // undefined for a single score.
      callBack: (score, whole) => void page.run(() => scoring.columnsCallBack(score, whole)),
    })
    // The keypad belongs to marking by score; with any other setting, or none, the columns stand
    // alone.
    if (missions.answers.shownSetting?.appealType !== 'score') return columns
    const keys = keySteps({
      notify: notifiers.keypad,
      gate,
      submitKey: scoring.submitKey,
      canSubmit: scoring.canConfirm,
      savedScore: scoring.savedScore,
      callBack: (score, key) => void page.run(() => scoring.keypadCallBack(score, key)),
    })
    return [...columns, ...keys]
  }

  private listSteps(): WalkStep[] {
    const { page } = this
    const { gate, missions, scoring } = page
    return missions.answers.currentStuQuestionInfos.flatMap((answer, at): WalkStep[] => {
      const answerId = answer.markingMissionDetailId
      const give = (score: string) => () => {
        // Selecting comes first, because listCallBack gets only the score and not the student for
        // whom it is meant.
        missions.list.selectStuQuestionAtIndex(at)
        void page.run(() => scoring.listCallBack(score))
      }
      const tick = (name: string, score: string): WalkStep => ({
        name: `学生${at + 1} ${name}`,
        gives: true,
        weight: 0.7,
        act: () => gate.tap(give(score), { act: 'whole', answerId }),
      })
      return [
        tick('✓', answer.record.questionScore),
        tick('✗', '0'),
        {
          name: `学生${at + 1}`,
          weight: 0.3,
          act: () => gate.choose(() => missions.list.selectStuQuestionAtIndex(at)),
        },
      ]
    })
  }

  private boardSteps(): WalkStep[] {
    const { page } = this
    const { boardController: board, notifiers, scoring, gate } = page
    const [image] = board.images
    // The gate is asked when the step is taken; if it refuses, neither the notifier nor the
    // scoring hears of the tool.
    const tool = (name: 'eraser' | 'right') => () =>
      gate.takesTouch() && scoring.toolCallBack(name, notifiers.ui.tapTool(name))
    const { clickMarks, clickType } = board
    const [mark] = clickMarks.all
    const steps: (WalkStep | false | undefined)[] = [
      image &&
        this.paperType !== 'exception' && { name: '画一笔', weight: 0.5, act: () => this.draw() },
      board.traceHistory.length > 0 && { name: '撤销', weight: 0.5, act: tool('eraser') },
      this.shownFlag !== undefined && { name: '优秀作答', weight: 0.4, act: tool('right') },
      image &&
        clickType !== 'none' && {
          name: '点击',
          weight: 3,
          act: () => clickMarks.place(image, { x: 200, y: 200 }),
        },
      mark && clickType !== 'none' && { name: '删除点击', act: () => clickMarks.remove(mark) },
    ]
    const boxes = this.boxes.boxes.flatMap((box, at): WalkStep[] => [
      {
        name: `小题${at + 1}`,
        weight: 0.3,
        act: () => gate.choose(() => scoring.selectItem(box.path)),
      },
      ...(box.mark
        ? [{ name: `小题${at + 1} 对错`, gives: true, act: () => gate.tap(() => this.toggle(at)) }]
        : []),
    ])
    // The tools count as giving a score, while choosing an item does not. A box has the step to
    // switch right and wrong only if it has a mark.
    return [...steps.flatMap((step) => (step ? { ...step, gives: true } : [])), ...boxes]
  }

  /**
   * Undefined if no answer is shown or the answer shown has no flag field, as in a list. A flag
   * that is '' still counts as there, so the caller compares with undefined.
   */
  private get shownFlag(): string | undefined {
    return [...this.shown.values()][0]?.['flag']
  }

  /**
   * Each stroke runs along the same line, since this screen compares only how many there are. The
   * trace is begun before the pen goes down and ended after it has moved.
   */
  private draw(): void {
    const { boardController: board } = this.page
    const [image] = board.images
    if (!image || !board.takesTouch()) return
    board.beginTrace()
    image.penDown({ x: 10, y: 10 })
    image.penMove({ x: 90, y: 60 })
    board.endTrace(image)
  }

  private toggle(at: number): void {
    const { scoring, notifiers } = this.page
    // Looked up when the step is taken, as the boxes may have changed since it was listed; one
    // that is gone is ignored.
    const box = this.boxes.boxes[at]
    if (!box) return
    this.boxes.toggleScore(box)
    if (!box.isCurrent) scoring.selectItem(box.path)
    // Comes last, so that keypad and columns show the item that is current after the switch. That
    // is what flaw compares.
    notifiers.updateScoreBoardAndColumns()
  }

  private submitSteps(): WalkStep[] {
    const { page } = this
    if (!page.canSubmit) return []
    const submit = () => page.gate.tapSubmit(() => void page.run(() => 'submitWanted'))
    return [{ name: '提交', submits: true, weight: 5, act: submit }]
  }

  private moveSteps(): WalkStep[] {
    const { page } = this
    const { moves, missions } = page
    const { records, list } = missions
    const steps: (WalkStep | false)[] = [
      list.currentGroupIndex > 0 && {
        name: '上一份',
        weight: 1.5,
        act: () => page.leave(() => moves.lastGroupStu()),
      },
      page.canPassGroup && { name: '下一份', act: () => page.leave(() => moves.nextGroupStu()) },
      records.canContinueMarking() && {
        name: '继续批阅',
        act: () => page.leave(() => moves.continueMarking()),
      },
    ]
    return steps.flatMap((step) => step || [])
  }

  private questionSteps(): WalkStep[] {
    const { page } = this
    // A group goes by its first question. Groups that are skipped still count in the position, so
    // it remains the right one for selectQuestion.
    return page.questions.groupList.flatMap(([question], at): WalkStep[] => {
      if (!question?.canAppeal) return []
      const choose = () => void page.leave(() => page.selectQuestion(at))
      return [
        {
          name: `选题 ${question.seqName}`,
          weight: 0.2,
          // The questions are loaded again first, and the choice is passed along as the callback.
          act: () => page.run(() => page.loading.reloadQuestions(choose)),
        },
      ]
    })
  }

  private barSteps(): WalkStep[] {
    const { page, paperType } = this
    return [
      { name: '重阅', weight: 0.5, act: () => page.markAnew() },
      { name: '设置', weight: 3, act: () => this.openSheet() },
      ...(paperType === 'exam' ? this.recordSteps() : []),
      ...this.reportSteps(),
    ]
  }

  private recordSteps(): WalkStep[] {
    const { page } = this
    const { records } = page.missions
    return records.siftedScore().flatMap((filter) => {
      const all = records.missionListViewData(filter)
      // The last two records of each filter are enough. The name uses the mission's own index, so
      // index 4 reads 第5份.
      return all.slice(-2).map((mission) => ({
        name: `记录 ${filter} 第${mission.index + 1}份`,
        weight: 0.4,
        act: () => page.selectMission(mission, filter),
      }))
    })
  }

  /** In a list, one student is reported with the next submission. */
  private reportSteps(): WalkStep[] {
    const { page } = this
    const { questions, missions, isBatch, loading } = page
    if (questions.paperType === 'exception' || whyNoReport(questions, loading.paperStatus))
      return []
    // One state is shared by the steps of a single reading, and a new one is made at the next, so
    // a student ticked by one report is not still ticked in the next.
    const state = new MarkingErrorPaperViewState({
      stuQuestionInfos: missions.answers.currentStuQuestionInfos,
      groupMissions: missions.list.getCurrentGroup(),
      isBatchMode: isBatch,
      examPaperId: questions.paper.examPaperId,
      paperType: questions.paperType,
    })
    state.setReason('3')
    if (!isBatch) {
      const report = async () => {
        // A confirmed report goes on as 'saved', a doubted one lets the page ask; in any other
        // case the page hears nothing.
        if (await state.confirm()) await page.run(() => 'saved')
        else if (state.isDoubted) await page.run(() => 'reportDoubted')
      }
      return [{ name: '问题卷', weight: 2, reports: true, act: report }]
    }
    return missions.answers.currentStuQuestionInfos.flatMap((answer, at, { length }) => {
      const report = async () => {
        // The student has to be ticked before confirm(), and the page passes on only after it.
        state.toggle(answer)
        await state.confirm()
        await page.run(() => this.passReported())
      }
      // The weight is shared out: with four students each report has 0.5, so a long list does not
      // make reports more frequent.
      const step = { name: `问题卷 学生${at + 1}`, weight: 2 / length, reports: true, act: report }
      return state.canChoose(answer) ? [{ ...step, gives: true, submits: true }] : []
    })
  }

  /**
   * Looks at who is up only after the scoring has moved on. It is astray if somebody still needs a
   * score but the one who is up does not, or nobody is up; with firstToScore at -1 nobody waits,
   * and all is well.
   */
  private passReported(): MarkingOutcome {
    const { scoring, missions } = this.page
    const outcome = scoring.passReported()
    const { answers } = missions
    const answer = answers.getCurrentQuestionInfo()
    this.isAstray = answers.firstToScore >= 0 && !(answer && answers.needsScore(answer))
    return outcome
  }

  /**
   * Without a question for the sheet or a setting to show, it stays closed.
   */
  private openSheet(): void {
    const { settings, missions } = this.page
    const { shownSetting } = missions.answers
    if (settings.sheetQuestion && shownSetting)
      this.sheet = new MarkingSettingViewState(shownSetting, settings.sheetQuestion)
  }

  /**
   * Gets undefined when the sheet is left without confirming; the setting then stays as it was.
   */
  private closeSheet(edited: MarkingSettingViewState['setting'] | undefined): void {
    this.sheet = undefined
    if (edited) void this.page.confirmSetting(edited)
  }

  // The ordinary road

  /** Full marks for all that waits in the question, and 提交. */
  get plainStep(): WalkStep | undefined {
    const { page } = this
    if (this.isClosed || !this.hasOpenWork()) return undefined
    // Read once and kept, since each reading builds the whole list anew and may tell the gate of
    // pictures.
    const { steps } = this
    // The order of the names decides, not that of the steps: 全对 is taken before 点击, and 刷新 only if
    // nothing else is there.
    const find = (...names: string[]) =>
      names.flatMap((name) => steps.find((one) => one.name === name) ?? [])[0]
    const dialog = ['提交', '继续', '留在本题', '确定', '继续批阅', '清空']
    if (questionUp() !== undefined || this.sheet) return find(...dialog) ?? steps[0]
    if (page.isFailed) return find('重试')
    return page.canSubmit ? find('提交') : find('全对', '点击', '协助批阅', '刷新')
  }

  /**
   * Asks the paper, not the screen, and only about the current question. For 'exam' the mission
   * must also belong to the user, so what waits for others does not keep this walk going.
   */
  private hasOpenWork(): boolean {
    const ids = this.page.questions.getCurrentQuestionids()
    return this.paper
      .missions(this.paperType)
      .filter((one) => one.isWaiting && (this.paperType !== 'exam' || one.isOf(this.user)))
      .some(({ details }) => details.some(({ answer }) => ids.includes(answer.question.id)))
  }
}

function idOf({ markingMissionDetailId }: StuQuestionInfo): string {
  return String(markingMissionDetailId)
}

/**
 * Keeps the numbered fields only: 1 as '2', 2 as '' and a flag give '2' and ''. Names such as
 * problem are no numbers and drop out.
 */
function storedScores(fields: WalkFields = {}): string[] {
  return Object.keys(fields).flatMap((name) => (Number(name) ? (fields[name] ?? '') : []))
}

/**
 * Numbers the items from 1 and writes each score in its shortest form, so '2.0' and '2' are equal.
 * An empty score stays '' and does not become '0'.
 */
function scoreFields(scores: readonly string[]): WalkFields {
  return Object.fromEntries(
    scores.map((score, at) => [String(at + 1), score && String(Number(score))]),
  )
}

/**
 * No strokes give '', the same as a field that is empty.
 */
function count(strokes: number): string {
  return strokes === 0 ? '' : String(strokes)
}
