/*
 * Logs a teacher in at a school whose API lies on another origin than the app. Two refused logins
 * show the message and give the reason in the console; then the origin is let in, and an answer is
 * marked, saved and its ink stored.
 */
import { expect, test } from '../fixtures'
import { MarkingScreen } from '../pages/marking_screen'

// The first test environment has its API on an origin of its own, as most schools do.

test('a teacher logs in there and marks an answer with ink, once the school lets the app in', async ({
  app,
  sandbox,
  school,
}) => {
  const asked: string[] = []
  app.page.on('request', (request) => asked.push(request.url()))
  await app.open()
  await app.acceptPolicy()
  const inside = await app.inside()
  await inside.evaluate(({ QorEnvironment }) => {
    QorEnvironment.instance.currentEnv = 'test1'
  })

  // Kept as functions, because each refusal has to come after the loop has let the app's origin in
  // again.
  const refusals = [
    () => void (sandbox.state.appOrigin = 'https://another-app.test'),
    () => school.gateway('nnauth/user/login', 502),
  ]
  for (const refuse of refusals) {
    sandbox.state.appOrigin = sandbox.url
    await refuse()
    // The wait begins before the login, so a message that comes at once isn't missed.
    const reason = app.page.waitForEvent('console', (message) =>
      message.text().includes(`without CORS headers that allow ${sandbox.url}`),
    )
    await app.logIn('teacher')
    await app.shows('请检查您的网络连接')
    await reason
    // `splice(0)` empties the list, so each round sees its own error alone.
    expect(app.errors.splice(0)).toEqual([expect.stringContaining('blocked by CORS policy')])
  }

  sandbox.state.appOrigin = sandbox.url
  await app.logIn('teacher')
  const screen = new MarkingScreen(app)
  await screen.enter('批阅', '')
  await screen.chooseQuestion('12')
  await screen.draw()
  await screen.give('4')
  await screen.submit()
  await screen.shows('第12题（4/15）')
  const [save] = await school.requests('batch_save_marking_exception_info')
  const result = { stuScore: '4.0', markingDataUrl: expect.stringMatching(/\.json$/) }
  expect(save?.params).toMatchObject({ markingInfos: [result] })
  expect(await school.requests('PUT storage')).toMatchObject([{ code: '200' }])
  // No request may have gone to the API path on the app's own origin.
  expect(asked.filter((url) => url.startsWith(`${sandbox.url}/api/`))).toEqual([])
})
