import type { Call } from '../server/endpoint'
import type { Piece } from './html'

export interface PageCall extends Omit<Call, 'reply' | 'ids'> {
  /** The values of the page's address, "type" among them. */
  query: URLSearchParams
}

/** What "/login?type=…" shows to a user whose login has been checked. It may throw a `Refusal`. */
export interface WebPage {
  types: readonly string[]
  content(call: PageCall): Piece
}
