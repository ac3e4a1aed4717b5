import type { Calls, IncomingCalls, MethodChannel } from './host'

/**
 * A method channel over any way of reaching the host. Incoming calls go by their method's name to
 * the handlers that live at that moment; a screen removes only its own.
 */
export class HostChannel<Out extends Calls, In extends IncomingCalls> implements MethodChannel<
  Out,
  In
> {
  private readonly handlers = new Map<string, Set<(argument: unknown) => void>>()
  private readonly kept = new Map<string, unknown[]>()
  private readonly send: (method: string, argument: unknown) => Promise<unknown>

  constructor(send: (method: string, argument: unknown) => Promise<unknown>) {
    this.send = send
  }

  invoke<M extends keyof Out & string>(
    method: M,
    ...argument: undefined extends Out[M]['argument'] ? [] : [Out[M]['argument']]
  ): Promise<Out[M]['answer']> {
    const answer = this.send(method, argument[0])
    // a notice waits for no answer, and a host that doesn't know it is no fault of the app
    answer.catch(() => {})
    return answer
  }

  on<M extends keyof In & string>(
    method: M,
    handler: (argument: In[M]) => void,
    signal: AbortSignal,
  ): void {
    if (signal.aborted) return
    const own = (argument: unknown) => handler(argument as In[M])
    const handlers = this.handlers.get(method) ?? new Set()
    this.handlers.set(method, handlers.add(own))
    signal.addEventListener('abort', () => handlers.delete(own))
    for (const argument of this.kept.get(method) ?? []) {
      queueMicrotask(() => signal.aborted || own(argument))
    }
    this.kept.delete(method)
  }

  keepForNext(method: keyof In & string): void {
    this.kept.set(method, [])
  }

  /** A call from the host. A method without a handler is ignored, unless it is kept. */
  receive(method: string, argument?: unknown): void {
    this.kept.get(method)?.push(argument)
    for (const handler of this.handlers.get(method) ?? []) handler(argument)
  }
}
