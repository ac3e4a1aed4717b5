/*
 * Describes ways to mark homework at speed, as drivers for the storm runs. Each entry builds a
 * `Desk` for one homework and asks it for `columns` or `keypad`, which add their way of scoring
 * and handing in to the common part from `work`. The `setUp` passed along runs at the end of
 * entering and picks the question or student to begin with. `stored` reads the results back for
 * comparison.
 */
import { HomeworkScreen } from '../pages/homework_screen'
import type { Rig } from '../rig'
import { tapColumns, typeScores } from '../storm/hands'
import type { StoredAnswer } from '../storm/ledger'
import type { Storm, StormDriver } from '../storm/storm'
import { takeOffer } from '../storm/teacher'

export const storm: Storm = {
  'keypad by question': (rig) => {
    const desk = new Desk(rig, '周末巩固练习', 30)
    const [module] =
      rig.state.homework.all.find(({ name }) => name === '周末巩固练习')?.modules ?? []
    // Raises every question to 30 points, so that scores can have two digits. It changes the
    // sandbox's plan while the driver is built, before the app enters the homework, and must agree
    // with the 30 given to `Desk`.
    const questions = module?.plan.questions.map((one) => ({ ...one, fullScore: 30 }))
    if (module) Object.assign(module.plan, { questions })
    return desk.keypad(async () => {})
  },

  'columns by student': (rig) => {
    const desk = new Desk(rig, '周末巩固练习', 4, '按人批改')
    return desk.columns(async () => {
      // Starts with a student whose total is still blank: the pattern needs the name to end right
      // after the colon. Waiting for the sheet to go keeps it from catching the first taps on the
      // columns.
      const { sheet } = desk.screen
      await rig.app.button('记录').click()
      await sheet
        .getByRole('button', { name: /得分：$/ })
        .first()
        .click()
      await sheet.waitFor({ state: 'hidden' })
    })
  },

  'columns by question, upright photos': (rig) =>
    new Desk(rig, '一次函数综合练习', 5).columns(async () => {}),

  'columns under a quota': (rig) => {
    const desk = new Desk(rig, '初二数学统一练习（四）', 8)
    // Moves to question 5 first, as `full` is 8 and holds only for questions worth at least that.
    return desk.columns(() => desk.screen.chooseQuestion('第5题'))
  },

  'columns by question, with troubles': (rig) => ({
    ...new Desk(rig, '周末巩固练习', 5).columns(async () => {}),
    troubles: { answerPath: 'marking/stu_question_info' },
  }),

  'columns under a quota, with troubles': (rig) => {
    const desk = new Desk(rig, '初二数学统一练习（四）', 8)
    return {
      ...desk.columns(() => desk.screen.chooseQuestion('第5题')),
      troubles: { hasColleagues: true },
    }
  },

  'keypad under a quota': (rig) => {
    const desk = new Desk(rig, '初二数学统一练习（四）', 8)
    return desk.keypad(() => desk.screen.chooseQuestion('第5题'))
  },
}

/** What all ways of marking a homework have in common. A complete score submits itself. */
class Desk {
  readonly screen: HomeworkScreen
  private readonly rig: Rig
  private readonly homework: string
  private readonly full: number
  private readonly way: '按人批改' | undefined

  /** `full`: no question that is marked is worth less. */
  constructor(rig: Rig, homework: string, full: number, way?: '按人批改') {
    this.rig = rig
    this.homework = homework
    this.full = full
    this.way = way
    this.screen = new HomeworkScreen(rig.app)
  }

  columns(setUp: () => Promise<void>): StormDriver {
    // The exact name keeps '1' from also matching '10'.
    const column = (name: string) => this.screen.columns.getByRole('button', { name, exact: true })
    return {
      ...this.work(setUp),
      score: (teacher) => tapColumns(teacher, column),
      handIn: (teacher) => teacher.handIn(this.rig.app.button('提交')),
    }
  }

  keypad(setUp: () => Promise<void>): StormDriver {
    const key = (name: string) => this.screen.keypad.getByRole('button', { name, exact: true })
    // Looks for the keypad only after `setUp`, so the check is about the question that will be
    // marked. A keypad already open is left alone.
    const showKeypad = async () => {
      await setUp()
      if (!(await this.screen.keypad.isVisible())) await this.rig.app.button('打分板').click()
    }
    return {
      ...this.work(showKeypad),
      score: (teacher) => typeScores(teacher, key),
      // The keypad has a submit key of its own, while the columns rely on the app's button.
      handIn: (teacher) => teacher.handIn(key('提交')),
    }
  }

  private work(setUp: () => Promise<void>): Omit<StormDriver, 'score' | 'handIn'> {
    const { app } = this.rig
    return {
      full: this.full,
      // a complete score does
      submitsItself: true,
      ink: { pen: app.button('画笔'), paper: this.screen.board },
      // The order matters: the tools exist only inside the homework, and `setUp` may need the
      // screen they are part of.
      enter: async () => {
        await this.screen.enterHomework(this.homework, this.way)
        if (await app.button('展开工具').isVisible()) await app.button('展开工具').click()
        await setUp()
      },
      // at the end of a question: helps colleagues, or else goes to the next one
      goOn: () =>
        takeOffer(
          app,
          ['继续', '继续协助批阅', '下一题'].map((name) => app.button(name)),
        ),
      stored: () => this.stored(),
    }
  }

  /**
   * Sorts by question, and within one question the students keep their order. A missing score
   * becomes undefined, while 0 stays a score, as `[0]`. An unmarked answer has no marker and does
   * not count as a colleague's. Only the first picture is kept, or '' if there is none.
   */
  private async stored(): Promise<StoredAnswer[]> {
    const { students } = await this.rig.school.storedHomework(this.homework)
    return students
      .flatMap(({ answers }) => answers)
      .toSorted((one, other) => one.seq - other.seq)
      .map(
        ({ id, pictures: [picture = ''], score, marker, markingDataUrl: strokeFile, saves }) => ({
          id,
          picture,
          scores: score === null ? undefined : [score],
          isOthers: marker !== null && marker !== 'teacher',
          strokeFile,
          saves,
        }),
      )
  }
}
