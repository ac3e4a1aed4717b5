import { QorEnvironment } from '../global/qor_environment'

/**
 * Whether the server is under maintenance, as the flag file says. It lies on the file server, which
 * stays open meanwhile; a file that can't be read means no maintenance.
 */
export async function getUpdateJson(): Promise<boolean> {
  try {
    const reply = await fetch(QorEnvironment.instance.systemJsonUrl, {
      cache: 'no-store',
      signal: AbortSignal.timeout(10_000),
    })
    const flags: unknown = reply.ok && (await reply.json())
    return typeof flags === 'object' && flags !== null && 'update' in flags && flags.update === true
  } catch {
    return false
  }
}
