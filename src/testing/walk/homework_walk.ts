/*
 * Plays a teacher who marks a short homework: it opens the real page state on a school of its own
 * and offers what can be done there as steps. The getters shown and stored describe the same
 * answers from two sides, the page and the school's records, under the same ids and field names,
 * so that they can be compared. The steps are worked out afresh at each reading, from the page,
 * the open question and the sheet. One AbortController spans each stay on the screen; once it is
 * aborted, entering again is the only step, and that makes a new page.
 */
import { setMaxListeners } from 'node:events'
import type { Homework } from '../../../sandbox/homework/homework'
import type { HomeworkModule } from '../../../sandbox/homework/homework_module'
import type { WrittenAnswer } from '../../../sandbox/homework/written_answer'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import { HomeworkMarkingPageState } from '../../modules/homeworkMarking/flow/homework_marking_page_state'
import type { HomeworkMarkingMode } from '../../modules/homeworkMarking/models/homework_marking_mode'
import {
  type HomeworkMarkingSetting,
  withStep,
} from '../../modules/homeworkMarking/settings/homework_marking_setting'
import { columnSteps, dialogSteps, keySteps } from './control_steps'
import type { WalkScreen, WalkStep } from './walk'
import { addShortHomework, homeworkPeople } from './walk_homework'
import { questionUp, type WalkAnswers, type WalkFields } from './walk_judge'
import { WalkSchool } from './walk_school'

type Page = HomeworkMarkingPageState

const origin = 'https://school.test'

/** The screen on which a homework is marked, in one of its four modes. */
export class HomeworkWalk implements WalkScreen {
  readonly school: WalkSchool
  readonly way = ''
  private readonly mode: HomeworkMarkingMode
  private readonly homework: Homework
  private readonly module: HomeworkModule
  /**
   * Set by enter(), which open() calls before anybody gets the walk. The constructor is private,
   * so no walk goes out without a page.
   */
  private page!: Page
  private life = new AbortController()
  /** What the sheet 设置 holds, while it is open. */
  private sheet: HomeworkMarkingSetting | undefined = undefined
  /** No stroke begins as high as another. */
  private strokes = 0

  private constructor(school: WalkSchool, mode: HomeworkMarkingMode) {
    this.school = school
    this.mode = mode
    const { homework, module } = addShortHomework(school.state, mode)
    this.homework = homework
    this.module = module
  }

  /**
   * The order matters: the constructor puts the homework into the school, enter() opens the page
   * on it, and the walk is handed out only after the school has settled.
   */
  static async open(mode: HomeworkMarkingMode): Promise<HomeworkWalk> {
    const school = await WalkSchool.open(homeworkPeople.teacher)
    const walk = new HomeworkWalk(school, mode)
    walk.enter()
    await school.settle()
    return walk
  }

  /**
   * Starts a new stay with a fresh life, page and no sheet. The homework and the school stay as
   * they are, so what was saved before is met again.
   */
  private enter(): void {
    const life = new AbortController()
    // or Node takes a busy screen for a leak
    setMaxListeners(0, life.signal)
    // A list as of now: work handed in or sent back later does not change it until the screen is
    // entered again.
    const students = this.module.works
      .filter(({ isHandedIn }) => isHandedIn)
      .map(({ student, state, total }) => ({
        stuId: student.id,
        stuName: student.name,
        marked: state === 'marked',
        stuScore: total,
      }))
    // Has to be in place before the page opens, since isClosed reads it and would otherwise still
    // tell of the stay before.
    this.life = life
    this.sheet = undefined
    this.page = new HomeworkMarkingPageState(
      {
        homework_id: String(this.homework.id),
        marking_mode: this.mode,
        stu_list: this.mode === 'byPerson' ? students : [],
      },
      { close: () => life.abort() },
    )
    this.page.open(life.signal)
  }

  close(): void {
    this.life.abort()
    for (const layer of zvNavigator.live) layer.close()
  }

  // What can be seen

  get isClosed(): boolean {
    // Also true when the page closes itself, because its close callback aborts the same life.
    return this.life.signal.aborted
  }

  /**
   * Holds one answer at most, and none until its images are in sight. The strokes are left out,
   * not given as '', while the board is still loading, so that a missing value is not taken for an
   * empty board.
   */
  get shown(): WalkAnswers {
    const { missions, boardController: board, view } = this.page
    const { answer } = missions
    if (this.isClosed || view !== 'answers' || !answer || !board.imagesInSight) return new Map()
    const id = String(answer.record.id)
    const heights = board.traceHistory.map(({ points }) => points[0]?.y)
    const strokes = board.loadState === 'ready' ? { strokes: inkOf(heights) } : {}
    return new Map([[id, { 1: answer.score, ...picturesOf(id, answer.imageUrls), ...strokes }]])
  }

