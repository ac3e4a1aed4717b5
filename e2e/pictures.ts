// `npm run pictures`: every built screen on a phone and on a tablet, side by side on one page.
import { mkdirSync, rmSync, writeFileSync } from 'node:fs'
import { startSandbox } from '../sandbox/start_sandbox'
import { openBrowser, phone, tablet } from './fixtures'
import { App } from './pages/app'
import { MarkingScreen } from './pages/marking_screen'

/** A new screen is one line: its name and the way to it from an app that has just been opened. */
const screens: Record<string, (app: App) => Promise<unknown>> = {
  launch: (app) => app.open(),
  policy: async (app) => {
    await app.open()
    await app.alert('隐私政策').waitFor()
  },
  login: async (app) => {
    await app.open()
    await app.acceptPolicy()
    await app.button('登录').waitFor()
  },
  'login, remembered accounts': async (app) => {
    // Starts logged in and then logs out, so that the login has an earlier account to list.
    await app.start()
    await app.tab('个人中心').click()
    await app.button('退出登录').click()
    await app.alert('确定退出').getByRole('button', { name: '确定' }).click()
    await app.button('最近登录').click()
  },
  'home, learning analysis': (app) => app.start(),
  'exam tasks': (app) => openTab(app, '考试阅卷'),
  'exam classes': async (app) => {
    await openTab(app, '考试阅卷')
    await app.button('班级列表').click()
  },
  'exam filter': async (app) => {
    await openTab(app, '考试阅卷')
    await app.button('筛选').click()
  },
  'marking, keypad': async (app) => {
    const screen = await openQuestion(app, '12')
    await app.button('打分板').click()
    await screen.type('4')
  },
  'marking, columns': async (app) => (await openQuestion(app, '13')).give('2'),
  'marking, click marks': async (app) => {
    const screen = await openQuestion(app, '12')
    await screen.set('点击打分')
    await screen.give('+2')
    await screen.board.click()
  },
  'marking, batch': async (app) => (await openQuestion(app, '12')).set('批量批阅'),
  'marking, upright': async (app) => (await openQuestion(app, '19')).set('竖屏'),
  'marking, arbitration': (app) => MarkingScreen.open(app, '仲裁'),
  'marking, problem paper': (app) => MarkingScreen.open(app, '问题卷处理'),
  'marking, settings': async (app) => {
    await openQuestion(app, '12')
    await app.button('设置').click()
  },
  'marking, questions': async (app) => (await MarkingScreen.open(app)).title.click(),
  'user centre': (app) => openTab(app, '个人中心'),
  'user centre, specialist': (app) => openTab(app, '个人中心', 'operator'),
  'switch school': async (app) => {
    await openTab(app, '个人中心')
    await app.button('切换学校').click()
  },
  'not open yet': async (app) => {
    await openTab(app, '个人中心')
    await app.button('设置').click()
  },
}

/**
 * `open` returns when the first answer of the newest paper is there and nothing is loading;
 * `chooseQuestion` then picks from the sheet and waits for the new answer in the same way.
 */
async function openQuestion(app: App, name: string): Promise<MarkingScreen> {
  const screen = await MarkingScreen.open(app)
  await screen.chooseQuestion(name)
  return screen
}

/**
 * Without `account` the default of `app.start` applies.
 */
async function openTab(app: App, name: string, account?: string): Promise<void> {
  await app.start(account)
  await app.tab(name).click()
}

const sizes = { phone, tablet }
const folder = 'pictures'
/**
 * The first two arguments are the runtime and the script; the rest are words that select screens
 * by a part of their name, with case counting.
 */
const chosen = process.argv.slice(2)
/**
 * One job for each pair of screen and device. The word "login" selects two screens, "login" and
 * "login, remembered accounts", and so gives four jobs.
 */
const jobs = Object.entries(screens)
  .filter(([name]) => chosen.length === 0 || chosen.some((word) => name.includes(word)))
  .flatMap(([name, open]) => Object.keys(sizes).map((device) => ({ name, open, device })))

// `force` keeps a first run from failing when there is no folder yet. The removal has to come
// first, because `mkdirSync` throws if the folder exists.
rmSync(folder, { recursive: true, force: true })
mkdirSync(folder)
/**
 * Has to stand above the start of the loops: the functions below are hoisted, but a `let` can't be
 * used before its own line has run.
 */
let failures = 0
// Six loops share the one queue; the numbers only set how many there are, and `work` ignores them.
await Promise.all([1, 2, 3, 4, 5, 6].map(work))
writeFileSync(`${folder}/index.html`, overview())
console.log(`${Object.keys(screens).length} screens: ${folder}/index.html`)
// The exit code tells a calling script whether a screen could not be reached, although the page of
// pictures is written either way.
process.exit(failures > 0 ? 1 : 0)

async function work(): Promise<void> {
  // `shift` takes a job off the queue with no `await` in between, so no two loops get the same
  // one. An empty queue gives undefined, which ends the loop.
  for (let job = jobs.shift(); job; job = jobs.shift()) await take(job)
}

async function take({ name, open, device }: (typeof jobs)[number]): Promise<void> {
  // Each job has a sandbox of its own, so what one way changes doesn't show in another's picture.
  // Port 0 lets the system pick a free port, which six at a time need.
  const sandbox = await startSandbox({ port: 0, mode: 'built' })
  const { context, close } = await openBrowser(sizes[device as keyof typeof sizes], {
    deviceScaleFactor: 2,
  })
  const page = context.pages()[0] ?? (await context.newPage())
  page.setDefaultTimeout(15_000)
  try {
    await open(new App(page, sandbox.url))
    // the ways in take 300 ms; requests that a screen sends on opening are answered by then
    await page.waitForTimeout(900)
  } catch (error) {
    // A failed way is counted and named, but doesn't stop the other jobs.
    failures++
    console.error(`${name} on a ${device}: ${String(error)}`)
  }
  // Stands after the `catch`, so a failed way leaves a picture too, of the point where it got
  // stuck.
  await page.screenshot({ path: `${folder}/${file(name, device)}` })
  await close()
  await sandbox.close()
}

function file(name: string, device: string): string {
  // A run of other characters becomes one hyphen: "login, remembered accounts" on a phone gives
  // "login-remembered-accounts.phone.png". Names that differ only in such characters would share a
  // file.
  return `${name.replace(/\W+/g, '-')}.${device}.png`
}

function overview(): string {
  // Uses the same `file` as `take`, so that the links match the names on disk.
  const rows = Object.keys(screens).map(
    (name) =>
      `<h2>${name}</h2><img src="${file(name, 'phone')}" height="600"> <img src="${file(name, 'tablet')}" height="600">`,
  )
  return `<!doctype html><meta charset="utf-8"><style>body{font:14px sans-serif;background:#ddd}img{box-shadow:0 1px 6px #0004}</style>${rows.join('')}`
}
