import type { QorId } from '../../src/json/qor_json'

/** Ids in a row, as a database gives them. */
export class IdSource {
  private last: QorId

  constructor(last: QorId) {
    this.last = last
  }

  next(): QorId {
    this.last = typeof this.last === 'bigint' ? this.last + 1n : this.last + 1
    return this.last
  }
}