  get stored(): WalkAnswers {
    return new Map(this.module.answers.map((answer) => [String(answer.id), this.fieldsOf(answer)]))
  }

  /**
   * The same fields as in shown, read from the school. Without a file of strokes the empty list of
   * histories stands in, and strokes becomes ''. A stored point is an array, so its height is at
   * index 1, where the board has y.
   */
  private fieldsOf(answer: WrittenAnswer): WalkFields {
    const { books, storage } = this.school.state
    const file = storage.at(books.strokes(origin, answer))?.bytes.toString()
    const { histories } = JSON.parse(file ?? '{"histories":[]}') as {
      histories: { points: number[][] }[]
    }
    return {
      1: String(answer.shownScore ?? ''),
      ...picturesOf(String(answer.id), books.addresses(origin, answer)),
      strokes: inkOf(histories.map(({ points }) => points[0]?.[1])),
    }
  }

  startOf(): WalkFields {
    return {}
  }

  // What can be done

  get steps(): readonly WalkStep[] {
    // What lies on top hides what is below: a closed screen offers only entering, then a question
    // takes precedence over the sheet, and the sheet over the page.
    const { page, sheet } = this
    if (this.isClosed) return [{ name: '进入', act: () => this.enter() }]
    if (questionUp() !== undefined) return dialogSteps()
    if (sheet) return this.settingSteps(sheet)
    const steps: (WalkStep | false | undefined)[] = [
      { name: '返回', weight: 0.7, act: () => page.leaveScreen() },
      { name: '重新加载', weight: 0.5, restarts: true, act: () => this.reload() },
      ...this.othersSteps(),
      ...(page.isReady ? this.answerSteps() : this.coverSteps()),
      ...(page.missions.activity.status === 'none' ? this.moveSteps() : []),
    ]
    return steps.flatMap((step) => step || [])
  }

  /**
   * The old life must end before the new one begins; the other way round, close() would abort the
   * stay that has just started.
   */
  private reload(): void {
    this.close()
    this.enter()
  }

  /** Only what is handed out can be marked by somebody else. */
  private othersSteps(): (WalkStep | undefined)[] {
    const { school, module, page } = this
    const colleague = school.state.account(homeworkPeople.colleague)
    const open = module.answers.find(({ marking }) => !marking)
    const up = page.questions.getCurrentStu()?.stuId
    const done = module.works.find(({ isHandedIn }) => isHandedIn)
    // The student who is up is passed over, so nobody hands in again under the teacher's hands.
    // With nobody up, up is undefined and excludes no one.
    const due = module.works.find(({ isHandedIn, student }) => !isHandedIn && student.id !== up)
    return [
      open && page.missions.isHandedOut
        ? play('同事批改', () => open.markAsDeserved(colleague, Date.now()))
        : undefined,
      done && play('重开', () => done.sendBack()),
      due && play('重交', () => due.handIn(Date.now(), module.plan.questions)),
    ]
  }

  /** Where no answer is on the screen. */
  private coverSteps(): (WalkStep | false)[] {
    const { page } = this
    const { moves, loading, view, ui } = page
    if (page.missions.activity.status !== 'none') return []
    const { showModifyMarked, showAssist } = ui.assistViewModel
    const isDone = view === 'assist'
    return [
      view === 'failed' && { name: '重试', act: () => page.retry() },
      isDone && showModifyMarked && this.leave('修改已阅得分', () => moves.selectMission(0)),
      isDone && showAssist && this.leave('继续协助批阅', () => loading.assistAction()),
    ]
  }

  private leave(name: string, step: Parameters<Page['leave']>[0], weight = 1): WalkStep {
    return { name, weight, act: () => this.page.leave(step) }
  }

