/*
 * Walks a test through the marking of classwork by driving the page states without their views.
 * `open` prepares the school and the browser's globals and starts the overview, whose jump to the
 * marking page is caught and answered by `enter`. `steps` then lists what can be done at this
 * moment, depending on whether a dialog, the overview, the settings sheet or the page is in front.
 * `shown` and `stored` describe the screen and the school with the same field names, so that they
 * can be compared. Ink on answers without a result is followed separately in `drafts`.
 */
import { setMaxListeners } from 'node:events'
import { reaction } from 'mobx'
import { vi } from 'vitest'
import { AnswerPictures } from '../../../sandbox/classwork/answer_pictures'
import type { Classwork } from '../../../sandbox/classwork/classwork'
import type { ClassworkClass } from '../../../sandbox/classwork/classwork_class'
import type { HandIn, Mission } from '../../../sandbox/classwork/hand_in'
import { QorRouter } from '../../kit/navigation/qor_router'
import { zvNavigator } from '../../kit/navigation/zv_navigator'
import {
  ClassworkInkDocument,
  strokeKey,
} from '../../modules/classworkMarking/ink/classwork_ink_document'
import type { ClassworkNoteBoardState } from '../../modules/classworkMarking/ink/classwork_note_board_state'
import { verdictsOf } from '../../modules/classworkMarking/marking/boxes/classwork_box_layout'
import { ClassworkMarkingPageState } from '../../modules/classworkMarking/marking/flow/classwork_marking_page_state'
import { verdicts } from '../../modules/classworkMarking/marking/flow/classwork_markings'
import type { ClassworkMarkingArguments } from '../../modules/classworkMarking/models/classwork_marking_arguments'
import type { ClassworkMarkingMode } from '../../modules/classworkMarking/models/classwork_marking_mode'
import { ClassworkMarkingOverviewPageState } from '../../modules/classworkMarking/overview/classwork_marking_overview_page_state'
import {
  type HomeworkMarkingSetting,
  withStep,
} from '../../modules/homeworkMarking/settings/homework_marking_setting'
import { QorStuNoteBoardState } from '../../noteboard/qor_stu_note_board_state'
import { TestPicture } from '../test_picture'
import { columnSteps, dialogSteps, keySteps } from './control_steps'
import type { WalkScreen, WalkStep } from './walk'
import { shortClasswork } from './walk_classwork'
import { questionUp, type WalkAnswers, type WalkFields } from './walk_judge'
import { WalkSchool } from './walk_school'

/**
 * It is called without its class, so it must not depend on `this`.
 */
const { imageIdentity } = ClassworkInkDocument

/** The school's ink finds its place on it. */
class LargePicture extends TestPicture {
  /** The next one does not come. */
  static isAway = false
  /**
   * `draw` counts on pictures of 2000 by 2000 when it looks for their corners, so these numbers
   * must change together.
   */
  override naturalWidth = 2000
  override naturalHeight = 2000
  override set src(address: string) {
    // The event waits for a microtask, so listeners that are added right after `src` is set still
    // hear it.
    if (LargePicture.isAway) queueMicrotask(() => this.dispatchEvent(new Event('error')))
    else super.src = address
    // The next picture uses up the failure, whichever address it has, and the one after it loads
    // again.
    LargePicture.isAway = false
  }
}

/** A class's classwork, from the overview to the screen on which it is marked, by question or by student. */
export class ClassworkWalk implements WalkScreen {
  readonly school: WalkSchool
  readonly forgets = true
  readonly way = ''
  private readonly classwork: Classwork
  private readonly of: ClassworkClass
  private readonly mode: ClassworkMarkingMode
  /**
   * Plays the steps of others. What this account has marked is left out of `flaw`.
   */
  private readonly colleague
  /**
   * `start` makes a new one each time. Its end also ends the life of a marking page that was
   * entered from that overview.
   */
  private life = new AbortController()
  /**
   * Set by `start`, which `open` awaits before it hands out the walk.
   */
  private overview!: ClassworkMarkingOverviewPageState
  /**
   * Undefined while the overview is in front.
   */
  private page: ClassworkMarkingPageState | undefined = undefined
  /** What the sheet 设置 holds, while it is open. */
  private sheet: HomeworkMarkingSetting | undefined = undefined
  /** No stroke lies where another one does. */
  private strokes = 0
  /** The addresses of each mission's pictures. */
  private readonly pictures = new Map<Mission, string[]>()
  /** What the school has of each mission, since it was marked last. */
  private readonly known = new Map<Mission, { since: unknown; fields: WalkFields }>()
  /** What the teacher has drawn on answers without a result: the device keeps it, whatever happens. */
  private readonly drafts = new Map<string, WalkFields>()
  /** A colleague has this work open, and nobody else can save it. */
  private colleagues: HandIn | undefined = undefined

