import { hostButtons } from '../../sandbox/host_page/host_buttons'
import type { Row } from '../rows'
import { lendFingers } from './fingers'
import type { Visit } from './visit'
import { Walk } from './walk'

/** Answers its faults, and prints what a person has to judge. */
export type Walker = (visit: Visit) => Promise<string[]>

const parts = ['考试阅卷', '作业批改', '练习批改', '学情分析', '个人中心', 'host']

/** For each account, a walk under each tab of the home view and one through what the host opens. */
export const walks: Row<Walker>[] = ['teacher', 'operator', 'manager'].flatMap((account) =>
  parts.map((part) => ({
    feature: 'walk',
    name: `${account}/${part}`,
    entry: (visit) => walkThrough(visit, account, part),
  })),
)

async function walkThrough(visit: Visit, account: string, part: string): Promise<string[]> {
  const { app } = visit
  await app.page.addInitScript(lendFingers)
  app.page.on('filechooser', (chooser) => void chooser.setFiles('docs/homework.jpg'))
  await app.open()
  await app.acceptPolicy()
  await app.logIn(account)
  await app.tab(part === 'host' ? '个人中心' : part).click()
  await visit.settle()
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
  return lines(findings)
}

function lines(notes: Map<string, string>): string[] {
  return [...notes].map(([what, way]) => `${what}, after ${way}`)
}
