import { hmac } from '@noble/hashes/hmac.js'
import { sha1 } from '@noble/hashes/legacy.js'
import { utf8ToBytes } from '@noble/hashes/utils.js'

export type OssHeaders = Record<string, string>

interface Credentials {
  accessKeyId: string
  accessKeySecret: string
  securityToken: string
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
    const date = new Date().toUTCString()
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