  /**
   * A walk is usable after the asynchronous `start`, so it is made through `open`.
   */
  private constructor(school: WalkSchool, mode: ClassworkMarkingMode) {
    this.school = school
    this.mode = mode
    this.colleague = school.state.account('md_j02_math_1')
    const { classwork, of } = shortClasswork(school.state)
    this.classwork = classwork
    this.of = of
  }

  static async open(mode: ClassworkMarkingMode): Promise<ClassworkWalk> {
    const school = await WalkSchool.open('teacher')
    // The globals must be in place before `start` builds the page states.
    vi.stubGlobal('window', new EventTarget())
    vi.stubGlobal('document', new EventTarget())
    vi.stubGlobal('Image', LargePicture)
    // The flag is static and would carry over from an earlier walk.
    LargePicture.isAway = false
    const walk = new ClassworkWalk(school, mode)
    await walk.start()
    // This is not awaited: the jump it leads to answers when the marking page is left, which the
    // walk itself has to bring about. `settle` lets the page load.
    void walk.overview.start()
    await school.settle()
    return walk
  }

  /** As the app does: to the overview of the class. */
  private async start(): Promise<void> {
    const { classorg } = this.of
    const option = { classId: classorg.id, name: classorg.name, enabled: true }
    this.life = lifeOfScreen()
    this.overview = new ClassworkMarkingOverviewPageState({
      classworkId: this.classwork.plan.id,
      classworkName: '',
      classId: option.classId,
      className: option.name,
      classOptions: [option],
    })
    // The name of the page is ignored, so every jump through this method opens the marking page.
    const enter = (_: string, options?: { arguments: unknown }) =>
      this.enter(options?.arguments as ClassworkMarkingArguments)
    // or the spy keeps every former walk
    const jump = vi.spyOn(QorRouter, 'jumpToPageWithNavigator').mockReset()
    jump.mockImplementation(enter as never)
    this.overview.open(this.life.signal)
    this.overview.selectMode(this.mode)
    await this.school.settle()
  }

  /**
   * Answers as the navigation would: the promise resolves when the page closes itself, and tells
   * whether anything was submitted.
   */
  private enter(entry: ClassworkMarkingArguments): Promise<boolean> {
    const life = lifeOfScreen()
    const { signal } = life
    // The overview's end takes the page along, while leaving the page ends just its own life.
    this.life.signal.addEventListener('abort', () => life.abort())
    return new Promise((resolve) => {
      const page = new ClassworkMarkingPageState(entry, (submittedAny) => {
        life.abort()
        this.page = undefined
        resolve(submittedAny)
      })
      this.page = page
      page.open(signal)
      // Drawing is switched on at once, because the steps that draw don't choose a tool first.
      page.ink.boardController.startDrawing(true)
      // The board can be replaced while the page is open, and each new one has to be prepared.
      // `fireImmediately` also catches one that is there already, and the signal ends the reaction
      // with the page.
      reaction(
        () => page.ink.boardController.board,
        (board) => board && showBoard(board, signal),
        { signal, fireImmediately: true },
      )
    })
  }

  /**
   * `drafts`, `known` and the colleague's lock stay, so that `reload` goes on with the same work.
   */
  close(): void {
    this.life.abort()
    this.page = undefined
    this.sheet = undefined
    for (const layer of zvNavigator.live) layer.close()
  }

  // What can be seen

  get isClosed(): boolean {
    return this.page === undefined
  }

