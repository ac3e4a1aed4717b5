import { hmac } from '@noble/hashes/hmac.js'
import { sha1 } from '@noble/hashes/legacy.js'
import { utf8ToBytes } from '@noble/hashes/utils.js'

export type OssHeaders = Record<string, string>

interface Credentials {
  accessKeyId: string
  accessKeySecret: string
  securityToken: string
}

/** How far the device's clock is behind the storage's, in milliseconds, as far as that has told. */
let lag = 0

/** The storage's present time, in milliseconds since 1970. */
export function storageTime(): number {
  return Date.now() + lag
}

/** Whether this refusal tells the storage's time: what it refuses is a device clock that is off. */
export function learnStorageTime(refusal: string): boolean {
  const time = Date.parse(/<ServerTime>(.*?)</.exec(refusal)?.[1] ?? '')
  if (Number.isNaN(time)) return false
  lag = time - Date.now()
  return true
}

/** Temporary credentials for the object storage. */
export class Auth {
  private readonly credentials: Credentials

  constructor(credentials: Credentials) {
    this.credentials = credentials
  }

  /** The headers of a PUT, with those that prove who sends it. `resource`: "/bucket/key". */
  sign(headers: OssHeaders, resource: string): OssHeaders {
    const { accessKeyId, accessKeySecret, securityToken } = this.credentials
    const date = new Date(storageTime()).toUTCString()
    const dated: OssHeaders = {
      ...headers,
      // a page can't set the plain date header
      'x-oss-date': date,
      'x-oss-security-token': securityToken,
    }
    const canonical = Object.keys(dated)
      .filter((name) => name.startsWith('x-oss-'))
      .toSorted()
      .map((name) => `${name}:${dated[name]}`)
    const noDigest = ''
    const text = ['PUT', noDigest, headers['content-type'], date, ...canonical, resource].join('\n')
    return { ...dated, Authorization: `OSS ${accessKeyId}:${hmacSign(accessKeySecret, text)}` }
  }
}

function hmacSign(key: string, text: string): string {
  const digest = hmac(sha1, utf8ToBytes(key), utf8ToBytes(text))
  return btoa(String.fromCharCode(...digest))
}
