/*
 * Answers the calls of a recorder's channel from memory. Each call is noted and held back by
 * `delay`, and then either starts a recording or stops it. The start keeps the path, and the stop
 * writes a small blob there into the shared files and answers with the path.
 */
import { HostChannel } from '../host/host_channel'
import type {
  AudioRecordIncomingCalls,
  RecorderCalls,
  ScreenRecordIncomingCalls,
} from '../host/services/host_recorders'
import type { MemoryFiles } from './memory_files'

/** A recorder of `MemoryHost`. `receive('onAudioError')`, or `'onRecordEnd'`, plays its failure. */
export class MemoryRecorder<Start extends string | [unknown, string]> extends HostChannel<
  RecorderCalls<Start>,
  AudioRecordIncomingCalls & ScreenRecordIncomingCalls
> {
  readonly calls: { method: string; argument: unknown }[] = []
  /** Of the recording that runs. */
  path: string | undefined
  /**
   * With false or 0 the start keeps no new path. Any other number counts as started and is passed
   * on as it is.
   */
  startAnswer: boolean | number = true
  leavesFile = true
  /** Every answer takes so many milliseconds. */
  delay = 0
  private readonly files: MemoryFiles

  constructor(files: MemoryFiles) {
    // `this` can't be used before `super` returns. The arrow function names it but reads it when a
    // call comes in.
    super((method, argument) => this.answer(method, argument))
    this.files = files
  }

  private async answer(method: string, argument: unknown): Promise<unknown> {
    this.calls.push({ method, argument })
    if (this.delay > 0) await new Promise((done) => setTimeout(done, this.delay))
    // Whatever is not 'startRecord' stops the recording.
    return method === 'startRecord' ? this.start(argument as Start) : this.stop()
  }

  private start(start: Start): boolean | number {
    if (this.startAnswer) this.path = typeof start === 'string' ? start : start[1]
    return this.startAnswer
  }

  private async stop(): Promise<string | undefined> {
    const path = this.leavesFile ? this.path : undefined
    // The path is cleared before the write is awaited, so a second stop in the meantime finds no
    // recording and writes nothing.
    this.path = undefined
    if (path) await this.files.write(path, new Blob(['recorded']))
    return path
  }
}
