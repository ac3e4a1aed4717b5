import { SandboxControl } from '../../sandbox/control_client'
import { hostButtons } from '../../sandbox/host_page/host_buttons'
import type { RequestRecord } from '../../sandbox/server/traffic'
import type { Sandbox } from '../../sandbox/start_sandbox'
import { QorJson } from '../../src/json/qor_json'
import type { Row } from '../rows'
import { lendFingers } from './fingers'
import type { Visit } from './visit'
import { silent, Walk } from './walk'

/** Answers its faults, and prints what a person has to judge. */
export type Walker = (visit: Visit, sandbox: Sandbox) => Promise<string[]>

const parts = ['考试阅卷', '作业批改', '练习批改', '学情分析', '个人中心', 'host']

/** For each account, a walk under each tab of the home view and one through what the host opens. */
export const walks: Row<Walker>[] = ['teacher', 'operator', 'manager'].flatMap((account) =>
  parts.map((part) => ({
    feature: 'walk',
    name: `${account}/${part}`,
    entry: (visit, { controlUrl }) =>
      walkThrough(visit, new SandboxControl(controlUrl), account, part),
  })),
)

async function walkThrough(
  visit: Visit,
  school: SandboxControl,
  account: string,
  part: string,
): Promise<string[]> {
  const { app } = visit
  await app.page.addInitScript(lendFingers)
  app.page.on('filechooser', (chooser) => void chooser.setFiles('docs/homework.jpg'))
  await app.open()
  await app.acceptPolicy()
  await app.logIn(account)
  await app.tab(part === 'host' ? '个人中心' : part).click()
  await visit.settle()
  await school.loseWrites()
  const walk = new Walk(visit)
  if (part !== 'host') await walk.explore([])
  for (const button of part === 'host' ? Object.values(hostButtons).flat() : []) {
    // that one shows a ring until the host sends more
    const waits = button.label.includes('等待')
    if ('route' in button && !waits)
      await walk.enter(button.label, () => app.hostOpens(button.label))
  }
  const { taps, screens, routes, remarks, findings } = walk
  const head = `${account}/${part}: ${taps} taps, ${screens.size} screens on ${[...routes].join(' ')}`
  console.log([head, ...lines(remarks)].join('\n    '))
  const requests = await school.requests()
  return [...lines(findings), ...refusedAgain(requests), ...keptBack(requests)]
}

/** What the app has offered again after the school had done it. */
function refusedAgain(requests: RequestRecord[]): string[] {
  return requests.flatMap((lost, at) => {
    const next = requests.slice(at + 1).find((one) => nameOf(one) === nameOf(lost))
    const isRefused = lost.isLost && next && !next.isMissed && next.code !== 'SUCCESS'
    return isRefused ? [`${lost.verb} ${lost.path} is offered again, and refused`] : []
  })
}

/** What the app takes for done because something else has changed the same data. */
function keptBack(requests: RequestRecord[]): string[] {
  return requests.flatMap((missed, at) => {
    const { isMissed, verb, path } = missed
    const isSentAgain = requests.slice(at + 1).some((one) => one.verb === verb && one.path === path)
    // what goes out twice by itself was done at the first time
    const before = requests[at - 1]
    const isRepeat = before?.isLost && nameOf(before) === nameOf(missed)
    return isMissed && !isSentAgain && !isRepeat && !silent.test(path)
      ? [`${verb} ${path} was not done, and is not sent again`]
      : []
  })
}

function nameOf({ verb, path, params }: RequestRecord): string {
  return QorJson.stringify([verb, path, params])
}

function lines(notes: Map<string, string>): string[] {
  return [...notes].map(([what, way]) => `${what}, after ${way}`)
}