  /**
   * Scores and ink by mission, empty unless the page shows answers. The place of an item in the
   * list is also the place of its draft score.
   */
  get shown(): WalkAnswers {
    const { page } = this
    const answers = new Map<string, WalkFields>()
    if (!page || (page.body !== 'board' && page.body !== 'noImages')) return answers
    const ink = this.inkOnScreen()
    for (const [at, { question, itemIndex, answer }] of page.place.currentMarkingItems.entries()) {
      // Ids are compared as text. An item without an answer goes under 'undefined', where no
      // mission and so no ink is found.
      const id = String(answer?.missionId)
      const name = nameOf(question.totalSeq, itemIndex)
      const score = page.scoring.currentDraftScores[at] ?? ''
      // The first item of a mission brings its ink along, and the others add their score to it.
      // Question 3 with two items gives the fields '31' and '32'.
      answers.set(id, { ...(answers.get(id) ?? ink(id)), [name]: short(score) })
    }
    return answers
  }

  /**
   * The board is captured once, and the returned function picks out the strokes of one mission.
   * Without a board that can draw there are no ink fields at all, which differs from an empty
   * field: that one says a picture in sight has no stroke.
   */
  private inkOnScreen(): (missionId: string) => WalkFields {
    const board = this.page?.ink.boardController.board
    if (!board?.canDraw || !board.sheets) return () => ({})
    const ink = board.sheets.capture(board.noteBoard.getTracesData())
    return (missionId) => {
      const mission = this.missions.find(({ id }) => String(id) === missionId)
      return mission ? this.inkFields(mission, ink, ink.identities) : {}
    }
  }

  /** Where the strokes begin on each of a mission's pictures, as far as these are in sight. */
  private inkFields(
    mission: Mission,
    ink: ClassworkInkDocument | undefined,
    inSight = this.picturesOf(mission),
  ): WalkFields {
    // The number counts through all pictures of the mission, whether in sight or not. If just the
    // second is in sight, the result holds `ink2` alone, and its name doesn't shift.
    const fields = this.picturesOf(mission).flatMap((picture, at) => {
      if (!inSight.includes(picture)) return []
      const strokes = ink?.histories.filter(
        ({ imageIndex }) => ink.identities[Number(imageIndex)] === picture,
      )
      // Of each stroke's key the part before the first comma is kept, and these parts are joined
      // by commas. A picture without strokes, or a mission without ink, gives an empty text.
      return [[`ink${at + 1}`, strokes?.map((one) => strokeKey(one).split(',')[0]).join() ?? '']]
    })
    return Object.fromEntries(fields) as WalkFields
  }

  private picturesOf(mission: Mission): string[] {
    const known = this.pictures.get(mission)
    if (known) return known
    const urls = mission.answers.flatMap((answer) => this.answerPictures.ofItems(answer).flat())
    // Several answers can lie on one picture, which must count once, or the numbers of the ink
    // fields would shift.
    const pictures = [...new Set(urls.map(imageIdentity))]
    this.pictures.set(mission, pictures)
    return pictures
  }

  private get answerPictures(): AnswerPictures {
    return new AnswerPictures(this.school.state, 'https://school.test', this.classwork)
  }

  private get missions(): Mission[] {
    return this.of.missions
  }

  private get missionsInSight(): Mission[] {
    const ids = this.page?.place.missionIds.map(String) ?? []
    return this.missions.filter(({ id }) => ids.includes(String(id)))
  }

  get stored(): WalkAnswers {
    return new Map(
      this.missions.map((mission) => {
        // The result object of the first answer tells whether the mission was marked again. While
        // it is the same one, also while there is none, the earlier fields are reused and the ink
        // file is not read.
        const since = mission.answers[0]?.result
        const known = this.known.get(mission)
        const fields = known && known.since === since ? known.fields : this.fieldsOf(mission)
        this.known.set(mission, { since, fields })
        return [String(mission.id), fields]
      }),
    )
  }

  /**
   * Without a marker no ink file is looked up, and the ink fields are empty. Each item gets a
   * score field, empty where it has no result, so the names are the same before and after marking.
   */
  private fieldsOf(mission: Mission): WalkFields {
    const address = mission.marker ? this.answerPictures.ink(mission) : ''
    const file = address && this.school.state.storage.at(address)?.bytes.toString()
    const scores = mission.answers.flatMap(({ question, result }) =>
      question.fullScores.map((_, at) => [
        nameOf(question.seq, at),
        short(result?.itemScores[at] ?? ''),
      ]),
    )
    return {
      ...this.inkFields(mission, file ? ClassworkInkDocument.fromJson(file) : undefined),
      ...(Object.fromEntries(scores) as WalkFields),
    }
  }

