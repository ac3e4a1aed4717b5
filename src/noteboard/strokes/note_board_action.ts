import type { QNSBPathModel } from './qnsb_path_model'

/** `line` is a solid straight line, `dline` a dashed one, `draw` any other stroke. */
export type NoteBoardActionType = 'draw' | 'line' | 'dline' | 'erase'

/** One line of a board's log: a finished stroke, or an eraser pass. */
export class NoteBoardAction {
  readonly type: NoteBoardActionType
  /** When it happened, in milliseconds since the epoch. */
  readonly ot: number
  /** The stroke, or the erased ones with the newest first. */
  readonly data: QNSBPathModel | QNSBPathModel[]

  constructor(data: QNSBPathModel | QNSBPathModel[]) {
    this.data = data
    this.type = Array.isArray(data) ? 'erase' : typeOf(data)
    this.ot = (Array.isArray(data) ? 0 : data.timestampInMilliseconds) || Date.now()
  }

  toJson(width: number, height: number) {
    const { type, ot, data } = this
    return {
      type,
      ot,
      data: Array.isArray(data) ? data.map(({ id }) => id) : data.penToJson(width, height),
    }
  }
}

function typeOf({ type, sharpType }: QNSBPathModel): NoteBoardActionType {
  if (type !== 'onceSharp' || !sharpType) return 'draw'
  return sharpType === 'sharpLine' ? 'line' : 'dline'
}
