import { unsignedAddress } from '../../../common/media/unsigned_address'

/**
 * How the teacher has turned the pictures of an answer, against what the server has. A save turns
 * the stored pictures further, so a turn must reach the server once only, also when a reply is lost.
 */
export class PictureTurns {
  /** Degrees by the place of the picture. */
  private readonly rotateMap = new Map<number, number>()
  /** The addresses at which the server has the pictures. Undefined: a save has changed them. */
  private stored: readonly string[] | undefined
  /** What went out with a save that may or may not have been stored. */
  private sent: ReadonlyMap<number, number> = new Map()

  constructor(stored: readonly string[]) {
    this.stored = stored.map(unsignedAddress)
  }

  add(index: number, degrees: number): void {
    this.rotateMap.set(index, ((this.rotateMap.get(index) ?? 0) + degrees) % 360)
  }

  /** The next save must first ask where the pictures are now. */
  get isInDoubt(): boolean {
    return this.sent.size > 0 || (this.rotateMap.size > 0 && !this.stored)
  }

  /** A turned picture has a new address: that tells whether the last save has arrived. */
  settle(pictures: readonly string[]): void {
    const stored = pictures.map(unsignedAddress)
    for (const [index, degrees] of this.sent) {
      if (stored[index] !== this.stored?.[index]) this.add(index, 360 - degrees)
    }
    this.sent = new Map()
    this.stored = stored
  }

  /** The degrees for a save, one for each picture. Undefined: none was turned. */
  send(count: number): number[] | undefined {
    this.sent = new Map(this.rotateMap)
    if (this.rotateMap.size === 0) return undefined
    return Array.from({ length: count }, (_, index) => this.rotateMap.get(index) ?? 0)
  }

  saved(): void {
    if (this.rotateMap.size > 0) this.stored = undefined
    this.rotateMap.clear()
    this.sent = new Map()
  }
}
