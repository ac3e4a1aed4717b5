/*
 * Brings the marking screen into the states that are pictured: scoring tools, turned photos,
 * settings, records, quotas and problem papers. The entries go through `HomeworkScreen` and end
 * when the wanted state is on its way or visible. Those that need marked answers or problem papers
 * also steer the sandbox through its control address.
 */
import { SandboxControl } from '../../sandbox/control_client'
import type { Sandbox } from '../../sandbox/start_sandbox'
import type { App } from '../pages/app'
import { HomeworkScreen } from '../pages/homework_screen'
import type { Pictures } from '../pictures/pictures'

const mixed = '分式方程课后练习'
const quota = '初二数学统一练习（四）'
const upright = '一次函数综合练习'

export const pictures: Pictures = {
  keypad: async (app) => {
    const screen = await openQuestion(app, mixed, '第5题')
    await app.button('打分板').click()
    await screen.showsAnswer(/第5题/)
    // The submit key is left out, so that the picture shows a score still being typed.
    await screen.type('2')
  },
  verdict: async (app) => {
    const screen = await openQuestion(app, mixed, '第2题')
    await app.button('上一份').click()
    await screen.showsAnswer(/第2题/)
  },
  turning: async (app) => (await openQuestion(app, mixed, '第5题')).turn('向左旋转'),
  upright: async (app) => {
    await (await HomeworkScreen.of(app, mixed, '按人批改')).set('竖屏')
    await app.button('更多').click()
  },
  'three photos': (app) => openQuestion(app, upright, '第2题'),
  'long screenshot': async (app, sandbox) => {
    // Two answers to question 1 are marked before the app opens the homework, which then starts at
    // the one after them.
    const school = new SandboxControl(sandbox.controlUrl)
    // those before it
    await school.markHomework(upright, { by: 'teacher', seq: 1, count: 2 })
    await HomeworkScreen.of(app, upright)
  },
  questions: async (app) => (await HomeworkScreen.of(app, mixed)).title.click(),
  settings: async (app) => {
    await openQuestion(app, mixed, '第3题')
    await app.button('设置').click()
    await app.button('0.5').click()
  },
  students: async (app) => {
    await HomeworkScreen.of(app, mixed, '按人批改')
    await app.button('记录').click()
  },
  'quota records': async (app) => {
    await HomeworkScreen.of(app, quota)
    await app.button('记录').click()
  },
  progress: async (app) => {
    await HomeworkScreen.of(app, quota)
    await app.button('进度').click()
    // The sheet opens before its table is filled, so a cell is the sign that the figures are
    // there.
    await app.screen.getByRole('cell').first().waitFor()
  },
  'quota done': (app) => openQuestion(app, quota, '第3题'),
  'problem paper': openProblems,
  swap: async (app, sandbox) => {
    await openProblems(app, sandbox)
    await app.button('置换图片').click()
    await app.text('题号').waitFor()
  },
  'problem records': async (app, sandbox) => {
    const screen = await openProblems(app, sandbox)
    // Each title is awaited around the score: 1/1 so that the score meets a loaded paper, 2/2 so
    // that the paper has been dealt with before the records open. Otherwise the tab of finished
    // ones could be empty.
    await screen.showsAnswer(/1\/1/)
    await screen.give('3')
    await screen.showsAnswer(/2\/2/)
    await app.button('查看记录').click()
    await app.tab('已处理').click()
    await app.screen.getByRole('cell', { name: '林晓岚' }).first().waitFor()
  },
}

/**
 * Returns the screen once the question is chosen, without waiting for its answer. Callers that
 * score or type wait with `showsAnswer` first.
 */
async function openQuestion(app: App, homework: string, name: string): Promise<HomeworkScreen> {
  const screen = await HomeworkScreen.of(app, homework)
  await screen.chooseQuestion(name)
  return screen
}

function openProblems(app: App, sandbox: Sandbox): Promise<HomeworkScreen> {
  return HomeworkScreen.ofProblems(app, new SandboxControl(sandbox.controlUrl))
}
