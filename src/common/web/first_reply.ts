const patience = 15_000

/**
 * What answers at an address, without what it would send. A server of another origin says only that
 * it is there. Undefined when nothing answers in time.
 */
export async function firstReply(url: string, signal: AbortSignal): Promise<Response | undefined> {
  const asking = new AbortController()
  const inTime = AbortSignal.any([signal, asking.signal, AbortSignal.timeout(patience)])
  try {
    // a kept answer would serve a later request that may read it, and name no origin that may
    return await fetch(url, { mode: 'no-cors', cache: 'no-store', signal: inTime })
  } catch {
    return undefined
  } finally {
    asking.abort()
  }
}
