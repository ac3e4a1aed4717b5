import { ZVNetConfig } from '../zv_net_config'
import type { ZVNetSender } from '../zv_net_sender'

const patience = 5000

/**
 * Tells whoever connects a school why a request got no usable answer; the user reads one text for
 * all reasons. A native host has the console in its own log. No query, header or body goes there.
 */
export function logNoAnswer({ requestType, path }: ZVNetSender, reason: string): void {
  const [place = ''] = path.split('?')
  // oxlint-disable-next-line no-console -- and no warning: a teacher's network is often away
  console.info(`${requestType} ${ZVNetConfig.instance.hostList[0]}${place}: ${reason}`)
}

/** Why `fetch` has thrown. The browser hides from the app whether it was its origin. */
export async function reasonOf(error: unknown): Promise<string> {
  const name = error instanceof Error ? error.name : ''
  if (name === 'TimeoutError') return 'no answer in time'
  const own = globalThis.location?.origin
  if (own === undefined || !(await answersOthers(own))) return 'the server was not reached'
  return `blocked by the browser: the server answers, but its CORS headers don't allow ${own} this request`
}

/** Whether the API is on another origin and answers a request that needs no permission. */
async function answersOthers(own: string): Promise<boolean> {
  const { href, origin } = new URL(ZVNetConfig.instance.hostList[0] ?? '', own)
  if (origin === own) return false
  try {
    const signal = AbortSignal.timeout(patience)
    await fetch(href, { mode: 'no-cors', credentials: 'omit', cache: 'no-store', signal })
    return true
  } catch {
    return false
  }
}
