/*
 * Tells the storm how to mark one classwork, in one way of working per entry. Each entry makes a
 * `Desk`, which first changes the worth of the first question in the sandbox and then supplies the
 * parts of a driver: how to enter, score, hand in, go on after an offer, and read what is stored.
 * The variants spread these parts and replace some, so in their object literals the later parts
 * win.
 */
import { AnswerPictures } from '../../sandbox/classwork/answer_pictures'
import type { Classwork } from '../../sandbox/classwork/classwork'
import { Classworks } from '../../sandbox/classwork/classworks'
import { ClassworkMarkingScreen } from '../pages/classwork_marking_screen'
import type { Rig } from '../rig'
import { tapColumns, typeScores } from '../storm/hands'
import type { StoredAnswer } from '../storm/ledger'
import type { Storm, StormDriver } from '../storm/storm'
import { takeOffer } from '../storm/teacher'

const classwork = '周末作业（第十六周）'
/** No question of it is worth less. */
const least = 5

export const storm: Storm = {
  'by question': (rig) => {
    const desk = new Desk(rig, least)
    return desk.columns('1')
  },

  'by student': (rig) => {
    const desk = new Desk(rig, least)
    return desk.columns()
  },

  'keypad that submits': (rig) => keypadThatSubmits(rig),

  'keypad with troubles': (rig) => ({
    ...keypadThatSubmits(rig),
    troubles: { hasColleagues: true },
  }),

  'columns that submit': (rig) => columnsThatSubmit(rig),

  'columns with troubles': (rig) => ({
    ...columnsThatSubmit(rig),
    troubles: { hasColleagues: true, answerPath: 'stuQuestionInfoV2' },
  }),
}

/**
 * Scores come from the keypad, which must be open before a key can be tapped. It is opened on
 * entering and checked again before each score.
 */
function keypadThatSubmits(rig: Rig): StormDriver {
  const desk = new Desk(rig, 50)
  const key = (name: string) => desk.screen.keypad.getByRole('button', { name, exact: true })
  const showKeypad = async () => {
    if (!(await desk.screen.keypad.isVisible())) await rig.app.button('打分板').click()
  }
  return {
    submitsItself: true,
    ...desk.work('1', async (isFirst) => {
      if (isFirst) await desk.screen.switchOn('自动提交')
      await showKeypad()
    }),
    score: async (teacher) => {
      // Offers are taken first, because a dialog that is still open would be in the way of the
      // keypad.
      await desk.goOn()
      // it goes away when the students who were passed over come again
      if (!(await desk.screen.keypad.isVisible())) await teacher.tap(rig.app.button('打分板'))
      await typeScores(teacher, key)
    },
    handIn: (teacher) => teacher.handIn(key('提交')),
  }
}

/**
 * `work` is spread after `columns`, so its `enter` with the switch for submitting replaces the
 * plain one, while `score` and `handIn` from `columns` remain.
 */
function columnsThatSubmit(rig: Rig): StormDriver {
  const desk = new Desk(rig, least)
  return {
    submitsItself: true,
    ...desk.columns('1'),
    ...desk.work('1', async (isFirst) => {
      if (isFirst) await desk.screen.switchOn('自动提交')
    }),
  }
}

class Desk {
  readonly screen: ClassworkMarkingScreen
  readonly full: number
  private readonly rig: Rig

  /** `full`: what the first question is worth. */
  constructor(rig: Rig, full: number) {
    this.rig = rig
    this.full = full
    this.screen = new ClassworkMarkingScreen(rig.app)
    // Changes the plan in the shared state of the sandbox, so a desk has to be made before the app
    // loads the classwork. The first question becomes a single item worth `full`; the others stay
    // as they are, and a plan without questions keeps none.
    const { plan } = workOf(rig)
    const [first, ...others] = plan.worksheet.questions
    const questions = first ? [{ ...first, fullScores: [full] }, ...others] : []
    Object.assign(plan, { worksheet: { ...plan.worksheet, questions } })
  }

  /**
   * Without a question the class is opened by student.
   */
  columns(question?: string): StormDriver {
    const column = (name: string) => this.screen.columns.getByRole('button', { name, exact: true })
    return {
      ...this.work(question),
      score: (teacher) => tapColumns(teacher, column),
      handIn: (teacher) => teacher.handIn(this.rig.app.button('提交')),
    }
  }

  work(
    question?: string,
    setUp = async (_isFirst: boolean) => {},
  ): Omit<StormDriver, 'score' | 'handIn'> {
    const { app } = this.rig
    return {
      full: this.full,
      ink: { pen: app.button('画笔'), paper: this.screen.board, isKept: true },
      enter: async (isFirst) => {
        // With no question the spread adds nothing, so the key is left out altogether.
        await this.screen.openClass({ classwork, ...(question && { question }) })
        const shown = this.screen.board.and(app.screen.locator('[aria-busy=false]'))
        // of the answer that comes first, the picture may be gone
        const offer = app.button('重新加载').or(app.button('加载失败，点击重试'))
        // Either a board that is no longer busy or an offer to load again will do. `first` is
        // needed because both can be there at once, and Playwright refuses to wait on two matches.
        await shown.or(offer).first().waitFor()
        if (await app.button('展开工具').isVisible()) await app.button('展开工具').click()
        await setUp(isFirst)
      },
      goOn: () => this.goOn(),
      stored: async () => storedAnswers(this.rig),
    }
  }

  goOn(): Promise<void> {
    // Limited to the dialog and matched exactly, so that no other button with 重试 in its name is
    // taken for the offer.
    const { app } = this.rig
    // a picture that was gone without is still offered to be loaded again, under the same name
    const retry = app.screen.getByRole('dialog').getByRole('button', { name: '重试', exact: true })
    return takeOffer(app, [app.button('下一题'), app.button('下一学生'), retry])
  }
}

function workOf({ state }: Rig): Classwork {
  const work = state.part(Classworks).all.find(({ plan }) => plan.name === classwork)
  if (!work) throw new Error(`No classwork is named ${classwork}`)
  return work
}

function storedAnswers(rig: Rig): StoredAnswer[] {
  const work = workOf(rig)
  const pictures = new AnswerPictures(rig.state, rig.address, work)
  // Answers of all classes go into one list, sorted by question. `toSorted` is stable, so answers
  // to the same question stay in the order of classes and hand-ins, and the stored lists are not
  // touched.
  return work.classes
    .flatMap(({ handIns }) => handIns.flatMap(({ answers }) => answers))
    .toSorted((one, other) => one.question.seq - other.question.seq)
    .map((answer) => {
      // Marker, ink and number of saves belong to the mission, so answers that share one report
      // the same values. Without a marker an answer counts as nobody else's. The time of the
      // hand-in is part of the picture's address, which therefore changes along with it.
      const { handIn, marker, markingDataUrl = '', saves } = answer.mission
      return {
        id: answer.id,
        picture: `${pictures.ofItems(answer)[0]?.[0]}?modifyTime=${handIn.modifyTime}`,
        scores: answer.result?.itemScores.map(Number),
        isOthers: marker !== undefined && marker.username !== 'teacher',
        strokeFile: markingDataUrl,
        saves,
      }
    })
}
