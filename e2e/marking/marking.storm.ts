/*
 * Drives an exam marking screen in the many ways a teacher can work it: keypad, score columns,
 * clicks on the answer, and batches of students. An entry of `storm` takes a rig and builds a
 * `Desk`, which first writes the item scores into the sandbox's exam and later opens the screen.
 * `Desk.work` supplies entering, handing in and reading back, `Desk.batch` wraps it for several
 * students, and the entry adds its own way of scoring. What was stored is read from the sandbox's
 * state and its recorded requests, not from the page.
 */
import type { Locator } from '@playwright/test'
import { answerRecord } from '../../sandbox/exams/answer_record'
import { kind, qorModel } from '../../src/json/qor_model'
import { phone, type Size, tablet } from '../browser'
import { MarkingScreen } from '../pages/marking_screen'
import type { Rig } from '../rig'
import { tapColumns, typeScores } from '../storm/hands'
import type { StoredAnswer } from '../storm/ledger'
import type { Storm, StormDriver } from '../storm/storm'
import type { Teacher } from '../storm/teacher'

const exam = '初二数学期中联考'
/** Its first question. */
const first = '9'
/** Of three students, the second is only half in sight. */
const lowScreen: Size = { width: 1280, height: 720 }

export const storm: Storm = {
  keypad: (rig) => {
    const desk = new Desk(rig)
    // The spread comes first, so the `handIn` below replaces the one from `work`: the keypad has a
    // 提交 button of its own.
    return {
      ...desk.work(() => desk.showKeypad()),
      score: (teacher) => typeScores(teacher, desk.key, desk.items),
      handIn: (teacher) => teacher.handIn(desk.key('提交')),
    }
  },

  'keypad that submits two digits': (rig) => keypadThatSubmits(new Desk(rig, 60)),

  'keypad that submits one digit': (rig) => keypadThatSubmits(new Desk(rig, 8)),

  'keypad for two items': (rig) => keypadThatSubmits(new Desk(rig, 8, 2)),

  'columns that submit': (rig) => columnsThatSubmit(new Desk(rig)),

  'columns for two items': (rig) => columnsThatSubmit(new Desk(rig, 5, 2)),

  'columns with troubles': (rig) => ({
    ...columnsThatSubmit(new Desk(rig)),
    troubles: { hasColleagues: true, answerPath: 'my_mission/stu_question_info' },
  }),

  'click scoring': (rig) => {
    const desk = new Desk(rig, 3)
    return {
      ...desk.work((isFirst) => isFirst && desk.screen.set('点击打分'), false),
      // The column button picks what the next tap on the answer gives. A box that already holds
      // more than 0 is first put to 全错: one showing 1 where 2 is deserved gets 全错, `+2`, then the
      // tap. A missing score becomes NaN, which is not above 0, and skips that step.
      score: async (teacher) => {
        const [box] = teacher.view.boxes
        if (Number(box?.score) > 0) await teacher.tap(desk.column('全错'))
        const score = teacher.deserved()
        await teacher.tap(desk.column(`+${score}`))
        await teacher.give([desk.screen.board], score)
      },
    }
  },

  'batch with a default score': (rig) => batchWithDefault(rig, tablet),
  'batch on a low screen, with a default score': (rig) => batchWithDefault(rig, lowScreen),
  'batch on an upright phone, with a default score': (rig) => batchWithDefault(rig, phone),

  'batch of eight, all right or all wrong': (rig) => {
    // With one point for full marks every whole-number score divides evenly, so `correctList`
    // needs just the two buttons beside an answer and no column.
    const desk = new Desk(rig, 1)
    return {
      ...desk.batch(tablet, () => desk.screen.set('8')),
      bringsNext: true,
      score: (teacher) => desk.correctList(teacher),
    }
  },

  'batch of lines written to their end': (rig) => {
    // Since '12' is not the first question, `enter` has to choose it, and `batch` leaves out the
    // 批量批阅 setting.
    const desk = new Desk(rig, 5, 1, '12')
    return {
      ...desk.batch(phone, () => desk.screen.set('全对')),
      score: (teacher) => desk.correctList(teacher),
    }
  },

  'batch that submits': (rig) => batchThatSubmits(rig, tablet),
  'batch on a low screen, which submits': (rig) => batchThatSubmits(rig, lowScreen),
  'batch on an upright phone, which submits': (rig) => batchThatSubmits(rig, phone),
}