  private answerSteps(): (WalkStep | false)[] {
    const { page } = this
    const { gate, scoring, missions, questions } = page
    // Without an answer the score is ''. Without a full score the keypad is left out, and its
    // submit key comes only once there is a score.
    const { score = '', fullScore } = missions.answer ?? {}
    const submit = () => page.gate.tapSubmit(() => void page.run(() => 'submitWanted'))
    return [
      ...columnSteps({
        notify: scoring.columns,
        gate,
        // Only the score is handed on here; the second argument, whether the whole answer is right
        // or wrong, is dropped.
        callBack: (given) => void page.run(() => scoring.columnsCallBack(given)),
      }),
      ...(fullScore === undefined
        ? []
        : keySteps({
            notify: scoring.keypad,
            gate,
            submitKey: 'submit',
            canSubmit: score !== '',
            savedScore: score,
            callBack: (typed, key) => void page.run(() => scoring.keypadCallBack(typed, key)),
          })),
      ...this.boardSteps(),
      page.canSubmit && { name: '提交', submits: true, weight: 5, act: submit },
      { name: '重批', weight: 0.5, act: () => page.run(() => page.markAnew()) },
      { name: '设置', weight: 1.5, act: () => (this.sheet = questions.getCurrentSetting()) },
    ]
  }

  private boardSteps(): (WalkStep | false)[] {
    const { boardController: board, board: turning, gate, missions } = this.page
    const tool = (name: string, weight: number, act: () => void): WalkStep => ({
      name,
      weight,
      gives: true,
      // The gate is asked when the step is taken, not when it is listed, and a refused touch does
      // nothing.
      act: () => gate.takesTouch() && act(),
    })
    const isWrong = missions.answer?.record.exceptionMessage === 'UPLOAD_ERROR'
    const [fields] = this.shown.values()
    // Swapping is offered only while the answer shows pictures of its own. Once the addresses name
    // another answer, the field pictures holds that id and the step is gone.
    return [
      tool('画一笔', 0.5, () => this.draw()),
      board.traceHistory.length > 0 && tool('撤销', 0.5, () => board.withdrawLastTrace()),
      tool('旋转', 0.3, () => turning.rotateSelectedPics([0], true)),
      isWrong && fields?.['pictures'] === '' && tool('置换图片', 1, () => void this.swapPictures()),
    ]
  }

  private draw(): void {
    const [image] = this.page.boardController.images
    // The first stroke starts at height 1, the next at 2 and so on, so inkOf tells which strokes
    // are there and not just how many. The number is never set back, not even by a reload.
    const y = ++this.strokes
    image?.penDown({ x: 10, y })
    image?.penMove({ x: 90, y: y + 50 })
    if (image) this.page.boardController.endTrace(image)
  }

  /** Those of the student's first answer take the place of the wrong ones. */
  private async swapPictures(): Promise<void> {
    // The answer is taken before the wait, so the pictures go to the one for which they were
    // asked. With no answer, or nothing loaded, all stays as it is.
    const { missions, loading, board } = this.page
    const { answer } = missions
    const [first] = (answer && (await loading.loadAnswersOf(answer.record))) ?? []
    if (!answer || !first) return
    answer.replacePictures(first.stuAnswerImgUrls, first.id)
    board.updateWhiteBoardData()
  }

  private moveSteps(): (WalkStep | false)[] {
    const { page, mode } = this
    const { moves, missions, questions, view, canPassOver } = page
    const { list } = missions
    const at = list.currentMissionIndex
    const hasArrows = view === 'answers' || view === 'failed'
    const sections = questions.sectionsWith(missions.stuQuestionInfos)
    const others = sections
      .flatMap((section) => section.questions)
      .filter(({ totalSeq }) => totalSeq !== questions.currentQuestionSeq)
    return [
      hasArrows && at > 0 && this.leave('上一份', () => moves.selectMission(at - 1), 1.5),
      hasArrows && canPassOver && this.leave('下一份', () => moves.nextMission()),
      mode !== 'exception' &&
        list.canContinueMarking &&
        this.leave('继续批改', () => moves.continueMarking()),
      ...others.map(({ totalSeq, name }) =>
        this.leave(`选题 ${name}`, () => moves.selectQuestion(totalSeq), 0.2),
      ),
      ...(mode === 'exception' ? [] : this.recordSteps()),
    ]
  }

  private recordSteps(): WalkStep[] {
    const { page } = this
    const { missions, questions, ui } = page
    if (!ui.showNavControllerBtn) return []
    // Only the position in the list counts, and chooseRecord gets it; by person the rows are
    // students, otherwise missions.
    const rows = questions.isByPerson ? questions.stuList : missions.list.missionList
    return rows.map((_, at) => ({
      name: `记录 ${at + 1}`,
      weight: 0.3,
      act: () => page.chooseRecord(at),
    }))
  }

