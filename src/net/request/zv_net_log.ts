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
  if (isTimeout(error)) return 'no answer in time'
  const own = globalThis.location?.origin
  const api = own && new URL(ZVNetConfig.instance.hostList[0] ?? '', own)
  if (!api || api.origin === own) return 'the server was not reached'
  if (await answers(api.href)) {
    return `blocked by the browser: the server answers, but without CORS headers that allow ${own} this request (an error needs them too)`
  }
  return 'the server was not reached, or its Cross-Origin-Resource-Policy keeps other origins away'
}

/** Without any network a request fails at once: this one was on its way. */
export function isTimeout(error: unknown): boolean {
  return error instanceof Error && error.name === 'TimeoutError'
}

/** Whether anything answers a request that needs no permission. */
async function answers(address: string): Promise<boolean> {
  try {
    const signal = AbortSignal.timeout(patience)
    await fetch(address, { mode: 'no-cors', credentials: 'omit', cache: 'no-store', signal })
    return true
  } catch {
    return false
  }
}
