/** Between the board's strokes and the documents that keep them. */
export class PathConverterUtils {
  /** Six digits give an opaque colour. Throws when the text is no number. */
  static hexToColor(text: string): number {
    const alpha = text.length === 6 || text.length === 7 ? 'ff' : ''
    const literal = text.length === 10 ? text : `0x${alpha}${text.replace('#', '')}`
    if (!/^(0x[\da-f]+|\d+)$/i.test(literal)) throw new SyntaxError(`"${text}" is no colour.`)
    return Number(BigInt.asUintN(32, BigInt(literal)))
  }
}
