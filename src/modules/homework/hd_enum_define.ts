export class HDEnumDefine {
  /** The levels of reading and punch-in homework, by their number. */
  static readonly levelStrMap: ReadonlyMap<number, string> = new Map([
    [-1, '待修正'],
    [1, 'A+'],
    [2, 'A'],
    [3, 'B'],
    [4, 'C'],
  ])
}
