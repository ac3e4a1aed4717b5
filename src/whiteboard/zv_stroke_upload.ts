import { reaction } from 'mobx'
import { OssManager, type OssPurpose } from '../common/upload/oss_manager'
import type { OssPrefixType } from '../net/qor_videocenter_net'
import type { ZVBoardController } from './zv_board_controller'

/** The strokes of an answer that is not on the board. */
export interface AnswerInk {
  /** The stroke file of an earlier marking, or empty. */
  readonly tchMarkingDataUrl: string
  /** The strokes that were not submitted yet, as a document, or empty. */
  readonly strokeFile: string
}

/** Where the board finds them. */
export function traceUrlOf({ strokeFile, tchMarkingDataUrl }: AnswerInk): string {
  return strokeFile ? `data:application/json,${encodeURIComponent(strokeFile)}` : tchMarkingDataUrl
}

/** The way of stroke files into the object storage, for one module of the platform. */
export class ZVStrokeUpload {
  private readonly purpose: OssPurpose

  constructor(ossPrefixType: OssPrefixType) {
    this.purpose = { ossPrefixType, resourceType: 'JSON', suffix: 'json' }
  }

  /** Asks for the credentials at the first stroke on each answer, so that no submit waits for them. */
  watch(board: Pick<ZVBoardController, 'hasInk'>, signal: AbortSignal): void {
    reaction(
      () => board.hasInk,
      (hasInk) => hasInk && this.prepare(),
      { signal },
    )
  }

  prepare(): void {
    OssManager.prepare(this.purpose)
  }

  /**
   * The address of an answer's strokes, stored if need be. Empty: there are none. Undefined: it has
   * failed. `drawn` is the document of what lies on the board. When the board could not load the
   * strokes that the answer had, those must not be lost with the result.
   */
  async uploadDraw(
    board: Pick<ZVBoardController, 'strokeState'>,
    ink: AnswerInk,
    drawn: string,
  ): Promise<string | undefined> {
    const isLost = board.strokeState !== 'shown'
    const file = isLost ? ink.strokeFile : drawn
    if (file === '') return isLost ? ink.tchMarkingDataUrl : ''
    return this.store(file)
  }

  /** The address of the stored file. Undefined: it has failed, which is for the caller to say. */
  async store(strokeFile: string): Promise<string | undefined> {
    const files = [new TextEncoder().encode(strokeFile)]
    return (await OssManager.uploadFiles_v2({ ...this.purpose, files, showToast: false }))?.[0]
  }
}
