import { AnswerPictures } from '../../sandbox/classwork/answer_pictures'
import type { Classwork } from '../../sandbox/classwork/classwork'
import { Classworks } from '../../sandbox/classwork/classworks'
import { ClassworkMarkingScreen } from '../pages/classwork_marking_screen'
import type { Rig } from '../rig'
import { tapColumn, typeScore } from '../storm/hands'
import type { StoredAnswer } from '../storm/ledger'
import type { Storm, StormDriver } from '../storm/storm'
import { takeOffer, type Teacher } from '../storm/teacher'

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

  'keypad that submits': (rig) => {
    const desk = new Desk(rig, 50)
    const key = (name: string) => desk.screen.keypad.getByRole('button', { name, exact: true })
    const showKeypad = async () => {
      if (!(await desk.screen.keypad.isVisible())) await rig.app.button('打分板').click()
    }
    return {
      ...desk.work('1', async (isFirst) => {
        if (isFirst) await desk.screen.switchOn('自动提交')
        await showKeypad()
      }),
      score: async (teacher) => {
        await desk.goOn()
        // it goes away when the students who were passed over come again
        await showKeypad()
        await desk.scribble(teacher)
        await typeScore(teacher, key, desk.full)
      },
      handIn: (teacher) => teacher.handIn(key('提交')),
    }
  },

  'columns that submit': (rig) => columnsThatSubmit(rig),

  'columns with troubles': (rig) => ({
    ...columnsThatSubmit(rig),
    troubles: { hasColleagues: true, answerPath: 'stuQuestionInfoV2' },
  }),
}

function columnsThatSubmit(rig: Rig): StormDriver {
  const desk = new Desk(rig, least)
  return {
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
    const { plan } = workOf(rig)
    const [first, ...others] = plan.worksheet.questions
    const questions = first ? [{ ...first, fullScores: [full] }, ...others] : []
    Object.assign(plan, { worksheet: { ...plan.worksheet, questions } })
  }

  columns(question?: string): StormDriver {
    const column = (name: string) => this.screen.columns.getByRole('button', { name, exact: true })
    return {
      ...this.work(question),
      score: async (teacher) => {
        await this.scribble(teacher)
        await tapColumn(teacher, column, this.full)
      },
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
      enter: async (isFirst) => {
        await this.screen.openClass({ classwork, ...(question && { question }) })
        const shown = this.screen.board.and(app.screen.locator('[aria-busy=false]'))
        await shown.or(app.button('重新加载')).first().waitFor()
        if (await app.button('展开工具').isVisible()) await app.button('展开工具').click()
        await setUp(isFirst)
      },
      goOn: () => this.goOn(),
      drawDraft: async (teacher) => {
        if (!(await this.screen.sheet.isVisible()))
          await teacher.draw(app.button('画笔'), this.screen.board)
      },
      stored: async () => storedAnswers(this.rig),
    }
  }

  goOn(): Promise<void> {
    const { app } = this.rig
    // a picture that was gone without is still offered to be loaded again, under the same name
    const retry = app.screen.getByRole('dialog').getByRole('button', { name: '重试', exact: true })
    return takeOffer(app, [app.button('下一题'), app.button('下一学生'), retry])
  }

  scribble(teacher: Teacher): Promise<void> {
    return teacher.scribble(this.rig.app.button('画笔'), this.screen.board)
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
  return work.classes
    .flatMap(({ handIns }) => handIns.flatMap(({ answers }) => answers))
    .toSorted((one, other) => one.question.seq - other.question.seq)
    .map((answer) => {
      const { handIn, marker, markingDataUrl = '', saves } = answer.mission
      return {
        id: answer.id,
        picture: `${pictures.ofItems(answer)[0]?.[0]}?modifyTime=${handIn.modifyTime}`,
        score: answer.result && Number(answer.result.itemScores[0]),
        isOthers: marker !== undefined && marker.username !== 'teacher',
        strokeFile: markingDataUrl,
        saves,
      }
    })
}
