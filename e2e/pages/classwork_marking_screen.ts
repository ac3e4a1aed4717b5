import { expect, type Locator } from '@playwright/test'
import type { App } from './app'
import { chooseOfClasswork, classCard, firstClasswork } from './classwork_list'
import { MarkingScreen } from './marking_screen'

export interface ClassworkEntry {
  classwork?: string
  className?: string
  /** By question, starting with this one. Absent: by student, with the first who waits. */
  question?: string
}

/** The screen on which classwork is marked. */
export class ClassworkMarkingScreen extends MarkingScreen {
  override readonly board: Locator

  constructor(app: App) {
    super(app, app.screen.getByRole('button', { name: /（\d+\/\d+）/ }))
    this.board = app.screen.getByRole('group', { name: '作答' })
  }

  /** From the start of the app to the first answer. */
  static async start(app: App, entry: ClassworkEntry = {}): Promise<ClassworkMarkingScreen> {
    await app.start()
    const screen = new ClassworkMarkingScreen(app)
    await screen.enterClass(entry)
    return screen
  }

  /** The same from the home view. */
  async enterClass(entry: ClassworkEntry): Promise<void> {
    await this.openClass(entry)
    await this.isReady()
  }

  /** The answer may not be there yet, or never come. */
  async openClass(entry: ClassworkEntry): Promise<void> {
    const { app } = this
    const { classwork = firstClasswork, className = '(3)班', question } = entry
    await app.tab('作业批改').click()
    await chooseOfClasswork(app, classwork, '班级列表')
    await classCard(app, className).getByRole('button', { name: '作业批改' }).click()
    if (!question) {
      await app.text('按题批改').click()
      await app.chooseFromWheel('按人批改')
    }
    const student = app.screen.getByRole('listitem').getByRole('button', { name: /批改$/ })
    await (question ? app.button(question) : student).first().click()
  }

  override async isReady(): Promise<void> {
    await expect(this.board).toHaveAttribute('aria-busy', 'false')
    await super.isReady()
  }

  /** The name of the student may follow. */
  override async shows(title: string): Promise<void> {
    await expect(this.title).toContainText(title)
    await this.isReady()
  }

  async switchOn(...names: string[]): Promise<void> {
    await this.app.button('设置').click()
    for (const name of names) await this.sheet.getByRole('switch', { name }).check()
    await this.confirmSettings()
  }

  /** Whether anything is drawn on the board. */
  hasInk(): Promise<boolean> {
    return this.board.locator('canvas').evaluateAll((all: HTMLCanvasElement[]) =>
      all.some((canvas) => {
        if (canvas.width === 0 || canvas.height === 0) return false
        const pixels = canvas.getContext('2d')?.getImageData(0, 0, canvas.width, canvas.height)
        return pixels?.data.some(Boolean)
      }),
    )
  }
}
