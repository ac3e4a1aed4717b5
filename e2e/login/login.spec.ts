/*
 * Goes through the login: the policy, refusals, remembered accounts, a password filled in by the
 * browser, a forced change of password and the touch areas of the links. The plain way in and out
 * runs at four window sizes, the rest at the default one. Most steps go through the app object,
 * but where the form itself is in question its fields are used directly.
 */
import type { Locator } from '@playwright/test'
import { expect, phone, tablet, test } from '../fixtures'

const upright = { width: 800, height: 1280 }
const turned = { width: 844, height: 390 }

for (const size of [phone, tablet, upright, turned]) {
  test.describe(`at ${size.width} × ${size.height}`, () => {
    test.use({ size })

    test('a teacher accepts the policy, logs in, reloads and logs out @109', async ({ app }) => {
      await app.open()
      await app.acceptPolicy()
      // Both fields are still empty.
      await expect(app.button('登录')).toBeDisabled()
      await app.logIn('teacher')
      await app.tab('个人中心').click()
      await app.shows('林晓岚', '云澜市明德中学')

      // The session must survive the reload. After logging out, the name of the account still
      // stands in the form.
      await app.reload()
      await app.tab('个人中心').click()
      await app.shows('林晓岚')
      await app.logOut()
      await expect(app.screen.getByLabel('账号')).toHaveValue('teacher')
    })
  })
}

test('every refusal is told in the school’s own words, and the form stays usable', async ({
  app,
}) => {
  await app.open()
  await app.acceptPolicy()
  // Filled in by hand to leave the agreement unticked. The password is wrong as well, yet the
  // first notice is about the agreement.
  await app.screen.getByLabel('账号').fill('teacher')
  await app.screen.getByLabel('密码', { exact: true }).fill('wrong')
  await app.button('登录').click()
  await app.shows('请先阅读并勾选同意相关协议')

  await app.logIn('teacher', 'wrong')
  await app.shows('账号或密码错误')
  await app.logIn('leaving')
  const leaving = app.alert('账号注销申请中')
  await leaving.getByRole('button', { name: '退出' }).click()
  await expect(leaving).toBeHidden()

  await app.page.context().setOffline(true)
  await app.logIn('teacher')
  await app.shows('请检查您的网络连接')
  await app.page.context().setOffline(false)
  // The same form has to work once the network is back, with no reload in between.
  await app.logIn('teacher')
  await expect(app.tab('个人中心')).toBeVisible()
})

test('remembered accounts can be chosen and deleted', async ({ app }) => {
  // Logging in and out with two accounts gives the list two entries, one to delete and one to
  // choose.
  await app.startWithForm('nophone')
  await app.alert('请先绑定手机号').getByRole('button', { name: '下次再说' }).click()
  await app.logOut()
  await app.logIn('teacher')
  await app.logOut()

  const account = app.screen.getByLabel('账号')
  await app.button('最近登录').click()
  await app.button('nophone').click()
  await expect(account).toHaveValue('nophone')
  await app.button('最近登录').click()
  await app.button('删除nophone').click()
  await app.alert('确定要删除账号nophone吗?').getByRole('button', { name: '确定' }).click()
  // The deleted account stood in the field, so the field is emptied with it.
  await expect(account).toHaveValue('')
  await app.back()
  await app.button('teacher').click()
  await expect(account).toHaveValue('teacher')
  await app.screen.getByRole('checkbox').click()
  // No password was typed: choosing the remembered account must have brought it along.
  await app.button('登录').click()
  await expect(app.tab('个人中心')).toBeVisible()
})

/** As the browser does with an account that it remembers itself. */
const fillIn = (field: Locator, text: string) =>
  field.evaluate((input, value) => {
    // Uses the setter of the prototype, past any `value` property on the element itself. The event
    // then tells listeners of a change that came without a key.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(input, value)
    input.dispatchEvent(new Event('input', { bubbles: true }))
  }, text)

test('another account does not find the password that the browser filled in', async ({ app }) => {
  await app.open()
  await app.acceptPolicy()
  const account = app.screen.getByLabel('账号')
  const password = app.screen.getByLabel('密码')
  await fillIn(account, 'teacher')
  await fillIn(password, 'Lumora.2026')
  // "teacherx" is another account, so the password disappears; taking the x away again brings it
  // back.
  await account.press('x')
  await expect(password).toHaveValue('')
  await account.press('Backspace')
  await expect(password).toHaveValue('Lumora.2026')
  // A password that the user typed is treated differently: it stays when the name is corrected
  // from "manger" to "manager".
  await account.fill('manger')
  await password.fill('own')
  await account.fill('manager')
  await expect(password).toHaveValue('own')
})

test('a user who must choose a new password does not reach the home view', async ({ app }) => {
  await app.open()
  await app.acceptPolicy()
  await app.logIn('newpassword')
  await app.shows('确认修改')
  // Until the new password is chosen no session is kept, so a reload leads back to the form.
  await app.reload()
  await expect(app.button('登录')).toBeVisible()
})

test('a touch near an agreement opens that one, also where two lie below each other', async ({
  app,
}) => {
  await app.open()
  await app.acceptPolicy()
  const links = app.screen.getByRole('link')
  await expect(links).toHaveCount(3)
  // The links are measured by their place on the screen, so they must have stopped moving.
  await app.hasArrived()
  const found = await links.evaluateAll((all) =>
    all.map((link) => {
      const { left, top, width, height } = link.getBoundingClientRect()
      // Finds what a touch at this height, in the middle of the link's width, would hit, and the
      // link around it if there is one.
      const at = (y: number) =>
        document.elementFromPoint(left + width / 2, y)?.closest('a')?.textContent
      // Probes the middle and 11 px beyond both edges. For a link at 100 with a height of 20, the
      // heights are 110, 89 and 131.
      return [link.textContent, at(top + height / 2), at(top - 11), at(top + height + 11)]
    }),
  )
  for (const [name, on, above, below] of found) {
    expect(on).toBe(name)
    // One side is enough, because the other may belong to a neighbour that lies close by.
    expect([above, below]).toContain(name)
  }
})
