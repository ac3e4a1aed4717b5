import type { Locator } from '@playwright/test'
import { kind, qorModel } from '../../src/json/qor_model'
import { MarkingScreen } from '../pages/marking_screen'
import type { Rig } from '../rig'
import type { StoredResult } from '../storm/ledger'
import type { Storm, StormDriver } from '../storm/storm'
import type { Teacher } from '../storm/teacher'

/** Of the paper's first question. */
const full = 5

export const storm: Storm = {
  keypad: (rig) => {
    const desk = new Desk(rig)
    const key = (name: string) => buttonIn(desk.screen.keypad, name)
    return {
      ...desk.work(async () => {
        if (!(await desk.screen.keypad.isVisible())) await rig.app.button('打分板').click()
      }),
      score: async (teacher) => {
        await desk.scribble(teacher)
        if (!teacher.isFresh) await teacher.tap(key('清空'))
        const score = teacher.judge(full)
        await teacher.give(key(String(score)), score)
      },
      handIn: (teacher) => teacher.handIn(key('提交')),
    }
  },

  'columns that submit': (rig) => {
    const desk = new Desk(rig)
    return {
      ...desk.work((isFirst) => isFirst && desk.submitByItself()),
      score: (teacher) => desk.scribble(teacher),
      handIn: (teacher) => {
        const score = teacher.judge(full)
        return teacher.handIn(desk.column(score), { gives: score })
      },
    }
  },

  'click scoring': (rig) => {
    const desk = new Desk(rig)
    return {
      ...desk.work((isFirst) => isFirst && desk.screen.set('点击打分')),
      score: async (teacher) => {
        await desk.scribble(teacher)
        if (!teacher.isFresh) await teacher.tap(desk.column('全错'))
        const score = teacher.judge(2) + 1
        await teacher.tap(desk.column(`+${score}`))
        await teacher.give(desk.screen.board, score)
      },
      handIn: (teacher) => teacher.handIn(rig.app.button('提交'), { standing: 0 }),
    }
  },

  'batch with a default score': (rig) => {
    const desk = new Desk(rig)
    return {
      ...desk.work((isFirst) => isFirst && desk.screen.set('批量批阅', '全对')),
      score: async (teacher) => {
        for (const at of [1, 2, 3]) await desk.scoreInBatch(teacher, rig.app.button(`学生${at}`))
      },
      handIn: (teacher) => teacher.handIn(rig.app.button('提交'), { standing: full }),
    }
  },
}

function buttonIn(group: Locator, name: string): Locator {
  return group.getByRole('button', { name, exact: true })
}

/** What all ways of marking an exam have in common. */
class Desk {
  readonly screen: MarkingScreen
  private readonly rig: Rig

  constructor(rig: Rig) {
    this.rig = rig
    this.screen = new MarkingScreen(rig.app)
  }

  work(setUp: (isFirst: boolean) => Promise<void> | false): Pick<StormDriver, 'enter' | 'stored'> {
    const enter = async (isFirst: boolean) => {
      const { app } = this.rig
      await this.screen.enter('批阅', '期中联考')
      await setUp(isFirst)
      if (await app.button('展开工具').isVisible()) await app.button('展开工具').click()
    }
    return { enter, stored: () => storedResults(this.rig) }
  }

  column(value: string | number): Locator {
    return buttonIn(this.screen.columns, String(value))
  }

  scribble(teacher: Teacher): Promise<void> {
    return teacher.scribble(this.rig.app.button('画笔'), this.screen.board)
  }

  async submitByItself(): Promise<void> {
    await this.rig.app.button('设置').click()
    await this.screen.sheet.getByRole('switch', { name: '自动提交' }).check()
    await this.screen.confirmSettings()
  }

  /** An answer that can't be seen, or deserves full marks, keeps the default. */
  async scoreInBatch(teacher: Teacher, student: Locator): Promise<void> {
    const picture = await teacher.pictureIn(student)
    const score = teacher.judge(full, picture)
    if (!picture || (score === full && teacher.isFresh)) return
    await student.scrollIntoViewIfNeeded({ timeout: 1000 }).catch(() => {})
    await teacher.tap(student)
    await teacher.give(this.column(score), score, [picture])
  }
}

const Missions = kind.list(qorModel({ hasMarked: kind.flag, missionDetailIds: kind.list(kind.id) }))
const Save = qorModel({ markingInfos: kind.list(qorModel({ markingMissionDetailId: kind.id })) })
const Answers = kind.list(
  qorModel({
    id: kind.named('markingMissionDetailId', kind.id),
    picture: kind.named('stuAnswerImgUrl', kind.text),
    score: kind.named('stuScore', kind.lenient.real),
    strokeFile: kind.named('tchMarkingDataUrl', kind.text),
  }),
)

/** Asks the server, as the teacher, about the question that the app has opened. */
async function storedResults({ school }: Rig): Promise<StoredResult[]> {
  const [opened] = await school.requests('my_mission/question_missions_app')
  if (!opened) throw new Error('The app has opened no question.')
  const missions = Missions(await school.call('teacher', 'POST', opened.path, opened.params))
  const answers = await school.call(
    'teacher',
    'GET',
    'examcenter/teacher/marking/my_mission/stu_question_info',
    {
      examPaperId: qorModel({ examPaperId: kind.lenient.id })(opened.params).examPaperId,
      isFullPicture: true,
      markingMissionDetailIds: missions.flatMap((one) =>
        one.hasMarked ? one.missionDetailIds : [],
      ),
    },
  )
  const saved = (await school.requests('batch_save_marking_exception_info'))
    .filter(({ code }) => code === 'SUCCESS')
    .flatMap(({ params }) => Save(params).markingInfos)
  return Answers(answers).map(({ id, ...result }) => ({
    ...result,
    saves: saved.filter((one) => one.markingMissionDetailId === id).length,
  }))
}
