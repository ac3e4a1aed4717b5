const patience = 15_000

/**
 * What answers at an address, without what it would send. A server of another origin says only that
 * it is there. Undefined when nothing answers in time.
 */
export async function firstReply(url: string, signal: AbortSignal): Promise<Response | undefined> {
  const asking = new AbortController()
  const inTime = AbortSignal.any([signal, asking.signal, AbortSignal.timeout(patience)])
  try {
    // the browser would give a kept answer to the next request that has to read it, and then refuse that
    return await fetch(url, { mode: 'no-cors', cache: 'no-store', signal: inTime })
  } catch {
    return undefined
  } finally {
    asking.abort()
  }
}
