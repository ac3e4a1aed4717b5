/** Of missing code about which the user isn't asked. */
export const quietErrors = new WeakSet<Error>()

/** Catches the error of an `import` that nobody misses, or whose screen says by itself what is wrong. */
export function quietly(error: Error): never {
  quietErrors.add(error)
  throw error
}

type Service<T> = { [name in keyof T]: (...values: never[]) => Promise<unknown> }

/**
 * A service whose code is fetched in an idle moment or at its first call, so that the first screen
 * doesn't carry it, and no later one lacks it when the server has another build.
 * Every method of such a service answers with a promise. Calls keep their order.
 */
export function lazyService<T extends Service<T>>(load: () => Promise<T>): T {
  let loading: Promise<T> | undefined
  const loaded = () =>
    (loading ??= load().catch((error: unknown) => {
      loading = undefined
      throw error
    }))
  globalThis.requestIdleCallback?.(() => void loaded().catch((error) => quietErrors.add(error)))
  return new Proxy({} as T, {
    get(_target, name) {
      // or it would be taken for a promise
      if (name === 'then' || typeof name === 'symbol') return undefined
      return (...values: never[]) => {
        const answer = loaded().then((service) => service[name as keyof T](...values))
        // as on a channel: who doesn't wait for the answer need not catch its error
        answer.catch(() => {})
        return answer
      }
    },
  })
}
