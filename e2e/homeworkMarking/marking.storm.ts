import { HomeworkScreen } from '../pages/homework_screen'
import type { Rig } from '../rig'
import type { StoredResult } from '../storm/ledger'
import type { Storm, StormDriver } from '../storm/storm'
import { takeOffer, type Teacher } from '../storm/teacher'

/** No question of these homeworks is worth less. */
const full = 4

export const storm: Storm = {
  'keypad by question': (rig) => {
    const desk = new Desk(rig, '周末巩固练习')
    const key = (name: string) => desk.screen.keypad.getByRole('button', { name, exact: true })
    return {
      ...desk.work(() => rig.app.button('打分板').click()),
      handIn: async (teacher) => {
        await desk.goOn()
        const score = teacher.judge(full)
        // a score that could not be saved still stands there
        if (await desk.screen.keypad.getByLabel('得分').textContent())
          await teacher.handIn(key('提交'))
        else await teacher.handIn(key(String(score)), { gives: score })
      },
    }
  },

  'columns by student': (rig) => {
    const desk = new Desk(rig, '周末巩固练习', '按人批改')
    return desk.work(async () => {
      const { sheet } = desk.screen
      await rig.app.button('记录').click()
      await sheet
        .getByRole('button', { name: /得分：$/ })
        .first()
        .click()
      await sheet.waitFor({ state: 'hidden' })
    })
  },

  'columns under a quota': (rig) => {
    const desk = new Desk(rig, '初二数学统一练习（四）')
    return desk.work(() => desk.screen.chooseQuestion('第5题'))
  },
}

/** What all ways of marking a homework have in common. A complete score submits itself. */
class Desk {
  readonly screen: HomeworkScreen
  private readonly rig: Rig
  private readonly homework: string
  private readonly way: '按人批改' | undefined

  constructor(rig: Rig, homework: string, way?: '按人批改') {
    this.rig = rig
    this.homework = homework
    this.way = way
    this.screen = new HomeworkScreen(rig.app)
  }

  work(setUp: () => Promise<void>): StormDriver {
    const { app } = this.rig
    return {
      enter: async () => {
        await this.screen.enterHomework(this.homework, this.way)
        await app.button('展开工具').click()
        await setUp()
      },
      score: async (teacher) => {
        await this.goOn()
        await teacher.scribble(app.button('画笔'), this.screen.board)
      },
      handIn: (teacher) => this.tapColumn(teacher),
      stored: () => this.stored(),
    }
  }

  /** At the end of a question: helps colleagues, or else goes to the next one. */
  goOn(): Promise<void> {
    return takeOffer(this.rig.app, ['继续', '继续协助批阅', '下一题'])
  }

  private async tapColumn(teacher: Teacher): Promise<void> {
    await this.goOn()
    const score = teacher.judge(full)
    const column = this.screen.columns.getByRole('button', { name: String(score), exact: true })
    await teacher.handIn(column, { gives: score })
  }

  private async stored(): Promise<StoredResult[]> {
    const { students } = await this.rig.school.storedHomework(this.homework)
    return students
      .flatMap(({ answers }) => answers)
      .flatMap(({ pictures: [picture = ''], score, markingDataUrl: strokeFile, saves }) =>
        score === null ? [] : [{ picture, score, strokeFile, saves }],
      )
  }
}
