import {
  expect,
  type FrameLocator,
  type JSHandle,
  type Locator,
  type Page,
  selectors,
} from '@playwright/test'
import type { AppInside } from '../../src/app/inspection'
import { hostAppChannel } from '../../src/host/browser/browser_host_app'
import { type BrowserRefusal, refusalsKey } from '../../src/host/browser/browser_refusals'
import type { RouteArguments, RouteName } from '../../src/kit/navigation/qor_routes'
import { cacheLogin, password as usualPassword } from './cached_login'
import { swipe, tap } from './touch'

declare const window: Window & { inside?: AppInside }

/** From its sources the app starts slowly on a busy machine. */
const starting = { timeout: 40_000 }

/** Finds all but the views on their way out and the screens that another one covers. */
const staying = () => ({
  queryAll(root: ParentNode) {
    const views = [...root.querySelectorAll('#app > :not(.zv-layer--closing, .zv-layer--replaced)')]
    const page = views.findLast((view) => view.matches('.zv-layer--page'))
    return page ? views.slice(views.indexOf(page)) : views
  },
})
await selectors.register('app', staying, { contentScript: true })

/** For a locator's `evaluate`: a part of its text is hidden. */
export const isCut = ({ scrollHeight, clientHeight }: Element) => scrollHeight > clientHeight

/** The app on its device, as a teacher holds it. */
export class App {
  readonly errors: string[] = []
  readonly page: Page
  /** What the device shows, or will when all has arrived: a view on its way out is none of it. */
  readonly screen: Locator
  /** The window of the app, with everything in it. */
  readonly frame: FrameLocator | Page
  private readonly address: string

  constructor(
    page: Page,
    address: string,
    frame: FrameLocator | Page = page.frameLocator('iframe').first(),
  ) {
    this.page = page
    this.address = address
    this.frame = frame
    this.screen = this.frame.locator('app=staying')
    page.on('pageerror', (error) => this.errors.push(String(error)))
    page.on('console', (message) => {
      // the browser itself reports every request that a test lets fail
      const isOurs = !message.text().startsWith('Failed to load resource')
      if (isOurs && ['error', 'warning'].includes(message.type())) this.errors.push(message.text())
    })
  }

  async open(): Promise<void> {
    await this.page.addInitScript('window.qorInspect = (app) => { window.inside = app }')
    await this.page.goto(this.address)
  }

  async reload(): Promise<void> {
    await this.page.reload()
  }

  /** The device's back key. */
  async back(): Promise<void> {
    await this.page.evaluate(() => history.back())
  }

  /** A finger's calm way along the screen: tabs turn one by one. */
  async swipe(y: number, from: number, to: number): Promise<void> {
    const input = await this.page.context().newCDPSession(this.page)
    await swipe(input, { x: from, y }, { x: to, y }, 20)
  }

  text(text: string): Locator {
    return this.screen.getByText(text, { exact: true })
  }

  /** A button, or an entry of a menu. */
  button(name: string): Locator {
    const named = { name, exact: true }
    return this.screen
      .getByRole('button', named)
      .or(this.screen.getByRole('menuitem', named))
      .or(this.screen.getByRole('menuitemradio', named))
  }

  /** An alert with this text; its buttons are found in it. */
  alert(text: string): Locator {
    return this.screen.getByRole('dialog').filter({ hasText: text })
  }

  /** Taps a button of the alert with this text, and waits until the alert has gone. */
  async answer(text: string, button: string): Promise<void> {
    await tap(this.alert(text), button)
    await expect(this.alert(text)).toHaveCount(0)
  }

  /**
   * Nothing slides any more: for what is touched or measured at its place, and before a tap on a page
   * with tabs. Playwright would scroll to a button that is still sliding in, and so turn to another tab.
   */
  async hasArrived(): Promise<void> {
    await expect(this.frame.locator('.zv-layer--opening, .zv-layer--closing')).toHaveCount(0)
  }

  async isAt(route: RouteName): Promise<void> {
    await expect(this.frame.locator(`[data-route="${route}"]`)).toBeVisible()
  }

  async shows(...texts: string[]): Promise<void> {
    for (const text of texts) await expect(this.text(text).first()).toBeVisible()
  }

  /** First start on a device: the policy alert comes before everything else. */
  async acceptPolicy(): Promise<void> {
    await this.alert('Lumora网用户协议与隐私政策')
      .getByRole('button', { name: '同意', exact: true })
      .click(starting)
  }

