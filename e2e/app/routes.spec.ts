import { test } from '../fixtures'

test('a screen whose code does not come can be tried again, and gets its arguments', async ({
  app,
}) => {
  await app.start()
  await app.page.route('**/assets/qor_common_web-*.js', (route) => route.abort())
  await app.openRoute('/QorCommonWeb', { title: '使用帮助', url: 'h5/help' })
  await app.shows('重新加载')
  await app.page.unrouteAll()
  await app.button('重新加载').click()
  await app.shows('使用帮助')
})
