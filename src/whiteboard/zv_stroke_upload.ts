import { reaction } from 'mobx'
import { OssManager, type OssPurpose } from '../common/upload/oss_manager'
import type { OssPrefixType } from '../net/qor_videocenter_net'
import type { ZVBoardController } from './zv_board_controller'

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

  /** The address of the stored file. Undefined: it has failed, which is for the caller to say. */
  async store(strokeFile: string): Promise<string | undefined> {
    const files = [new TextEncoder().encode(strokeFile)]
    return (await OssManager.uploadFiles_v2({ ...this.purpose, files, showToast: false }))?.[0]
  }
}
