import { onEnd } from '../life/lifetime'

/** The base of everything that goes over the bus. */
export class ZVEvent {}

type EventClass<T extends ZVEvent> = abstract new (...values: never[]) => T

interface ZVSubscription {
  readonly type: EventClass<ZVEvent>
  readonly listener: (event: ZVEvent) => void
  readonly signal: AbortSignal
}

/**
 * The app-wide broadcast of typed events. Delivery is asynchronous: `fire` only queues the event,
 * so the firing code always runs on to its end before any listener.
 */
export class ZVEventBus {
  private static subscriptions: ZVSubscription[] = []

  static fire(event: ZVEvent): void {
    // those who subscribe after this call do not hear the event; those who cancel before it
    // is delivered do not either
    const hearers = ZVEventBus.subscriptions.filter((one) => event instanceof one.type)
    queueMicrotask(() => {
      for (const one of hearers) ZVEventBus.deliver(one, event)
    })
  }

  /** The listener hears the events of this class until the signal ends. */
  static on<T extends ZVEvent>(
    type: EventClass<T>,
    listener: (event: T) => void,
    signal: AbortSignal,
  ): void {
    const subscription = { type, listener: listener as (event: ZVEvent) => void, signal }
    ZVEventBus.subscriptions.push(subscription)
    onEnd(signal, () => {
      ZVEventBus.subscriptions = ZVEventBus.subscriptions.filter((one) => one !== subscription)
    })
  }

  /** One listener's error must not keep the event from the others. */
  private static deliver(subscription: ZVSubscription, event: ZVEvent): void {
    if (subscription.signal.aborted) return
    try {
      subscription.listener(event)
    } catch (error) {
      reportError(error)
    }
  }
}
