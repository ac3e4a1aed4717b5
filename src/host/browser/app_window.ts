const name = 'app window'
const patience = 8000

type Message = 'Is the app open?' | 'It is open here.' | 'Give it up.'

/**
 * The app's files can be open in one window of a browser only. A lock that lasts as long as the
 * page says which window that is.
 */
export class AppWindow {
  private static readonly others = new BroadcastChannel(name)

  /**
   * Completes with whether this window has the app. A page that is just being closed or loaded
   * again still has the lock for a moment, but answers no more.
   */
  static claim(): Promise<boolean> {
    const refusal = new AbortController()
    AppWindow.hear('It is open here.', () => refusal.abort())
    return AppWindow.waitForLock('Is the app open?', refusal)
  }

  /** Asks the other window to give the app up; completes with whether it did. */
  static takeOver(): Promise<boolean> {
    return AppWindow.waitForLock('Give it up.', new AbortController())
  }

  private static waitForLock(message: Message, refusal: AbortController): Promise<boolean> {
    const { signal } = refusal
    setTimeout(() => refusal.abort(), patience)
    return new Promise((resolve) => {
      const hold = async () => {
        if (signal.aborted) return
        AppWindow.hear('Is the app open?', () => AppWindow.say('It is open here.'))
        AppWindow.hear('Give it up.', () => parent.location.reload())
        resolve(true)
        await new Promise(() => {})
      }
      // Chromium may lose the abort of a request that it has only just got, and grants it one day
      signal.addEventListener('abort', () => resolve(false))
      navigator.locks.request(name, { signal }, hold).catch(() => resolve(false))
      AppWindow.say(message)
    })
  }

  private static say(message: Message): void {
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- that is for windows
    AppWindow.others.postMessage(message)
  }

  private static hear(message: Message, listener: () => void): void {
    AppWindow.others.addEventListener('message', ({ data }) => {
      if (data === message) listener()
    })
  }
}
