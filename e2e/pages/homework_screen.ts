import { expect } from '@playwright/test'
import type { SandboxControl } from '../../sandbox/control_client'
import type { App } from './app'
import { chooseMarkingWay, openOverview } from './homework_list'
import { MarkingScreen } from './marking_screen'

/** The only homework with problem papers. */
export const problemTopic = '专题一 分式方程及其应用'

/** The screen on which homework is marked. It has the controls of the exams' screen. */
export class HomeworkScreen extends MarkingScreen {
  constructor(app: App) {
    const counted = { name: /（\d+\/\d+）/ }
    super(app, app.screen.getByRole('button', counted).or(app.screen.getByRole('heading', counted)))
  }

  /** From the start of the app to the first answer that waits. */
  static async of(app: App, homework: string, way?: '按人批改'): Promise<HomeworkScreen> {
    await app.start()
    const screen = new HomeworkScreen(app)
    await screen.enterHomework(homework, way)
    return screen
  }

  static async ofProblems(app: App, school: SandboxControl): Promise<HomeworkScreen> {
    const { id } = await school.storedHomework(problemTopic)
    await app.start()
    await app.openRoute('/HomeworkMarkingPage', {
      homework_id: String(id),
      marking_mode: 'exception',
      marking_type: 'EXERCISES',
    })
    const screen = new HomeworkScreen(app)
    await screen.isReady()
    return screen
  }

  /** The same from the home view. */
  async enterHomework(homework: string, way?: '按人批改'): Promise<void> {
    const { app } = this
    await app.tab('练习批改').click()
    await openOverview(app, homework)
    if (way) await chooseMarkingWay(app, way)
    await app.button('立即批改').click()
    await this.isReady()
  }

  /** Waits for the answer's pictures too: until then no score counts. */
  async showsAnswer(title: string | RegExp): Promise<void> {
    await expect(this.title).toHaveText(title)
    await expect(this.columns.or(this.keypad)).toHaveAttribute('aria-disabled', 'false')
  }

  /** `pictures`: their numbers, where the answer has several. */
  async turn(tool: '向左旋转' | '向右旋转', ...pictures: string[]): Promise<void> {
    const { app } = this
    if (await app.button('展开工具').isVisible()) await app.button('展开工具').click()
    await app.button(tool).click()
    if (pictures.length === 0) return
    for (const name of [...pictures, '旋转']) {
      await this.pictureChoice.getByRole('button', { name, exact: true }).click()
    }
    await this.pictureChoice.waitFor({ state: 'hidden' })
  }

  get pictureChoice() {
    return this.app.screen.getByRole('group', { name: '选择要旋转的图片' })
  }
}