function batchWithDefault(rig: Rig, size: Size): StormDriver {
  const desk = new Desk(rig)
  return {
    ...desk.batch(size, () => desk.screen.set('全对')),
    score: (teacher) => desk.correctList(teacher),
  }
}

function batchThatSubmits(rig: Rig, size: Size): StormDriver {
  const desk = new Desk(rig)
  return {
    ...desk.batch(size, () => desk.submitByItself()),
    submitsItself: true,
    // If some box holds a score already, the list is corrected student by student; if none does,
    // the columns are tapped.
    score: (teacher) =>
      teacher.view.boxes.some(({ score }) => score)
        ? desk.correctList(teacher)
        : tapColumns(teacher, desk.column),
  }
}

function columnsThatSubmit(desk: Desk): StormDriver {
  return {
    ...desk.work((isFirst) => isFirst && desk.submitByItself()),
    submitsItself: true,
    score: (teacher) => tapColumns(teacher, desk.column, desk.items),
  }
}

function keypadThatSubmits(desk: Desk): StormDriver {
  // The switch is set at the first entry alone, while the keypad is looked for at each one. The
  // settings come first, so that their sheet is confirmed before the keypad is needed.
  const setUp = async (isFirst: boolean) => {
    if (isFirst) await desk.submitByItself()
    await desk.showKeypad()
  }
  return {
    ...desk.work(setUp),
    submitsItself: true,
    score: (teacher) => typeScores(teacher, desk.key, desk.items),
    handIn: (teacher) => teacher.handIn(desk.key('提交')),
  }
}

/** What all ways of marking an exam have in common. */
class Desk {
  readonly screen: MarkingScreen
  readonly full: number
  /**
   * Finds an item's box by its index from 0; stays undefined for a question of one item.
   */
  readonly items: ((at: number) => Locator) | undefined
  private readonly rig: Rig
  private readonly question: string

  /** `full`: what each item of the question is worth. */
  constructor(rig: Rig, full = 5, items = 1, question = first) {
    this.rig = rig
    this.question = question
    this.full = full
    this.screen = new MarkingScreen(rig.app)
    if (items > 1)
      this.items = (at) => rig.app.screen.locator('.marking-group-item__select').nth(at)
    // Two items worth 8 give `[8, 8]`, so the whole question is then worth 16.
    const itemScores = Array.from({ length: items }, () => full)
    // The question is changed in place in the sandbox's state. This has to happen before `enter`
    // opens the exam, or the screen could load the old scores.
    const [asked] = groupOf(rig, question)?.questions ?? []
    if (asked) Object.assign(asked.onSheet, { itemScores })
  }

  /**
   * `setUp` may give `false`, which `await` lets pass; that allows callers to write `isFirst &&
   * …`. Without `hasInk` the driver gets no pen, as where a tap on the paper itself gives a score.
   */
  work(
    setUp: (isFirst: boolean) => Promise<void> | false,
    hasInk = true,
  ): Omit<StormDriver, 'score'> {
    const { app } = this.rig
    return {
      full: this.full,
      ...(hasInk && { ink: { pen: app.button('画笔'), paper: this.screen.board } }),
      enter: async (isFirst) => {
        await this.screen.enter('批阅', exam)
        if (this.question !== first) await this.screen.chooseQuestion(this.question)
        await setUp(isFirst)
        // Checked last and without waiting, since the tools may or may not be folded after the
        // set-up.
        if (await app.button('展开工具').isVisible()) await app.button('展开工具').click()
      },
      handIn: (teacher) => teacher.handIn(app.button('提交')),
      stored: () => storedAnswers(this.rig, this.question),
    }
  }

  /** Several students at once: on an upright phone five, who are all in sight. */
  batch(size: Size, setUp: () => Promise<void>): Omit<StormDriver, 'score'> {
    const { screen } = this
    const { page } = this.rig.app
    const setAll = async () => {
      // a fill-in question shows several students by itself
      const way = this.question === first ? ['批量批阅'] : []
      // Sizes are compared by identity, so pass the imported `phone` itself: a copy with the same
      // numbers would miss '5' and '竖屏'.
      await screen.set(...way, ...(size === phone ? ['5', '竖屏'] : []))
      await setUp()
    }
    const work = this.work((isFirst) => isFirst && setAll(), false)
    // The window gets its size before the exam opens, at later entries too, so the screen is laid
    // out for it from the start.
    const enter = async (isFirst: boolean) => {
      await page.setViewportSize(size)
      await work.enter(isFirst)
    }
    return { ...work, enter }
  }