  startOf(id: string): WalkFields {
    return this.drafts.get(id) ?? {}
  }

  /** All that was drawn goes out, also on pictures that are not in sight. */
  get flaw(): string | undefined {
    // This reads the school through `fieldsOf`, not from `known`, and compares the pictures that a
    // draft knows. It has to be asked after a submission and before `steps`, which deletes the
    // drafts of marked missions: without a draft there is nothing to compare.
    const isLost = this.missions.some((mission) => {
      const draft = Object.entries(this.drafts.get(String(mission.id)) ?? {})
      const isSaved = mission.marker && mission.marker !== this.colleague
      return isSaved && draft.some(([name, ink]) => this.fieldsOf(mission)[name] !== ink)
    })
    return isLost ? 'the school lacks a stroke' : undefined
  }

  // What can be done

  get steps(): readonly WalkStep[] {
    // Reading the steps changes the walk: once a mission has a marker, whoever set it, its draft
    // is dropped.
    for (const { id, marker } of this.missions) if (marker) this.drafts.delete(String(id))
    const dialog = dialogSteps()
    // A dialog covers the rest, so its own buttons are the sole choice. Those that lead away from
    // the answer are flagged with `givesUp`.
    if (dialog.length > 0) return dialog.map((step) => ({ ...step, givesUp: isAway(step) }))
    const { page, sheet } = this
    // The order matters: a sheet lies over the page, so its steps replace those of the page.
    if (!page) return this.overviewSteps()
    if (sheet) return this.settingSteps(page, sheet)
    return [
      { name: '返回', weight: 0.7, act: () => page.leave(() => 'leaveWanted') },
      // the ink on a marked answer would wait there too, but not in this model
      ...(page.place.isMarked && page.ink.hasNewInk
        ? []
        : [{ name: '重新打开', weight: 0.5, restarts: true, act: () => this.reload() }]),
      ...this.othersSteps(),
      ...this.moveSteps(page),
      ...(page.body === 'board' || page.body === 'noImages'
        ? this.answerSteps(page)
        : this.coverSteps(page)),
    ]
  }

  private async reload(): Promise<void> {
    // The old life must end first, because `start` puts a new one in its place and the former
    // could no longer be aborted.
    this.close()
    await this.start()
  }

  private overviewSteps(): WalkStep[] {
    const { overview } = this
    // After a failed load there is nothing to mark, so loading again is all that is offered.
    if (overview.load.status === 'failed') return [{ name: '刷新', act: () => overview.loadAnew() }]
    const questions = overview.overview?.questionSections.flatMap((one) => one.questions) ?? []
    const rows =
      this.mode === 'byQuestion'
        ? questions.map((question) => ({ name: question.name, start: { question } }))
        : overview.students.map((student) => ({ name: student.stuName, start: { student } }))
    // The general start and the rows lead to the same page. A row names its question or student,
    // depending on the mode.
    return [
      { name: '开始批改', weight: 3, act: () => overview.start() },
      // after a pull the colleagues' work counts too
      { name: '刷新后批改', act: () => overview.load.reload().then(() => overview.start()) },
      ...rows.map(({ name, start }) => ({
        name: `批改 ${name}`,
        weight: 0.5,
        act: () => overview.mark(start),
      })),
    ]
  }

