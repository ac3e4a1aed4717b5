import type { HostSecureStorage } from '../host'

const cipher = 'AES-GCM'
const storeName = 'values'
const keyPlace = 'key'
const noReason = new Error('The browser gave no reason.')

interface Sealed {
  iv: Uint8Array<ArrayBuffer>
  data: ArrayBuffer
}

/** Values encrypted under a key that never leaves the browser. Both lie in its database. */
export class BrowserSecureStorage implements HostSecureStorage {
  private key: Promise<CryptoKey> | undefined

  async get(name: string): Promise<string | undefined> {
    try {
      const sealed = await inStore<Sealed | undefined>('readonly', (store) =>
        store.get(place(name)),
      )
      if (!sealed) return undefined
      const key = await this.openKey()
      const data = await crypto.subtle.decrypt({ name: cipher, iv: sealed.iv }, key, sealed.data)
      return new TextDecoder().decode(data)
    } catch {
      return undefined
    }
  }

  async set(name: string, value: string): Promise<void> {
    const key = await this.openKey()
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const text = new TextEncoder().encode(value)
    const sealed: Sealed = {
      iv,
      data: await crypto.subtle.encrypt({ name: cipher, iv }, key, text),
    }
    await inStore('readwrite', (store) => store.put(sealed, place(name)))
  }

  async remove(name: string): Promise<void> {
    await inStore('readwrite', (store) => store.delete(place(name)))
  }

  /** One key for all, made at the first use; two values stored at once must not make two. */
  private openKey(): Promise<CryptoKey> {
    this.key ??= loadKey()
    return this.key
  }
}

function place(name: string): string {
  return `value:${name}`
}

async function loadKey(): Promise<CryptoKey> {
  const known = await inStore<CryptoKey | undefined>('readonly', (store) => store.get(keyPlace))
  if (known) return known
  const key = await crypto.subtle.generateKey({ name: cipher, length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  await inStore('readwrite', (store) => store.put(key, keyPlace))
  return key
}

/** Makes one request to the database and completes when its result is final. */
async function inStore<T>(
  mode: IDBTransactionMode,
  ask: (store: IDBObjectStore) => IDBRequest<T>,
): Promise<T> {
  const database = await openDatabase()
  try {
    return await new Promise((resolve, reject) => {
      const transaction = database.transaction(storeName, mode)
      const request = ask(transaction.objectStore(storeName))
      transaction.addEventListener('complete', () => resolve(request.result))
      transaction.addEventListener('abort', () => reject(transaction.error ?? noReason))
    })
  } finally {
    database.close()
  }
}

function openDatabase(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('secure storage')
    opening.addEventListener('upgradeneeded', () => opening.result.createObjectStore(storeName))
    opening.addEventListener('success', () => resolve(opening.result))
    opening.addEventListener('error', () => reject(opening.error ?? noReason))
  })
}
