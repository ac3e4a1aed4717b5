/*
 * Walks through login, password and phone screens, and fills the form of a complaint. The helpers
 * act on whatever screen shows and don't navigate by themselves, except `openLogin`, `logInAnew`,
 * `openRows` and `openWith`, which begin by starting the app. Codes are read straight from the
 * sandbox's state, so the number given must be the one the app asked with.
 */
import { createCanvas } from '@napi-rs/canvas'
import { expect, type Locator } from '@playwright/test'
import type { Sandbox } from '../../sandbox/start_sandbox'
import type { App } from './app'

export const newPassword = 'Qinghe#2027'
export const guardedPhone = '12900019000'

export function field(app: App, label: string): Locator {
  return app.screen.getByLabel(label, { exact: true })
}

export async function openLogin(app: App): Promise<void> {
  await app.open()
  await app.acceptPolicy()
}

export async function logInAnew(app: App, account: string): Promise<void> {
  await openLogin(app)
  await app.logIn(account)
}

export async function openRows(app: App, account: string, ...rows: string[]): Promise<void> {
  await app.startAt('个人中心', account)
  // One after the other, since a row may only appear on the screen that the row before it opened.
  for (const row of rows) await app.screen.getByRole('button', { name: row }).click()
}

/** Asks for a code, and types the one that this number has got. */
export async function enterCode(app: App, sandbox: Sandbox, phoneNumber: string): Promise<string> {
  await app.button('获取验证码').click()
  // The countdown has to show before the sandbox is read: right after the click the newest code
  // could still be an older one.
  await expect(app.screen.getByRole('button', { name: /^\d+s 重新获取$/ })).toBeDisabled()
  const code = sandbox.state.smsCodes.newest(phoneNumber)
  await field(app, '验证码').fill(code)
  return code
}

export async function enterPassword(app: App, password = newPassword): Promise<void> {
  await field(app, '新密码').fill(password)
  await field(app, '确认密码').fill(password)
}

/** Fills the editor of a complaint or its answer, with pictures from the album. */
export async function write(app: App, text: string, pictures: number): Promise<void> {
  const editor = app.screen.locator('textarea')
  await editor.fill(text)
  await editor.blur()
  await app.button('添加图片').click()
  // Listens before the tap that opens the chooser, as an event that fires earlier would be missed.
  // It isn't awaited here, or the tap would never come.
  const chooser = app.page.waitForEvent('filechooser')
  await app.button('相册').click()
  // There are three colours, so `pictures` goes from 1 to 3. With 2, the files are 0.jpg and
  // 1.jpg, and the last line waits for the button 删除图片2.
  const files = ['#8cbaff', '#42b9af', '#ffc14d'].slice(0, pictures).map((color, index) => {
    const canvas = createCanvas(400, 300)
    // `Object.assign` returns the context itself, so the colour is set before `fillRect` paints.
    Object.assign(canvas.getContext('2d'), { fillStyle: color }).fillRect(0, 0, 400, 300)
    return { name: `${index}.jpg`, mimeType: 'image/jpeg', buffer: canvas.toBuffer('image/jpeg') }
  })
  await (await chooser).setFiles(files)
  await app.button(`删除图片${pictures}`).waitFor()
}

/** For a screen whose arguments hold a function, which no picture calls. */
export async function openWith(
  app: App,
  name: '/ScanLoginPage' | '/ChangePhonePage' | '/BindPhoneResultPage' | '/LDScanPage',
  args: object = {},
): Promise<void> {
  await app.start()
  await app.openRoute(name, args as never)
}
