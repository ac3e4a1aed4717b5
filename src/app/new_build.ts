import { quietErrors } from '../host/services/lazy_service'
import { ZVConfirm } from '../kit/alerts/zv_confirm'
import { ZVToast } from '../kit/feedback/zv_toast'
import { Once } from '../kit/life/once'
import { hasUnsentWork } from '../kit/life/unsent_work'

/** A screen waits for the answer before it offers another try. */
const patience = 5000

/** Why code comes only with a new start of the app. */
export const startReasons: Record<string, string> = {
  outdated: '应用已更新',
  spoilt: '应用未能完整加载',
}

/** One screen may miss several files at once. */
const asking = new Once()

/** Tells it also when other code has gone: a player, a picture's editor. */
export function followMissingCode(): void {
  window.addEventListener('vite:preloadError', ({ payload }) => void tellOf(payload))
}

async function tellOf(error: Error): Promise<void> {
  const reason = startReasons[await whyMissing(() => comesNow(error))]
  if (!reason || quietErrors.has(error)) return
  if (hasUnsentWork()) ZVToast.show(`${reason}，请先提交未完成的内容，再重新打开`)
  else if (await asking.run(() => askToStart(reason))) startAnew()
}

function askToStart(reason: string): Promise<boolean> {
  return ZVConfirm.ask({ message: `${reason}，请重新打开`, left: '稍后', right: '重新打开' })
}

/** The browser's error names the program file. Any other is always fetched again. */
async function comesNow({ message }: Error): Promise<boolean> {
  const [address] = /https?:\S+\.js$/.exec(message) ?? []
  return (
    !address ||
    import(/* @vite-ignore */ address).then(
      () => true,
      () => false,
    )
  )
}

/** Of code that has not come. `failed`: another try may help. */
export async function whyMissing(
  comesNow: () => Promise<boolean>,
): Promise<'failed' | 'outdated' | 'spoilt'> {
  const build = await buildOnServer()
  if (build !== 'same') return build === 'newer' ? 'outdated' : 'failed'
  // Chromium 109 never fetches a file again that has failed once
  return (await comesNow()) ? 'failed' : 'spoilt'
}

/** Beside a `newer` build, the files of this one may be gone. `unknown`: the server can't be asked. */
async function buildOnServer(): Promise<'newer' | 'same' | 'unknown'> {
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
