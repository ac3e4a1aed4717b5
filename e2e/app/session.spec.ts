import { expect, test } from '../fixtures'
import type { App } from '../pages/app'
import { tapUntil } from '../pages/touch'

const refresh = 'nnauth/user/token/refresh'

/** Until then the first tab's own requests could meet what a test has the server do. */
const firstTabLoaded = (app: App) => app.shows('班级分析')

test('an expired token is renewed without the teacher noticing', async ({ app, school }) => {
  await app.startWithForm()
  await firstTabLoaded(app)
  await school.expire('teacher')
  await app.tab('个人中心').click()
  await app.shows('初二数学、初三数学')
  expect(await school.requests(refresh)).toHaveLength(1)
})

test('a weak network does not cost the login', async ({ app, school }) => {
  await app.startWithForm()
  await firstTabLoaded(app)
  await school.drop(refresh, { every: true })
  await school.expire('teacher')
  // it shows only for a moment, which a test that asks now and then can miss
  const failed = await (
    await app.inside()
  ).evaluateHandle(() => ({
    seen: new Promise<void>((resolve) => {
      const look = () => document.body.textContent.includes('刷新失败') && resolve()
      new MutationObserver(look).observe(document.body, {
        subtree: true,
        childList: true,
        characterData: true,
      })
    }),
  }))
  await app.tab('个人中心').click()
  await app.shows('请检查您的网络连接')
  await failed.evaluate(({ seen }) => seen)
  await school.recover()
  await app.tab('学情分析').click()
  await app.tab('个人中心').click()
  await app.shows('初二数学、初三数学')
})

for (const mode of ['built', 'dev'] as const) {
  test.describe(`served ${mode}`, () => {
    test.use({ mode })

    test('a login elsewhere shows one alert and ends in the login screen', async ({
      app,
      school,
    }) => {
      await app.startWithForm()
      await app.reload()
      await firstTabLoaded(app)
      expect(await school.requests(refresh)).toHaveLength(1)

      await school.login('teacher')
      // a late request of the start may have brought the alert already
      await app.tab('个人中心').dispatchEvent('click')
      const alert = app.alert('同一账号已在其他设备登录')
      await expect(alert).toHaveCount(1)
      await app.back()
      await alert.getByRole('button', { name: '确定' }).click()
      await expect(app.button('登录')).toBeVisible()
      await expect(alert).toHaveCount(0)
    })
  })
}

test('maintenance that begins while the app is open', async ({ app, school }) => {
  await app.startWithForm()
  await app.tab('个人中心').click()
  await app.shows('初二数学、初三数学')
  await app.tab('学情分析').click()
  await firstTabLoaded(app)
  await school.maintenance({ circuit: true, flag: true })
  // a late request of the start may have brought the screen already
  await app.tab('个人中心').dispatchEvent('click')
  await app.shows('网站维护中')
  await app.back()
  await app.button('刷新').click()
  await app.shows('网站维护中')
  await school.maintenance({ circuit: false, flag: false })
  await tapUntil(app.button('刷新'), app.tab('学情分析'))
  await app.tab('学情分析').click()
  await app.tab('个人中心').click()
  await app.shows('初二数学、初三数学')
})
