/*
 * Tests of what a user may change about the account: the phone bound to it, the caches on the
 * device, and the account's cancellation. Codes come out of the sandbox through `enterCode`, which
 * also returns them. The checks go past the screen where it matters, to the sandbox's account or
 * to the files and stores inside the app.
 */
import { expect, test } from '../fixtures'
import { enterCode, field } from '../pages/account'

test('a phone is bound only with its own code, then exchanged and unbound', async ({
  app,
  sandbox,
}) => {
  await app.start('nophone')
  await app.answer('请先绑定手机号', '去绑定')
  // No code can be asked for while the number is still empty.
  await expect(app.button('获取验证码')).toBeDisabled()
  await field(app, '手机号').fill('12900010001')
  const code = await enterCode(app, sandbox, '12900010001')
  // The code was sent to the number ending in 0001, so with another number in the field it has to
  // be refused.
  await field(app, '手机号').fill('12900017777')
  await app.button('绑定').click()
  await app.shows('验证码错误')
  // The refused code stays in its field. Only the right number has to be put back, and the same
  // code is then accepted.
  await expect(field(app, '验证码')).toHaveValue(code)
  await expect(app.text('验证码错误')).toHaveCount(0)
  await field(app, '手机号').fill('12900010001')
  await app.button('绑定').click()
  await app.answer('12900010001已绑定账号teacher(教师)，', '继续绑定')
  await app.shows('您已成功绑定手机!')
  await app.back()
  await app.tab('个人中心').click()

  await (
    await app.inside()
  ).evaluate(({ QorRouter }) => {
    // A function can't be passed into the page from the test, so this one is made inside it. The
    // page for changing the phone gets it as its argument.
    const done = () => QorRouter.popToPage('/TabPage')
    // `void` lets the evaluation end without waiting for the navigation.
    void QorRouter.jumpToPageWithNavigator('/ChangePhonePage', { arguments: done })
  })
  // The old number has to prove itself first; the new one gets its own code on the next page.
  await enterCode(app, sandbox, '12900010001')
  await app.button('下一步').click()
  await field(app, '手机号').fill('12900017777')
  await enterCode(app, sandbox, '12900017777')
  await app.button('确定更换').click()
  await app.shows('您已成功更换绑定手机!')
  await app.back()

  await app.button('手机号 129****7777').click()
  await app.button('解绑').click()
  await app.answer('确定解除与手机号(129****7777)的绑定?', '解绑')
  await app.shows('未绑定')
  // The server has to have forgotten the number too, not only the page.
  expect(sandbox.state.account('nophone').phoneNumber).toBe('')
})

test('the settings clear the caches and nothing else; a cancellation is taken back', async ({
  app,
  school,
}) => {
  await app.startAt('个人中心')
  const inside = await app.inside()
  // Lays down one cached picture, one draft and one preference, and returns the paths of all other
  // files as what must survive.
  const kept = await inside.evaluate(async ({ host }) => {
    const { files, drafts, preferences } = host()
    const { storage } = await files.roots()
    await files.write(`${storage}/teacher/ZVImageDir/a.jpg`, new Blob([new Uint8Array(3072)]))
    await drafts.set('classwork_ink_v2:1', 'ink')
    await preferences.set('classwork_marking_setting_v1:1', 'keys')
    return (await files.list('')).map(({ path }) => path).filter((path) => !path.endsWith('a.jpg'))
  })
  await app.button('设置').click()
  // The picture has 3072 bytes, which is 3 KB; the draft and the preference aren't counted as
  // cache.
  await app.button('清除缓存 3KB').click()
  await app.answer('确定清除缓存?', '清除')
  await app.shows('0B')
  const left = await inside.evaluate(async ({ host }) => [
    await host().drafts.get('classwork_ink_v2:1'),
    await host().preferences.get('classwork_marking_setting_v1:1'),
    ...(await host().files.list('')).map(({ path }) => path),
  ])
  // With an empty list the next check would say nothing about files.
  expect(kept).not.toEqual([])
  expect(left).toEqual(expect.arrayContaining(['ink', 'keys', ...kept]))

  await app.button('版本更新 V1.0.0').click()
  await app.shows('当前已是最新版本')
  // The newest version is now above the installed 1.0.0, so the same button offers an update
  // instead.
  await school.newestVersion({ version: '1.2.0' })
  await expect(app.text('当前已是最新版本')).toHaveCount(0)
  await app.button('版本更新 V1.0.0').click()
  await app.answer('发现新版本', '稍后更新')
  // Put back, so that the newest version equals the installed one for the logins that follow.
  await school.newestVersion({ version: '1.0.0' })

  await app.button('账号注销').click()
  await app.shows('账号/手机号：129****0001', '角色：教师')
  await app.button('仍要注销').click()
  await app.answer('确定要注销当前账号吗?', '注销')
  await app.shows('账号注销中')
  await app.back()
  await app.button('返回登录页').click()
  await app.logIn('teacher')
  // A login during the period of grace is met by this notice, and from there the account can be
  // restored.
  await app.answer('注销安全保护期', '查看详情')
  await app.button('恢复账号').click()
  await app.shows('账号恢复成功')
  await expect(app.text('账号注销中')).toHaveCount(0)
  await app.logIn('teacher')
  await expect(app.tab('个人中心')).toBeVisible()
})
