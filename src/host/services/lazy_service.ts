type Service<T> = { [name in keyof T]: (...values: never[]) => Promise<unknown> }

/**
 * A service whose code is fetched at its first call, so that the first screen doesn't carry it.
 * Every method of such a service answers with a promise. Calls keep their order.
 */
export function lazyService<T extends Service<T>>(load: () => Promise<T>): T {
  let loading: Promise<T> | undefined
  const loaded = () =>
    (loading ??= load().catch((error: unknown) => {
      loading = undefined
      throw error
    }))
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
