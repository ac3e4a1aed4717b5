import type { Locator } from '@playwright/test'
import { ClassworkCommands } from '../../sandbox/classwork/classwork_commands'
import { Classworks } from '../../sandbox/classwork/classworks'
import type { SandboxControl } from '../../sandbox/control_client'
import type { Sandbox } from '../../sandbox/start_sandbox'
import type { QorJsonMap } from '../../src/json/qor_json'
import { expect, tablet, test } from '../fixtures'
import type { App } from '../pages/app'
import { ClassworkMarkingScreen } from '../pages/classwork_marking_screen'
import { HomeworkScreen } from '../pages/homework_screen'
import { MarkingScreen } from '../pages/marking_screen'

const phoneOnItsSide = { width: 844, height: 390 }
const full = 60

/** One of the three ways to mark: its first question is worth 60, and a complete score submits itself. */
interface Desk {
  screen: MarkingScreen
  /** What the server has got, in order, and how many strokes came with each. */
  saved: () => Promise<{ score: number; hasInk: boolean }[]>
}

const desks: Record<string, (app: App, school: SandboxControl, sandbox: Sandbox) => Promise<Desk>> =
  {
    async exams(app, school, { state }) {
      const exam = '初二数学期中联考'
      const [question] = state.exams.titled(exam).plan.groups[0]?.questions ?? []
      if (question) Object.assign(question.onSheet, { itemScores: [full] })
      const screen = await MarkingScreen.open(app, '批阅', exam)
      await app.button('设置').click()
      await screen.sheet.getByRole('switch', { name: '自动提交' }).check()
      await screen.confirmSettings()
      const saved = async () => {
        const requests = await school.requests('batch_save_marking_exception_info')
        return requests
          .flatMap(({ params }) => (params as QorJsonMap)['markingInfos'] as QorJsonMap[])
          .map((one) => ({
            score: Number(one['stuScore']),
            hasInk: Boolean(one['markingDataUrl']),
          }))
      }
      return { screen, saved }
    },

    async homework(app, school, { state }) {
      const homework = '周末巩固练习'
      const [module] = state.homework.all.find(({ name }) => name === homework)?.modules ?? []
      const questions = module?.plan.questions.map((one) => ({ ...one, fullScore: full }))
      if (module) Object.assign(module.plan, { questions })
      const screen = await HomeworkScreen.of(app, homework)
      const saved = async () => {
        const { students } = await school.storedHomework(homework)
        return students
          .flatMap(({ answers }) => answers.filter(({ saves }) => saves > 0))
          .map(({ score, markingDataUrl }) => ({
            score: Number(score),
            hasInk: Boolean(markingDataUrl),
          }))
      }
      return { screen, saved }
    },

    async classwork(app, _school, { state }) {
      const classwork = '周末作业（第十六周）'
      const work = state.part(Classworks).all.find(({ plan }) => plan.name === classwork)
      const [first, ...others] = work?.plan.worksheet.questions ?? []
      if (work && first) {
        const worksheet = {
          ...work.plan.worksheet,
          questions: [{ ...first, fullScores: [full] }, ...others],
        }
        Object.assign(work.plan, { worksheet })
      }
      const screen = await ClassworkMarkingScreen.start(app, { classwork, question: '1' })
      await screen.switchOn('自动提交')
      const saved = async () => {
        const { classes } = state.part(ClassworkCommands).stored(classwork)
        return classes
          .flatMap(({ students }) => students.flatMap(({ answers }) => answers))
          .filter(({ saves }) => saves > 0)
          .map(({ itemScores, ink }) => ({
            score: Number(itemScores?.[0]),
            hasInk: Boolean(ink),
          }))
      }
      return { screen, saved }
    },
  }

/** As a finger does, whether the control is ready or not. */
async function tapAll(...controls: Locator[]): Promise<void> {
  for (const control of controls) await control.tap({ force: true })
}

for (const [device, size] of Object.entries({ tablet, phoneOnItsSide })) {
  for (const [work, sitDown] of Object.entries(desks)) {
    test.describe(`${work} on a ${device}`, () => {
      test.use({ size })

      test('of a number that began too early nothing counts', async ({ app, school, sandbox }) => {
        const { clock } = app.page
        await clock.install()
        const { screen, saved } = await sitDown(app, school, sandbox)
        await app.button('打分板').click()
        const key = (name: string) => screen.keypad.getByRole('button', { name, exact: true })
        const before = await screen.title.innerText()
        await clock.runFor(1000)
        await clock.pauseAt(Date.now() + 10_000)
        await tapAll(key('1'), key('2'))
        await expect(screen.title).not.toHaveText(before)
        await screen.isReady()
        await clock.runFor(300)
        await tapAll(key('4'))
        await clock.runFor(500)
        await tapAll(key('8'))
        await clock.runFor(900)
        await tapAll(key('8'))
        await clock.runFor(1000)
        await tapAll(key('4'))
        await clock.runFor(900)
        await tapAll(key('8'))
        await expect.poll(saved).toEqual([
          { score: 12, hasInk: false },
          { score: 48, hasInk: false },
        ])
      })

      test('no stroke begins on an answer that has just come', async ({ app, school, sandbox }) => {
        const { clock } = app.page
        await clock.install()
        const { screen, saved } = await sitDown(app, school, sandbox)
        if (await app.button('展开工具').isVisible()) await app.button('展开工具').click()
        await app.button('画笔').click()
        const before = await screen.title.innerText()
        await clock.runFor(1000)
        await clock.pauseAt(Date.now() + 10_000)
        await screen.give('3')
        await expect(screen.title).not.toHaveText(before)
        await screen.isReady()
        await clock.runFor(200)
        const box = await screen.board.boundingBox()
        if (!box) throw new Error('no board')
        const { mouse } = app.page
        await mouse.move(box.x + box.width / 2, box.y + box.height / 2)
        await mouse.down()
        await mouse.move(box.x + box.width / 2 + 30, box.y + box.height / 2 + 20, { steps: 5 })
        await clock.runFor(400)
        await mouse.move(box.x + box.width / 2 + 60, box.y + box.height / 2 - 20, { steps: 5 })
        await mouse.up()
        await clock.runFor(1000)
        await clock.resume()
        await screen.give('4')
        await expect.poll(saved).toEqual([
          { score: 3, hasInk: false },
          { score: 4, hasInk: false },
        ])
      })
    })
  }
}
