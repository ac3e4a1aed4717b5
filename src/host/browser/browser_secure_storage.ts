/*
 * Encrypts texts with AES-GCM and keeps them in a browser database, next to the key that opens
 * them. Writing and reading both wait for `openKey`, which finds the stored key or makes one. A
 * read then needs the IV that was stored with the data.
 */
import type { HostSecureStorage } from '../host'
import { BrowserDatabase } from './browser_database'

const cipher = 'AES-GCM'
const keyPlace = 'key'
const database = new BrowserDatabase('secure storage')

interface Sealed {
  iv: Uint8Array<ArrayBuffer>
  data: ArrayBuffer
}

/** Values encrypted under a key that never leaves the browser. Both lie in its database. */
export class BrowserSecureStorage implements HostSecureStorage {
  private key: Promise<CryptoKey> | undefined

  async get(name: string): Promise<string | undefined> {
    try {
      const sealed = await database.get<Sealed>(place(name))
      if (!sealed) return undefined
      const key = await this.openKey()
      const data = await crypto.subtle.decrypt({ name: cipher, iv: sealed.iv }, key, sealed.data)
      return new TextDecoder().decode(data)
    } catch {
      // A failed decryption or key load looks to the caller like a value that was never stored.
      return undefined
    }
  }

  async set(name: string, value: string): Promise<void> {
    const key = await this.openKey()
    // GCM must not meet the same IV twice under one key, so each write draws a new one.
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const text = new TextEncoder().encode(value)
    const sealed: Sealed = {
      iv,
      data: await crypto.subtle.encrypt({ name: cipher, iv }, key, text),
    }
    await database.set(place(name), sealed)
  }

  async remove(name: string): Promise<void> {
    await database.remove(place(name))
  }

  /** One key for all, made at the first use; two values stored at once must not make two. */
  private openKey(): Promise<CryptoKey> {
    // The promise is kept, not its result, so a call during the loading shares it.
    this.key ??= loadKey()
    return this.key
  }
}

function place(name: string): string {
  // The prefix keeps a value named "key" at `value:key`, clear of `keyPlace`.
  return `value:${name}`
}

async function loadKey(): Promise<CryptoKey> {
  const known = await database.get<CryptoKey>(keyPlace)
  if (known) return known
  // `false` makes the key unextractable: scripts can use it, but not export its bytes.
  const key = await crypto.subtle.generateKey({ name: cipher, length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  await database.set(keyPlace, key)
  return key
}