  /**
   * An arrow function, as is `column`, because both are handed over bare to `typeScores` and
   * `tapColumns` and must keep their `this`.
   */
  readonly key = (name: string): Locator => buttonIn(this.screen.keypad, name)

  readonly column = (name: string): Locator => buttonIn(this.screen.columns, name)

  async showKeypad(): Promise<void> {
    if (!(await this.screen.keypad.isVisible())) await this.rig.app.button('打分板').click()
  }

  async submitByItself(): Promise<void> {
    await this.rig.app.button('设置').click()
    await this.screen.sheet.getByRole('switch', { name: '自动提交' }).check()
    await this.screen.confirmSettings()
  }

  /** Student by student, where a score is missing or wrong. */
  async correctList(teacher: Teacher): Promise<void> {
    const { app } = this.rig
    for (const [at, box] of teacher.view.boxes.entries()) {
      if (teacher.agreesWith(box)) continue
      const student = app.button(`学生${at + 1}`)
      const score = teacher.deserved(box)
      // beside each answer there is a button for full marks, and one for none
      const row = app.screen.locator('.marking-white-list-item').nth(at)
      const own = row.getByRole('button', { name: score ? '全对' : '全错', exact: true })
      // With 5 for full marks, 0 and 5 leave no remainder and take one tap beside the answer; 3
      // needs the student chosen first, then its column.
      const isWhole = score % this.full === 0
      // Scrolling is a help and no check: if it fails within a second, the taps below still go
      // ahead and report their own failure.
      await (isWhole ? own : student).scrollIntoViewIfNeeded({ timeout: 1000 }).catch(() => {})
      // what was scrolled into view just now takes nothing yet
      if (teacher.slips(0.5)) await app.page.waitForTimeout(500)
      if (isWhole) await teacher.give([own])
      else {
        await teacher.tap(student)
        await teacher.give([this.column(String(score))])
      }
    }
  }
}

/**
 * Exact, because a plain name also matches parts of longer ones: '1' would find '10' as well.
 */
function buttonIn(group: Locator, name: string): Locator {
  return group.getByRole('button', { name, exact: true })
}

const Save = qorModel({ markingInfos: kind.list(qorModel({ markingMissionDetailId: kind.id })) })
const Answer = qorModel({
  picture: kind.named('stuAnswerImgUrl', kind.text),
  strokeFile: kind.named('tchMarkingDataUrl', kind.text),
})

/**
 * A group is known by its first question alone, so a name from further down the group finds
 * nothing.
 */
function groupOf({ state }: Rig, question: string) {
  const { groups } = state.exams.titled(exam).plan
  return groups.find(({ questions }) => questions[0]?.onSheet.seqName === question)
}

/** All markers' answers to this question. */
async function storedAnswers(rig: Rig, question: string): Promise<StoredAnswer[]> {
  const { state, school, address } = rig
  const paper = state.exams.titled(exam)
  const view = { sheets: state.sheets, origin: address }
  // A refused request does not count as a save, and one request may carry the answers of several
  // students.
  const saved = (await school.requests('batch_save_marking_exception_info'))
    .filter(({ code }) => code === 'SUCCESS')
    .flatMap(({ params }) => Save(params).markingInfos)
  // A mission with a marker is kept whoever that is; one without is kept if it is assigned to
  // 'teacher'. Colleagues' unmarked missions thus drop out, while their marked ones stay and are
  // flagged by `isOthers`.
  return paper
    .missions('exam', { group: groupOf(rig, question) })
    .filter(({ assignee, marker }) => (marker ?? assignee)?.username === 'teacher' || marker)
    .flatMap(({ details }) => details)
    .map((detail) => ({
      id: detail.id,
      ...Answer(answerRecord(view, paper, detail, true)),
      scores: detail.marking?.itemScores.map(Number),
      isOthers: detail.mission.marker !== undefined && detail.mission.marker.username !== 'teacher',
      saves: saved.filter((one) => one.markingMissionDetailId === detail.id).length,
    }))
}