  async logIn(account: string, password = usualPassword): Promise<void> {
    await this.screen.getByLabel('账号', { exact: true }).fill(account)
    const agreement = this.screen.getByRole('checkbox')
    if (!(await agreement.isChecked())) await agreement.click()
    const passwordField = this.screen.getByLabel('密码', { exact: true })
    await passwordField.fill(password)
    await passwordField.press('Enter')
  }

  /** A start on a device where the user is logged in already, up to the home view. */
  async start(account = 'teacher'): Promise<void> {
    await cacheLogin(this.page, this.address, account)
    await this.open()
    await this.tab('个人中心').waitFor(starting)
  }

  /** The same, and on to one of the five tabs. */
  async startAt(tab: string, account?: string): Promise<void> {
    await this.start(account)
    await this.tab(tab).click()
  }

  /** Opens a screen over whatever shows. The arguments are copied, so they hold no functions. */
  async openRoute<N extends RouteName>(
    name: N,
    ...[args]: undefined extends RouteArguments[N] ? [RouteArguments[N]?] : [RouteArguments[N]]
  ): Promise<void> {
    const inside = await this.inside()
    await inside.evaluate(
      ({ QorRouter }, route) =>
        void QorRouter.jumpToPageWithNavigator(route.name, { arguments: route.args }),
      { name, args } as { name: '/TabPage'; args: undefined },
    )
  }

  /** Does what the button with this label does on the sandbox's host page. */
  async hostOpens(label: string): Promise<void> {
    const call = await fetch(`${this.address}/host/call/${encodeURIComponent(label)}`)
    if (!call.ok) throw new Error(`The host can't open ${label}: ${await call.text()}`)
    await this.hostSends(await call.text())
  }

  /** A call of the host app, as a JSON text: `{method, argument}`. */
  async hostSends(call: string): Promise<void> {
    await this.page.evaluate(
      // oxlint-disable-next-line unicorn/require-post-message-target-origin -- that is for windows
      ({ channel, call }) => new BroadcastChannel(channel).postMessage(call),
      { channel: hostAppChannel, call },
    )
  }

  /** From now on the open device refuses these, and nothing else. */
  async deviceRefuses(...refused: BrowserRefusal[]): Promise<void> {
    const entry = [refusalsKey, refused.join(' ')] as const
    await this.page.evaluate(([key, value]) => sessionStorage.setItem(key, value), entry)
  }

  /**
   * Calls `openTrial(args)` of a module in e2e/, such as "common/views_trial.tsx", inside the app: for
   * views that no screen shows yet. Needs the mode `dev`.
   */
  async openTrial(module: string, args?: unknown): Promise<void> {
    const call = `trial.openTrial(${JSON.stringify(args)})`
    const inside = await this.inside()
    await inside.evaluate(`import('/e2e/${module}').then((trial) => ${call})`)
  }

  /** The running app's router and host: for arguments with functions, and to await a result. */
  async inside(): Promise<JSHandle<AppInside>> {
    const frame = await (await this.page.waitForSelector('iframe', starting)).contentFrame()
    if (!frame) throw new Error('The device has no frame for the app.')
    return (await frame.waitForFunction(
      () => window.inside,
      undefined,
      starting,
    )) as JSHandle<AppInside>
  }

  /** A first start on this device, through the policy and the login form. */
  async startWithForm(account = 'teacher'): Promise<void> {
    await this.open()
    await this.acceptPolicy()
    await this.logIn(account)
    await this.isLoggedIn()
  }

  /** The login is stored beside the first look at the home view, and a reload must find it. */
  async isLoggedIn(): Promise<void> {
    await expect(this.tab('个人中心')).toBeVisible()
    const inside = await this.inside()
    const stored = () => inside.evaluate(({ host }) => host().preferences.get('QorUserModelKey'))
    await expect.poll(stored).toBeTruthy()
  }

  async logOut(): Promise<void> {
    await this.tab('个人中心').click()
    await this.button('退出登录').click()
    await this.alert('确定退出').getByRole('button', { name: '确定' }).click()
    await expect(this.button('登录')).toBeVisible()
  }

  /** Turns the wheel of an open sheet to an entry and confirms. */
  async chooseFromWheel(entry: string): Promise<void> {
    const sheet = this.screen.getByRole('dialog')
    await sheet.getByText(entry, { exact: true }).tap()
    await sheet.getByRole('button', { name: '确定' }).click()
    await expect(sheet).toHaveCount(0)
  }

  tab(name: string): Locator {
    return this.screen.getByRole('tab', { name })
  }
}
