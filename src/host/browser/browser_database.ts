const storeName = 'values'
const noReason = new Error('The browser gave no reason.')

/** Values under keys in one of the browser's databases. A call completes when its result is final. */
export class BrowserDatabase {
  private readonly name: string

  constructor(name: string) {
    this.name = name
  }

  get<T>(key: string): Promise<T | undefined> {
    return this.inStore<T | undefined>('readonly', (store) => store.get(key))
  }

  async set(key: string, value: unknown): Promise<void> {
    await this.inStore('readwrite', (store) => store.put(value, key))
  }

  async remove(key: string): Promise<void> {
    await this.inStore('readwrite', (store) => store.delete(key))
  }

  private async inStore<T>(
    mode: IDBTransactionMode,
    ask: (store: IDBObjectStore) => IDBRequest<T>,
  ): Promise<T> {
    const database = await this.open()
    try {
      return await new Promise((resolve, reject) => {
        const transaction = database.transaction(storeName, mode)
        const request = ask(transaction.objectStore(storeName))
        transaction.addEventListener('complete', () => resolve(request.result))
        transaction.addEventListener('abort', () => reject(transaction.error ?? noReason))
        // A page that is left before the request has answered must not take the change back. A read
        // must wait: committed, it would complete before a long value has come from the disk.
        if (mode === 'readwrite') transaction.commit()
      })
    } finally {
      database.close()
    }
  }

  private open(): Promise<IDBDatabase> {
    return new Promise((resolve, reject) => {
      const opening = indexedDB.open(this.name)
      opening.addEventListener('upgradeneeded', () => opening.result.createObjectStore(storeName))
      opening.addEventListener('success', () => resolve(opening.result))
      opening.addEventListener('error', () => reject(opening.error ?? noReason))
    })
  }
}