  /** Every choice that the sheet offers now. */
  private settingSteps(sheet: HomeworkMarkingSetting): WalkStep[] {
    const { answer, list } = this.page.missions
    // A choice puts a changed copy in place of the sheet. The steps listed before still hold the
    // old one, so they must be read again for the next choice to build on this one and for 确定 to
    // pass on both.
    const choose = (values: Partial<HomeworkMarkingSetting>) => () => {
      this.sheet = { ...sheet, ...values }
    }
    const confirm = () => {
      // Confirming closes the sheet first and then gives the page the setting; 关闭设置 drops the
      // choices instead.
      this.sheet = undefined
      void this.page.run(() => this.page.changeCurrentSetting(sheet))
    }
    const hasPoints = answer?.fullScore !== undefined
    const choices: [isOffered: boolean, name: string, act: () => void][] = [
      [!list.current?.hasMarked, '自动提交', choose({ autoSubmit: !sheet.autoSubmit })],
      [hasPoints, '步长0.5', choose(withStep(sheet, 0.5))],
      [hasPoints, '步长2', choose(withStep(sheet, 2))],
      [hasPoints, '常用分值', choose({ pointsStr: '2,4' })],
      [true, '图片横向', choose({ picDirection: 'horizontal' })],
      [true, '竖屏', choose({ appealDirection: 'vertical' })],
    ]
    return [
      ...choices.flatMap(([isOffered, name, act]) => (isOffered ? [{ name, act }] : [])),
      { name: '确定', weight: 6, act: confirm },
      { name: '关闭设置', weight: 0.5, act: () => (this.sheet = undefined) },
    ]
  }

  // The ordinary road

  /** Full marks for all that waits in the question, by student in all of them, and 提交. */
  get plainStep(): WalkStep | undefined {
    // Undefined means that the work is done or the screen is closed. The order of the names
    // decides, not that of the steps: with both 继续批改 and 全对 on offer, 继续批改 is taken. If a question
    // or sheet has none of the names, its first step serves.
    const { page, steps } = this
    if (this.isClosed || !this.hasOpenWork()) return undefined
    const find = (...names: string[]) =>
      names.flatMap((name) => steps.find((one) => one.name === name) ?? [])[0]
    if (questionUp() !== undefined || this.sheet)
      return find('提交', '继续', '留在本题', '继续批改', '清空', '确定') ?? steps[0]
    if (page.view === 'failed') return find('重试')
    return page.canSubmit ? find('提交') : find('继续批改', '全对', '继续协助批阅')
  }

  /**
   * Asks the school, not the page, so a score that is given but not yet saved still counts as
   * open. In the mode 'exception' only answers with a problem count.
   */
  private hasOpenWork(): boolean {
    const { currentQuestionSeq, isByPerson } = this.page.questions
    return this.module.answers.some(({ marking, question, problem }) => {
      const isMeant = isByPerson || question.seq === currentQuestionSeq
      return !marking && isMeant && (this.mode !== 'exception' || problem !== undefined)
    })
  }
}

/** Others act now and then. */
function play(name: string, act: () => void): WalkStep {
  return { name, act, plays: true, weight: 0.15 }
}

/** How far the pictures are turned, and whose they are, if not the answer's own. */
function picturesOf(id: string, addresses: readonly string[]): WalkFields {
  // The turn in the file name and the one asked for in the address add up, within a full circle:
  // -90.jpg with rotate,90 gives 180, and -90.jpg with rotate,270 gives 0. A missing part counts
  // as 0.
  const turns = addresses.map((address) => {
    const [, stored = 0] = /-(\d+)\.jpg/.exec(address) ?? []
    const [, more = 0] = /rotate,(\d+)/.exec(address) ?? []
    return (Number(stored) + Number(more)) % 360
  })
  // The first address tells the owner: /12-3/1-90.jpg belongs to 12. For answer 12 pictures is '',
  // for answer 15 it is '12'. An address of another form, or none, counts as the answer's own.
  const [, of = id] = /\/(\d+)-\d+\/\d-\d+\.jpg/.exec(addresses[0] ?? '') ?? []
  // a borrowed one is stored as its owner has it by then
  if (of !== id) return { turned: '', pictures: of }
  // Pictures that all stand upright give '', but if one is turned all are listed, as in 0,90.
  return { turned: turns.some(Boolean) ? turns.join() : '', pictures: '' }
}

/**
 * Fractions are cut off so that small differences between board and file do not count: 3 and 4.6
 * give 3,4. A stroke without points counts as 0.
 */
function inkOf(heights: readonly (number | undefined)[]): string {
  return heights.map((height = 0) => Math.trunc(height)).join()
}
