/*
 * Runs the screen's state against the real page script, with two event targets standing for the
 * app's window and the page's. Messages cross between them synchronously, so what a handler does
 * at once can be checked on the next line, while anything that asks the server needs `settle`
 * first. Each test gets a new window, so screens of earlier tests don't hear its messages.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { kind } from '../../json/qor_model'
import { QorUser } from '../../model/qor_user'
import { FakeSchool, openedWith, stack } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { bridgeScript } from './bridge_script'
import { CommonWebViewState } from './common_web_view_state'
import pageSource from './js_bridge_page.js?raw'
import { runInNewContext } from 'node:vm'

const appOrigin = 'https://school.test'
const webOrigin = 'https://h5.localhost'

interface PageBridge {
  callHandler(name: string, data?: unknown, callback?: (response: string) => void): void
  registerHandler(name: string, handler: () => void): void
}

let school: FakeSchool
let app: EventTarget
beforeEach(() => {
  school = new FakeSchool()
  app = new EventTarget()
  vi.stubGlobal('window', app)
  vi.stubGlobal('location', new URL(appOrigin))
})

const post = (to: EventTarget, message: { source: unknown; origin: string; data: unknown }) =>
  to.dispatchEvent(Object.assign(new Event('message'), message))

/** The screen in landscape, and a page in its frame that runs the bridge's real script twice. */
function openPage() {
  const life = screenLife()
  const args = { url: '', orientation: 'landscape', analysis_source: true } as const
  // Closing ends the screen's life, so a test can read it from `life.signal`.
  const state = new CommonWebViewState(args, () => life.abort())
  state.open(life.signal)
  const page = new EventTarget()
  // `parent` and `frame` name each other as the source of their messages. That works because each
  // looks the other up only when it posts, after both exist.
  const parent = {
    postMessage: (data: unknown) => post(app, { source: frame, origin: webOrigin, data }),
  }
  const frame = {
    postMessage: (data: unknown) => post(page, { source: parent, origin: appOrigin, data }),
  }
  const world = {
    window: {} as { WebViewJavascriptBridge: PageBridge },
    document: new EventTarget(),
    location: { reload: vi.fn() },
    addEventListener: page.addEventListener.bind(page),
    parent,
    Event,
  }
  // The semicolon keeps the two copies apart: the script ends in a call and begins with a bracket,
  // so without it the second copy would be read as an argument to the first one's result.
  runInNewContext(`${bridgeScript(pageSource, [appOrigin])};`.repeat(2), world)
  // The same object that is the source of the page's messages; the bridge tells its page from
  // other frames by it.
  state.bridge.loadJs(frame)
  return { state, life, page: world.window.WebViewJavascriptBridge, location: world.location }
}

test('a response arrives unchanged, and the back button stops the media', () => {
  const { state, life, page } = openPage()
  const text = String.raw`' \ $' %27 "`
  const heard: string[] = []
  state.bridge.registerHandler('echo', kind.text, (data, respond) => respond(data))
  page.callHandler('echo', text, (response) => heard.push(response))
  page.callHandler('echo', undefined, (response) => heard.push(response))
  page.registerHandler('stopMediaPlay', () => heard.push('stopped'))
  state.back()
  // Each answer comes once although the script ran twice. It arrives as JSON, and data left out is
  // echoed as an empty text.
  expect(heard).toEqual([JSON.stringify(text), '""', 'stopped'])
  expect(life.signal.aborted).toBe(true)
})

test('wrong data, another frame and a closed screen change nothing', async () => {
  const { life, page } = openPage()
  // A token wrapped in JSON quotes is taken without them; the object in the next call is refused
  // and leaves it standing.
  page.callHandler('nativeRefreshToken', '"new"')
  page.callHandler('nativeRefreshToken', { token: 'wrong' })
  // "x" is no number, so no request goes out.
  page.callHandler('nativeVideoIdPlay', { homeworkId: 'x', videoId: 'v' })
  page.callHandler('nativeVideoPlay', 'text')
  const json = '{"handlerName":"nativeRefreshToken","data":"other"}'
  // The origin is right and the message well formed; the foreign source alone must stop it.
  post(app, { source: {}, origin: webOrigin, data: { bridge: 'message', json } })
  life.abort()
  // The life has ended, so this token must not replace "new".
  page.callHandler('nativeRefreshToken', 'late')
  await settle()
  expect([QorUser.instance.authtoken, school.names, stack()]).toEqual(['new', [], ['/MyHomePage']])
  expect(school.device.calls).toContainEqual({
    method: 'refreshToken',
    argument: { newToken: 'new' },
  })
})

test('the players get their arguments, and a double tap opens one', async () => {
  const { page, location } = openPage()
  // The number 7 reaches the player as text, and `backNeedPortraitUp` is false because this screen
  // is in landscape itself.
  page.callHandler('nativeVideoPlay', { source: 'a.mp4', videoId: 7 })
  expect(openedWith('/QorViedoPage')).toEqual({
    videoUrl: 'a.mp4',
    videoId: '7',
    backNeedPortraitUp: false,
  })
  school.reply('vodVideoPlanVO', [{ videoId: 'v' }])
  // Two calls before any answer stand for the double tap. The second also shows that an empty
  // question is sent as "0".
  for (const questionId of ['3', '']) {
    page.callHandler('nativeVideoIdPlay', { homeworkId: 5, questionId, videoId: 'v' })
  }
  await settle()
  expect(school.requests('vodVideoPlanVO').at(-1)).toEqual({
    homeworkId: ['5'],
    questionId: ['0'],
    analysisSource: ['true'],
  })
  // The home page, the first player and one full-screen player.
  expect(stack()).toHaveLength(3)
  const player = openedWith('/fullScreenVideoPage')
  expect(player).toMatchObject({ selectedVideoID: 'v', resultDic: [{ videoId: 'v' }] })
  // Leaving the player loads the web page again.
  player.routerBackAction?.()
  expect(location.reload).toHaveBeenCalledOnce()
})
