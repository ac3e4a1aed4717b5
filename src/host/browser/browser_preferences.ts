import type { HostPreferences, PreferenceValue } from '../host'

type TextStorage = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>

const prefix = 'preference:'

/** Written as JSON, so that a number comes back as a number and "1" as a text. */
export class BrowserPreferences implements HostPreferences {
  private readonly storage: TextStorage

  constructor(storage: TextStorage) {
    this.storage = storage
  }

  async get(key: string): Promise<PreferenceValue | undefined> {
    const text = this.storage.getItem(prefix + key)
    return text === null ? undefined : (JSON.parse(text) as PreferenceValue)
  }

  async set(key: string, value: PreferenceValue): Promise<void> {
    this.storage.setItem(prefix + key, JSON.stringify(value))
  }

  async remove(key: string): Promise<void> {
    this.storage.removeItem(prefix + key)
  }
}