  private othersSteps(): WalkStep[] {
    const { of, colleague, classwork } = this
    // two people's ink on one answer is not for this model
    const open = this.openGroups.find(
      (group) => !group.some(({ id }) => this.drafts.has(String(id))),
    )
    const photographed = of.handIns.find(({ way }) => way === 'PAD')
    const steps: (WalkStep | false | undefined)[] = [
      { name: '图片加载失败', act: () => (LargePicture.isAway = true) },
      {
        name: '同事打开学生',
        act: () => {
          // The work is remembered, so that `plainStep` can pass over it and `leaveStudent` can
          // unlock it.
          this.colleagues = of.handIns.at(-1)
          this.colleagues?.lockFor(colleague)
        },
      },
      { name: '同事离开学生', act: () => this.leaveStudent() },
      open && {
        name: '同事批改',
        act: () => {
          // The colleague marks the whole group at once, since its answers are marked together on
          // the screen too.
          for (const one of open) one.markAsDeserved(colleague)
        },
      },
      photographed && { name: '重交', act: () => handInAgain(classwork, of, photographed) },
    ]
    // Steps that are not possible now are false or undefined and fall away. The others are flagged
    // as played by somebody else and get the same small weight.
    return steps.flatMap((step) => (step ? { ...step, plays: true, weight: 0.15 } : []))
  }

  private leaveStudent(): void {
    this.colleagues?.unlock(this.colleague)
    this.colleagues = undefined
  }

  /** What of a student's work is marked together. The first questions share a picture. */
  private get openGroups(): Mission[][] {
    // Computed from the markers at each reading. Open missions in the sections A, A and B make two
    // groups, one of two missions and one of one. What is marked already belongs to none.
    return this.of.handIns.flatMap(({ missions }) => {
      const open = missions.filter(({ marker }) => !marker)
      const sections = new Set(open.map(sectionOf))
      return [...sections].map((section) => open.filter((one) => sectionOf(one) === section))
    })
  }

  /** Where no answer is on the screen. */
  private coverSteps(page: ClassworkMarkingPageState): WalkStep[] {
    // While the page shows neither answers nor a failure, nothing is offered here.
    if (page.body !== 'failed') return []
    const steps: (WalkStep | false)[] = [
      { name: '重新加载', act: () => page.leave(() => 'workChosen') },
      page.lockText !== undefined && { name: '返回列表', act: () => page.popPage() },
      page.canPassOver && { name: '下一学生', act: () => page.run(() => 'passWanted') },
    ]
    return steps.flatMap((step) => step || [])
  }

  private moveSteps(page: ClassworkMarkingPageState): WalkStep[] {
    const { place, moves, activity } = page
    // In any other status the page offers no moves, so none are listed.
    if (activity.status !== 'ready' && activity.status !== 'failed') return []
    // An arrow that can't move gives an empty list and so vanishes from the steps.
    const arrow = (name: string, delta: 1 | -1, weight: number): WalkStep[] =>
      moves.canMove(delta) ? [{ name, weight, act: () => page.leave(() => page.move(delta)) }] : []
    const questions = place.sections.flatMap((section) => section.questions)
    const record = async (index: number) => {
      // The record comes first, as for a teacher who picks a student from the list: a task is
      // chosen when its student stands in the loaded record, and otherwise the screen stays.
      const results = await page.loadRecord()
      if (results?.some(({ stuId }) => stuId === place.tasks[index]?.stuId)) page.chooseTask(index)
    }
    return [
      ...arrow('上一份', -1, 1.5),
      ...arrow('下一份', 1, 1),
      ...questions.map(({ name, totalSeq }) => ({
        name: `选题 ${name}`,
        weight: 0.15,
        stays: place.currentGroupTotalSeqs.includes(totalSeq),
        // A question of the group on the screen can be chosen too. `stays` tells that this leads
        // to no other answer.
        act: () => page.chooseQuestion(totalSeq),
      })),
      ...(place.byQuestion ? place.tasks : []).map(({ stuName }, index) => ({
        name: `记录 ${stuName}`,
        weight: 0.6,
        stays: index === place.taskIndex,
        act: () => record(index),
      })),
      { name: '原卷', weight: 0.2, act: () => look(() => page.previews.paper()) },
    ]
  }

