import { ZVConfirm } from '../kit/alerts/zv_confirm'
import { ZVToast } from '../kit/feedback/zv_toast'
import { Once } from '../kit/life/once'
import { hasUnsentWork } from '../kit/life/unsent_work'

/** A screen waits for the answer before it offers another try. */
const patience = 5000

/** The errors of screens, which say by themselves what is wrong. */
const told = new WeakSet<Error>()
/** One screen may miss several files at once. */
const asking = new Once()

export function toldByScreen(error: Error): never {
  told.add(error)
  throw error
}

/** Tells it also when other code has gone: a player, a picture's editor. */
export function followMissingCode(): void {
  window.addEventListener('vite:preloadError', ({ payload }) => void tellOf(payload))
}

async function tellOf(error: Error): Promise<void> {
  if ((await buildOnServer()) !== 'newer' || told.has(error)) return
  if (hasUnsentWork()) ZVToast.show('应用已更新，请先提交未完成的内容，再重新打开')
  else if (await asking.run(askToStart)) startAnew()
}

function askToStart(): Promise<boolean> {
  return ZVConfirm.ask({ message: '应用已更新，请重新打开', left: '稍后', right: '重新打开' })
}

/** Beside a `newer` build, the files of this one may be gone. `unknown`: the server can't be asked. */
export async function buildOnServer(): Promise<'newer' | 'same' | 'unknown'> {
  try {
    // the browser keeps this answer, so that a new start does not get the old page again
    const signal = AbortSignal.timeout(patience)
    const reply = await fetch(location.pathname, { cache: 'reload', signal })
    const page = new DOMParser().parseFromString(await reply.text(), 'text/html')
    const entry = entryOf(page)
    if (entry === undefined) return 'unknown'
    return entry === entryOf(document) ? 'same' : 'newer'
  } catch {
    return 'unknown'
  }
}

/** The page around the app, if there is one, loads anew too. */
export function startAnew(): void {
  parent.location.reload()
}

/** The address of the program, which is another one in each build. */
function entryOf(page: Document): string | undefined {
  return page.querySelector('script[type=module][src]')?.getAttribute('src') ?? undefined
}
