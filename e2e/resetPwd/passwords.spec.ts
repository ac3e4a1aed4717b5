/*
 * Changes passwords in each way the app offers: forced at login, reset when forgotten, by the
 * current password and by a code. After a change the test logs out and in again with what the
 * login page remembered. The forced change also searches everything the browser kept or logged for
 * passwords, codes and tokens.
 */
import { expect, test } from '../fixtures'
import {
  enterCode,
  enterPassword,
  field,
  guardedPhone,
  logInAnew,
  newPassword,
  openLogin,
} from '../pages/account'
import type { App } from '../pages/app'
import { password } from '../pages/cached_login'
import { tapUntil } from '../pages/touch'

/**
 * Types no password: the login succeeds only if the app filled in the right one. It ends on the
 * tabs, from where the next change can start.
 */
async function logInAsRemembered(app: App, remembered: string): Promise<void> {
  await app.logOut()
  await expect(field(app, '密码')).toHaveValue(remembered)
  await app.screen.getByRole('checkbox').click()
  await app.button('登录').click()
  await expect(app.tab('个人中心')).toBeVisible()
}

for (const account of ['newpassword', 'newdevice']) {
  test(`${account}: a forced change outlives a reload and a logout, and leaves no secret`, async ({
    app,
    context,
    sandbox,
  }) => {
    const logged: string[] = []
    // Listens before the first login, so that nothing logged on the way is missed.
    app.page.on('console', (message) => logged.push(message.text()))
    const secrets = [password, newPassword]
    sandbox.state.account(account).mustChangePassword = true
    await logInAnew(app, account)
    if (account === 'newdevice') {
      await app.shows('129*****000')
      await field(app, '验证码').fill('000000')
      await app.button('登录').click()
      await app.shows('验证码错误')
      // The code is a secret as well and joins those searched for at the end.
      secrets.push(await enterCode(app, sandbox, guardedPhone))
      await tapUntil(app.button('登录'), field(app, '新密码'))
    }
    await enterPassword(app)
    await app.button('确认修改').click()
    await app.isLoggedIn()
    await app.reload()
    await logInAsRemembered(app, newPassword)

    // Read after the second login, so it is the token of the session now in use.
    secrets.push(sandbox.state.sessions.newest()?.token ?? '')
    const stored = await app.page.evaluate(() => {
      const values = [localStorage, sessionStorage].flatMap((one) => Object.values<string>(one))
      // The stored user is Base64, in which a plain search would not find a secret. Its decoded
      // text is therefore searched too.
      return [...values, atob(JSON.parse(localStorage['preference:QorUserModelKey']) as string)]
    })
    const readable = JSON.stringify([
      stored,
      await context.storageState({ indexedDB: true }),
      logged,
    ])
    for (const secret of secrets) expect(readable).not.toContain(secret)
  })
}

test('a forgotten password is reset, then changed in both ways, and remembered', async ({
  app,
  browser,
  sandbox,
}) => {
  await openLogin(app)
  await app.button('忘记密码?').click()
  await app.screen.getByPlaceholder('请输入您要找回密码的账号').fill('teacher')
  await app.button('下一步').click()
  await app.shows('**岚 老师，请完成验证', '129****0001')
  const code = await enterCode(app, sandbox, '12900010001')
  // A page from `browser` has its own context and shares no storage with the app.
  const hostPage = await browser.newPage()
  await hostPage.goto(`${sandbox.url}/host`)
  await expect(hostPage.getByText(`12900010001：验证码 ${code}`)).toBeVisible()
  await hostPage.close()
  await enterPassword(app, 'first.pwd')
  await app.button('确认并重置密码').click()
  await app.shows('密码重置成功!')
  await expect(app.text('重置密码')).toHaveCount(0)
  await app.logIn('teacher', 'first.pwd')

  await app.tab('个人中心').click()
  await app.button('修改密码').click()
  // The reset has already replaced this password with first.pwd, so it must be refused.
  await field(app, '当前密码').fill(password)
  await enterPassword(app, 'second.pwd')
  await app.button('确认修改').click()
  await app.shows('原密码不正确', '当前密码错误')
  // The refusal has to be gone before the next try, or it could be taken for that one's answer.
  await expect(app.text('原密码不正确')).toHaveCount(0)
  await field(app, '当前密码').fill('first.pwd')
  await app.button('确认修改').click()
  await app.shows('密码修改成功')
  await logInAsRemembered(app, 'second.pwd')

  await app.tab('个人中心').click()
  await app.button('修改密码').click()
  await app.button('通过验证码修改').click()
  await enterCode(app, sandbox, '12900010001')
  await enterPassword(app)
  await app.button('确认修改').click()
  await app.shows('密码修改成功')
  await logInAsRemembered(app, newPassword)
})