  /**
   * What can be done to the answer in front: score it, draw on it, submit it or open the settings.
   * The buttons for a whole verdict appear when the current setting shows them.
   */
  private answerSteps(page: ClassworkMarkingPageState): WalkStep[] {
    const { submit, gate, local, scoring } = page
    const quick = (name: string, verdict: 'right' | 'wrong', isShown: boolean): WalkStep[] => {
      // The action is handed to the gate instead of being run here, so the walk takes the same way
      // as a finger on the button.
      const tap = () => void page.run(() => page.quickSubmit(verdict))
      return isShown ? [{ name, gives: true, act: () => gate.tap(tap, { act: 'whole' }) }] : []
    }
    const send = () => void page.run(() => 'submitWanted')
    const { columns, keypad, submitKey, scoreText: savedScore } = scoring
    // If the keypad's key is 'submit', it needs an answer that can be submitted. Any other key
    // needs just a saved score.
    const scores = [
      ...this.boxSteps(page),
      ...columnSteps({
        notify: columns,
        gate,
        callBack: (score, whole) => void page.run(() => scoring.columnsCallBack(score, whole)),
      }),
      ...keySteps({
        notify: keypad,
        gate,
        submitKey,
        canSubmit: submitKey === 'submit' ? submit.canSubmit : savedScore !== '',
        savedScore,
        callBack: (score, key) => void page.run(() => scoring.keypadCallBack(score, key)),
      }),
      ...quick('全对提交', 'right', local.setting.showAllCorrectButton),
      ...quick('全错提交', 'wrong', local.setting.showAllWrongButton),
    ]
    return [
      // with 自动提交 the last score submits all that is there
      ...scores.map((step) => ({ ...step, submits: true })),
      ...this.boardSteps(page),
      ...(submit.canSubmit
        ? [{ name: '提交', submits: true, weight: 5, act: () => gate.tapSubmit(send) }]
        : []),
      { name: '设置', act: () => (this.sheet = local.setting) },
    ]
  }

  private boxSteps({ place, gate, scoring }: ClassworkMarkingPageState): WalkStep[] {
    return place.currentMarkingItems.flatMap((item, index): WalkStep[] => {
      const box = `第${index + 1}框`
      const select = () => gate.choose(() => scoring.selectItem(index))
      // An item with a full score is merely selected by its box, and its points come from the
      // columns or the keypad. One without gets a step for each verdict, which scores it at once.
      if (item.fullScore !== undefined) return [{ name: box, weight: 0.6, act: select }]
      return verdictsOf(item).map((verdict) => {
        // The page is looked up when the action runs. If it has been left by then, nothing
        // happens.
        const give = () => void this.page?.run(() => scoring.setItemScore(index, verdicts[verdict]))
        const act = () => gate.tap(give, { act: 'whole' })
        return { name: `${box} ${verdict}`, gives: true, weight: 0.7, act }
      })
    })
  }

  private boardSteps(page: ClassworkMarkingPageState): WalkStep[] {
    const { board } = page.ink.boardController
    if (board?.status === 'failed')
      return [{ name: '重试图片', weight: 5, act: () => page.ink.boardController.retry() }]
    // Strokes need a board that can draw, and so does undoing them.
    if (!board?.canDraw) return []
    // the school has a result of which the screen knows nothing yet
    const isOld = !page.place.isMarked && this.missionsInSight.some(({ marker }) => marker)
    // The index starts at 0 and the name at 1: two pictures give 在图1画一笔 and 在图2画一笔. With an old
    // screen there are none.
    const pictures = Array.from({ length: isOld ? 0 : board.imageCount }, (_, at) => ({
      name: `在图${at + 1}画一笔`,
      gives: true,
      weight: 1.5,
      act: () => this.draw(board, at),
    }))
    const undo = () => {
      // While the gate takes no touch, the tool is not called, as a real tap would not reach it.
      // The drafts are read again either way.
      if (page.gate.takesTouch()) page.toolCallBack('eraser', false)
      this.keepDrafts()
    }
    // Both happen in one step, with no time for a reply between them.
    const drawAndUndo = () => {
      this.draw(board, 0)
      undo()
    }
    return [
      ...pictures,
      { name: '撤销', gives: true, weight: 0.5, act: undo },
      ...(isOld ? [] : [{ name: '画一笔又撤销', gives: true, act: drawAndUndo }]),
    ]
  }

