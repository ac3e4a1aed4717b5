import type { QorId } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import { Refusal } from '../server/refusal'

interface Watching {
  videoId: string
  lastPlayPointSec: number
  realPlayTime: number
}

/** Who has watched how much of the videos that are played by their address. */
export class Heartbeats {
  readonly logs: (Watching & { id: QorId; user: Account })[] = []

  /** With an `id` it replaces what the same sitting has reported before. Answers the id. */
  take(user: Account, watching: Watching, id?: QorId): QorId {
    if (id === undefined) {
      const log = { ...watching, user, id: 1846302517790000001n + BigInt(this.logs.length) }
      this.logs.push(log)
      return log.id
    }
    const known = this.logs.find((log) => log.id === id && log.user === user)
    if (!known) throw new Refusal('PLAY_LOG_NOT_FOUND', '观看记录不存在')
    Object.assign(known, watching)
    return id
  }
}
