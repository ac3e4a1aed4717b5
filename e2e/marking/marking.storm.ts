import type { Locator } from '@playwright/test'
import { answerRecord } from '../../sandbox/exams/answer_record'
import { kind, qorModel } from '../../src/json/qor_model'
import { MarkingScreen } from '../pages/marking_screen'
import type { Rig } from '../rig'
import { tapColumn, tapList, typeScore } from '../storm/hands'
import type { StoredAnswer } from '../storm/ledger'
import type { Storm, StormDriver } from '../storm/storm'
import type { Teacher } from '../storm/teacher'

const exam = '初二数学期中联考'

export const storm: Storm = {
  keypad: (rig) => {
    const desk = new Desk(rig)
    const { key, full } = desk
    return {
      ...desk.work(() => desk.showKeypad()),
      score: async (teacher) => {
        await desk.scribble(teacher)
        if (teacher.view.scores[0]) await teacher.tap(key('清空'))
        const score = teacher.judge(full)
        const keys = teacher.chance.pick([String(score)], [String(score), '提交'])
        await teacher.give(keys.map(key), [[score]])
      },
      handIn: (teacher) => teacher.handIn(key('提交')),
    }
  },

  'keypad that submits two digits': (rig) => keypadThatSubmits(new Desk(rig, 60)),

  'keypad that submits one digit': (rig) => keypadThatSubmits(new Desk(rig, 8)),

  'columns that submit': (rig) => columnsThatSubmit(new Desk(rig)),

  'columns with troubles': (rig) => ({
    ...columnsThatSubmit(new Desk(rig)),
    troubles: { hasColleagues: true, answerPath: 'my_mission/stu_question_info' },
  }),

  'click scoring': (rig) => {
    const desk = new Desk(rig)
    return {
      ...desk.work((isFirst) => isFirst && desk.screen.set('点击打分')),
      full: 3,
      score: async (teacher) => {
        await desk.scribble(teacher)
        if (Number(teacher.view.scores[0]) > 0) await teacher.tap(desk.column('全错'))
        const score = teacher.judge(3)
        await teacher.tap(desk.column(`+${score}`))
        await teacher.give([desk.screen.board], [[score]])
      },
    }
  },

  'batch with a default score': (rig) => {
    const desk = new Desk(rig)
    return {
      ...desk.work((isFirst) => isFirst && desk.screen.set('批量批阅', '全对')),
      score: (teacher) => desk.correctList(teacher),
    }
  },

  'batch that submits': (rig) => {
    const desk = new Desk(rig)
    const setUp = async () => {
      await desk.screen.set('批量批阅')
      await desk.submitByItself()
    }
    return {
      ...desk.work((isFirst) => isFirst && setUp()),
      score: (teacher) =>
        teacher.view.scores.some(Boolean)
          ? desk.correctList(teacher)
          : tapList(teacher, desk.column, desk.full),
    }
  },
}

function columnsThatSubmit(desk: Desk): StormDriver {
  return {
    ...desk.work((isFirst) => isFirst && desk.submitByItself()),
    score: async (teacher) => {
      await desk.scribble(teacher)
      await tapColumn(teacher, desk.column, desk.full)
    },
  }
}

function keypadThatSubmits(desk: Desk): StormDriver {
  const setUp = async (isFirst: boolean) => {
    if (isFirst) await desk.submitByItself()
    await desk.showKeypad()
  }
  return {
    ...desk.work(setUp),
    score: async (teacher) => {
      await desk.scribble(teacher)
      await typeScore(teacher, desk.key, desk.full)
    },
    handIn: (teacher) => teacher.handIn(desk.key('提交')),
  }
}

/** What all ways of marking an exam have in common. */
class Desk {
  readonly screen: MarkingScreen
  readonly full: number
  private readonly rig: Rig

  /** `full`: what the paper's first question is worth. */
  constructor(rig: Rig, full = 5) {
    this.rig = rig
    this.full = full
    this.screen = new MarkingScreen(rig.app)
    const [question] = rig.state.exams.titled(exam).plan.groups[0]?.questions ?? []
    if (question) Object.assign(question.onSheet, { itemScores: [full] })
  }

  work(
    setUp: (isFirst: boolean) => Promise<void> | false,
  ): Pick<StormDriver, 'full' | 'enter' | 'handIn' | 'stored'> {
    const { app } = this.rig
    return {
      full: this.full,
      enter: async (isFirst) => {
        await this.screen.enter('批阅', exam)
        await setUp(isFirst)
        if (await app.button('展开工具').isVisible()) await app.button('展开工具').click()
      },
      handIn: (teacher) => teacher.handIn(app.button('提交')),
      stored: () => storedAnswers(this.rig),
    }
  }

  readonly key = (name: string): Locator => buttonIn(this.screen.keypad, name)

  readonly column = (name: string): Locator => buttonIn(this.screen.columns, name)

  scribble(teacher: Teacher): Promise<void> {
    return teacher.scribble(this.rig.app.button('画笔'), this.screen.board)
  }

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
    for (const [at, picture] of teacher.pictures.entries()) {
      if (teacher.agreesAt(at, this.full)) continue
      const score = teacher.judge(this.full, picture)
      const student = this.rig.app.button(`学生${at + 1}`)
      await student.scrollIntoViewIfNeeded({ timeout: 1000 }).catch(() => {})
      await teacher.tap(student)
      const meant = teacher.pictures.map((_, place) => (place === at ? [score] : []))
      await teacher.give([this.column(String(score))], meant)
    }
  }
}

function buttonIn(group: Locator, name: string): Locator {
  return group.getByRole('button', { name, exact: true })
}

const Save = qorModel({ markingInfos: kind.list(qorModel({ markingMissionDetailId: kind.id })) })
const Answer = qorModel({
  picture: kind.named('stuAnswerImgUrl', kind.text),
  score: kind.named('stuScore', kind.optional(kind.lenient.real)),
  strokeFile: kind.named('tchMarkingDataUrl', kind.text),
})

/** All markers' answers to the first question. */
async function storedAnswers({ state, school, address }: Rig): Promise<StoredAnswer[]> {
  const paper = state.exams.titled(exam)
  const view = { sheets: state.sheets, origin: address }
  const saved = (await school.requests('batch_save_marking_exception_info'))
    .filter(({ code }) => code === 'SUCCESS')
    .flatMap(({ params }) => Save(params).markingInfos)
  return paper
    .missions('exam', { group: paper.plan.groups[0] })
    .filter(({ assignee, marker }) => (marker ?? assignee)?.username === 'teacher' || marker)
    .flatMap(({ details }) => details)
    .map((detail) => ({
      id: detail.id,
      ...Answer(answerRecord(view, paper, detail, true)),
      isOthers: detail.mission.marker !== undefined && detail.mission.marker.username !== 'teacher',
      saves: saved.filter((one) => one.markingMissionDetailId === detail.id).length,
    }))
}