  /**
   * Draws with a finger through the board's own input, so the stroke takes the usual way into the
   * ink.
   */
  private draw({ noteBoard }: ClassworkNoteBoardState, at: number): void {
    const hands = new QorStuNoteBoardState(noteBoard).zoomView
    const time = this.school.now
    // Each stroke begins three pixels further right, the first at x 13 and the second at 16. The
    // ink fields name strokes by the start of their key, so two in one place could not be told
    // apart.
    const place = ++this.strokes
    const { isHorizontal } = noteBoard.imagesLayout ?? {}
    // The second picture begins at (2000, 0) if they lie side by side, and otherwise, also without
    // a layout, at (0, 2000).
    const corner = isHorizontal ? { x: 2000 * at, y: 0 } : { x: 0, y: 2000 * at }
    // Fingers are given in the view, not on the picture. At a scale of 0.5 and an x of 20, the
    // point 2013 on the board lies at 2013 × 0.5 + 20 = 1026.5.
    const { scale, x, y } = noteBoard.transformationController.place
    // one beside or below the other
    const inView = (dx: number, dy: number) => ({
      x: (corner.x + dx) * scale + x,
      y: (corner.y + dy) * scale + y,
    })
    const from = inView(10 + 3 * place, 100)
    const to = inView(60 + 3 * place, 200)
    hands.down({ id: 1, kind: 'touch', point: from, size: 20, time })
    hands.move(1, [to], time + 200)
    hands.up(1, to, time + 400)
    // The ink is read after the finger is up, when the stroke is complete.
    this.keepDrafts()
  }

  private keepDrafts(): void {
    const ink = this.inkOnScreen()
    for (const { id, marker } of this.missionsInSight) {
      // Pictures in sight replace their earlier ink, and the others keep what was drawn on them
      // before. Without this merge, turning to another picture would lose strokes that `flaw` has
      // to look for.
      const draft = { ...this.drafts.get(String(id)), ...ink(String(id)) }
      if (!marker) this.drafts.set(String(id), draft)
    }
  }

  private settingSteps(page: ClassworkMarkingPageState, sheet: HomeworkMarkingSetting): WalkStep[] {
    const { place, scoring } = page
    // A choice makes a new sheet and leaves the page's setting alone until 确定. The next reading of
    // `steps` builds its choices on the new sheet, so several changes add up.
    const change = (values: Partial<HomeworkMarkingSetting>) => () => {
      this.sheet = { ...sheet, ...values }
    }
    const { showAllCorrectButton, showAllWrongButton, autoSubmit } = sheet
    const choices: [isOffered: boolean, name: string, act: () => void][] = [
      [scoring.supportsAutoSubmit, '自动提交', change({ autoSubmit: !autoSubmit })],
      [place.currentMarkingItem?.fullScore !== undefined, '步长0.5', change(withStep(sheet, 0.5))],
      [place.currentMarkingItem?.fullScore !== undefined, '常用2', change({ pointsStr: '2' })],
      [true, '图片横向', change({ picDirection: 'horizontal' })],
      [true, '图片竖向', change({ picDirection: 'vertical' })],
      [true, '竖屏', change({ appealDirection: 'vertical' })],
      [true, '全对按钮', change({ showAllCorrectButton: !showAllCorrectButton })],
      [true, '全错按钮', change({ showAllWrongButton: !showAllWrongButton })],
    ]
    // The sheet goes away first in both cases. Without an edited setting its changes are dropped,
    // and the page is not called.
    const close = (edited?: HomeworkMarkingSetting) => {
      this.sheet = undefined
      if (edited) void page.run(() => page.changeSetting(edited))
    }
    return [
      ...choices.flatMap(([isOffered, name, act]) => (isOffered ? [{ name, act }] : [])),
      { name: '确定', weight: 6, act: () => close(sheet) },
      { name: '关闭设置', weight: 0.5, act: () => close() },
    ]
  }

  // The ordinary road

