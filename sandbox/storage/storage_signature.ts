/*
 * Decides whether an upload may be stored, naming the first check that it fails. `findFault` finds
 * the grant by the key id in the `Authorization` header, then tests token, expiry, clock and
 * signature, and last whether the grant covers the path. `isSigned` rebuilds the signed text and
 * compares its HMAC with the given one.
 */
import { createHmac, timingSafeEqual } from 'node:crypto'
import type { Grant, ObjectStorage } from './object_storage'

const longestDelay = 15 * 60_000

/** Why an upload is refused; undefined when it carries a good signature for this object. */
export function findFault(
  storage: ObjectStorage,
  path: string,
  headers: Headers,
): string | undefined {
  const [, accessKeyId = '', signature = ''] =
    /^OSS ([^:]+):(.+)$/.exec(headers.get('Authorization') ?? '') ?? []
  const grant = storage.grantOf(accessKeyId)
  if (!grant) return 'InvalidAccessKeyId'
  if (headers.get('x-oss-security-token') !== grant.securityToken) return 'InvalidSecurityToken'
  if (grant.expiration.getTime() < Date.now()) return 'SecurityTokenExpired'
  const date = Date.parse(headers.get('x-oss-date') ?? '')
  // The negated `<` also refuses a missing or unreadable date: `Date.parse` gives NaN, and a
  // comparison with NaN is false.
  if (!(Math.abs(Date.now() - date) < longestDelay)) return 'RequestTimeTooSkewed'
  if (!isSigned(grant, `/${storage.bucket}/${path}`, headers, signature)) {
    return 'SignatureDoesNotMatch'
  }
  return grant.objectPaths.includes(path) ? undefined : 'AccessDenied'
}

function isSigned(grant: Grant, resource: string, headers: Headers, signature: string): boolean {
  const own = [...headers].filter(([name]) => name.startsWith('x-oss-'))
  const text = [
    'PUT',
    headers.get('Content-MD5') ?? '',
    headers.get('Content-Type') ?? '',
    headers.get('x-oss-date') ?? '',
    // the standard keeps headers in the order of their names
    ...own.map(([name, value]) => `${name}:${value}`),
    resource,
  ].join('\n')
  const expected = createHmac('sha1', grant.accessKeySecret).update(text).digest()
  const given = Buffer.from(signature, 'base64')
  // `timingSafeEqual` throws on buffers of unequal length, so the lengths are compared first.
  return given.length === expected.length && timingSafeEqual(given, expected)
}
