import type { RouteName } from '../kit/navigation/qor_routes'
import { ZVNetRequest } from '../net/request/zv_net_request'

const pause = 200

/**
 * Fetches the code of screens that may be opened soon, one after the other. It never competes with what
 * the user waits for: it begins when the server has answered all, and not at all on a slow network.
 */
export async function fetchAhead(
  names: readonly RouteName[],
  fetchCode: (name: RouteName) => Promise<void> | undefined,
): Promise<void> {
  for (const name of names) {
    do await new Promise((resolve) => setTimeout(resolve, pause))
    while (ZVNetRequest.underWay > 0)
    if (isSlow()) return
    // what fails is fetched again when it is opened
    await fetchCode(name)?.catch(() => {})
  }
}

function isSlow(): boolean {
  const { connection } = navigator as { connection?: { effectiveType: string } }
  return connection !== undefined && connection.effectiveType !== '4g'
}