  /** Full marks for all that waits, and 提交. To a question it says what lies at the right. */
  get plainStep(): WalkStep | undefined {
    // `steps` is read once here, because each reading builds the list anew and also tidies the
    // drafts.
    const { page, steps } = this
    if (!this.hasOpenWork()) return undefined
    // The order of the names decides, not that of the steps. A name must match exactly: '全对' does
    // not find the button '全对提交'.
    const find = (...names: string[]) =>
      names.flatMap((name) => steps.find((one) => one.name === name) ?? [])[0]
    // 刷新 exists after a failed load alone. Otherwise the overview is refreshed before marking
    // starts, so what colleagues have done is known.
    if (!page) return find('刷新', '刷新后批改') ?? steps.at(-1)
    // This student's work can't be saved now, so the road leads past it: nothing is submitted, and
    // the walk goes on to other work.
    if (page.place.student.stuId === this.colleagues?.student.id) {
      const past = this.mode === 'byStudent' ? '留在本题' : '下一份'
      return find('不提交', '下一学生', '确定', past, '返回') ?? steps.at(-1)
    }
    // This comes after the colleague's case, which needs a particular answer, and before the
    // page's steps, which a question covers.
    if (questionUp() !== undefined) return steps.at(-1)
    if (this.sheet) return find('确定')
    // What is complete is submitted before anything else is scored.
    if (page.submit.canSubmit) return find('提交')
    // From the nearest help to the farthest: get the picture, give full marks, pass on, and at
    // last leave the page.
    return find('重试图片', '全对', '下一学生', '重新加载', '下一份', '返回')
  }

  /** Whose answer to one of the blanks is missing is marked by student. */
  private hasOpenWork(): boolean {
    return this.missions.some(({ marker, handIn, answers }) => {
      // Locked work doesn't count as open, or the road would have no end while the colleague
      // stays.
      if (handIn === this.colleagues) return false
      // Questions numbered below 5 are treated as the blanks.
      const isBlank = answers.some(({ question }) => question.seq < 5)
      // By student, each mission without a marker is open. By question, one of the blanks is open
      // when `answerTo(2)` finds an answer in the same hand-in.
      return !marker && (this.mode === 'byStudent' || !isBlank || handIn.answerTo(2))
    })
  }
}

/**
 * Nothing ends this life along with the test, so `close` or the page has to abort it.
 */
function lifeOfScreen(): AbortController {
  const life = new AbortController()
  // or Node takes a busy screen for a leak
  setMaxListeners(0, life.signal)
  return life
}

/** As its view does. */
function showBoard(board: ClassworkNoteBoardState, signal: AbortSignal): void {
  const { noteBoard } = board
  // The board takes strokes from a finger, which is the kind of pointer that `draw` uses.
  noteBoard.set({ gesterType: 'touch', lineColor: 0xffcb1a1a, lineWidth: 2 })
  reaction(
    () => board.status === 'loaded' && board.sheets,
    (sheets) => {
      // Until the board is loaded and has sheets there is no size to set. The reaction fires again
      // when that changes.
      if (!sheets) return
      // A picture 2000 pixels high needs a scale of 0.35 to fit into 700, so the lower limit has
      // to lie below that.
      const limits = { minScale: 0.1, maxScale: 3, allowScaleBelowViewport: true, pixelRatio: 1 }
      noteBoard.setFrame({ board: sheets.size, view: { width: 1200, height: 700 }, ...limits })
      // Fitting comes after `setFrame`, which gives the board and the view their sizes.
      board.fit()
    },
    { signal, fireImmediately: true },
  )
}

/** To another answer, or out of the screen. */
function isAway({ name }: WalkStep): boolean {
  // The list holds the buttons that keep the teacher at this answer. A button that is not named
  // here counts as leaving.
  return !['提交', '留在本题', '继续批阅', '重试'].includes(name)
}

function sectionOf({ answers }: Mission) {
  // The first answer speaks for the whole mission, and a mission without answers has no section.
  return answers[0]?.question.section
}

/** Opens something that covers the screen, and closes it. */
async function look(open: () => Promise<void>): Promise<void> {
  // The layer has to be open before it can be closed, hence the wait.
  await open()
  for (const layer of zvNavigator.live) layer.close()
}

/** The old answers are gone. */
function handInAgain(classwork: Classwork, of: ClassworkClass, { student, way }: HandIn): void {
  // The old work is taken back before the same student hands in anew, in the same way as before
  // but with the present time.
  of.takeBack(student)
  classwork.handIn(of, { student, way, time: Date.now() })
}

/** "12": the second item of question 1. */
function nameOf(seq: number, item: number): string {
  // Items count from 0 in the code and from 1 in the name.
  return `${seq}${item + 1}`
}

/**
 * "3.0" and "3" both become "3", so that the screen and the school agree on equal scores. An empty
 * score stays empty, as `Number` would turn it into 0.
 */
function short(score: string): string {
  return score && String(Number(score))
}
