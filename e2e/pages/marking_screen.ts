import { expect, type Locator } from '@playwright/test'
import type { App } from './app'
import { tapUntil } from './touch'

type Work = '批阅' | '仲裁' | '问题卷处理'

/** The screen on which exam papers are marked, and the hands on it. */
export class MarkingScreen {
  /** The question under work, and which of its students is on the screen. */
  readonly title: Locator
  readonly keypad: Locator
  readonly columns: Locator
  readonly board: Locator
  protected readonly app: App

  constructor(app: App, title = app.screen.getByRole('button', { name: /^第.*题/ })) {
    this.app = app
    this.title = title
    this.keypad = app.screen.getByRole('group', { name: '打分板' })
    this.columns = app.screen.getByRole('group', { name: '打分栏' })
    this.board = app.screen.locator('.zv-white-board__view')
  }

  /** From the start of the app to the first answer of a paper: the newest one unless it is named. */
  static async open(app: App, work: Work = '批阅', paper = ''): Promise<MarkingScreen> {
    await app.start()
    const screen = new MarkingScreen(app)
    await screen.enter(work, paper)
    return screen
  }

  /** The same from the home view. */
  async enter(work: Work, paper: string): Promise<void> {
    const { app } = this
    await app.tab('考试阅卷').click()
    if (paper) await app.screen.getByRole('button', { name: paper }).click()
    const entries = app.screen.getByRole('button', { name: new RegExp(`^${work}`) })
    await (paper ? entries.last() : entries.first()).click()
    await this.isReady()
  }

  /** An answer is there, and nothing is under way. */
  async isReady(): Promise<void> {
    await this.title.waitFor()
    await this.app.screen
      .getByRole('status', { name: '加载中' })
      .first()
      .waitFor({ state: 'hidden' })
  }

  async shows(title: string): Promise<void> {
    await expect(this.title).toHaveText(title)
    await this.isReady()
  }

  async chooseQuestion(name: string): Promise<void> {
    await tapUntil(this.title, this.sheet)
    await this.sheet.getByRole('button', { name, exact: true }).click()
    await this.sheet.waitFor({ state: 'hidden' })
    await this.isReady()
  }

  /** Chooses these options in the settings, of several with one name the first. */
  async set(...options: string[]): Promise<void> {
    await tapUntil(this.app.button('设置'), this.sheet)
    for (const name of options)
      await this.sheet.getByRole('button', { name, exact: true }).first().click()
    await this.confirmSettings()
  }

  async confirmSettings(): Promise<void> {
    await this.sheet.getByRole('button', { name: '确定' }).click()
    await this.sheet.waitFor({ state: 'hidden' })
    await this.app.hasArrived()
    // the settings take effect when the sheet is gone
    await this.app.page.waitForTimeout(400)
    await this.isReady()
  }

  async type(...keys: string[]): Promise<void> {
    for (const name of keys) await this.keypad.getByRole('button', { name, exact: true }).click()
  }

  async give(score: string): Promise<void> {
    await this.columns.getByRole('button', { name: score, exact: true }).click()
  }

  async submit(): Promise<void> {
    await this.app.button('提交').click()
  }

  /** A stroke across the answer. */
  async draw(): Promise<void> {
    if (await this.app.button('展开工具').isVisible()) await this.app.button('展开工具').click()
    await this.app.button('画笔').click()
    const box = await this.board.boundingBox()
    if (!box) throw new Error('no board')
    const { mouse } = this.app.page
    await mouse.move(box.x + box.width / 2, box.y + box.height / 2)
    await mouse.down()
    await mouse.move(box.x + box.width / 2 + 50, box.y + box.height / 2 + 50, { steps: 10 })
    await mouse.up()
    await this.app.button('画笔').click()
  }

  /** What the score boxes show. */
  scores(): Promise<string[]> {
    return this.app.screen.locator('.marking-group-item__score').allTextContents()
  }

  get sheet(): Locator {
    return this.app.screen.getByRole('dialog')
  }
}
