import { makeAutoObservable } from 'mobx'
import { QorPermissionCheck } from '../../../../common/device/qor_permission_check'
import { QorFile } from '../../../../common/file/qor_file'
import { QorScreenRecord } from '../../../../common/sound/qor_screen_record'
import type { FilmPainter } from '../../../../host/services/host_recorders'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { onEnd } from '../../../../kit/life/lifetime'

/** `preparing`: permissions and file; the device has not been asked to film yet. */
type Status = 'idle' | 'preparing' | 'starting' | 'recording' | 'stopping' | 'closed'

/** The films of one board page: one start or stop at a time, and none that outlives the page. */
export class BoardRecorder {
  status: Status = 'idle'
  private videoPath = ''

  constructor() {
    makeAutoObservable<BoardRecorder, 'videoPath'>(this, { videoPath: false })
  }

  get isRecording(): boolean {
    return this.status === 'recording' || this.status === 'stopping'
  }

  /** `onBreakOff`: a recording has ended by itself, and waits to be stopped. */
  open(paint: FilmPainter, onBreakOff: (why: string) => void, signal: AbortSignal): void {
    onEnd(signal, () => this.close())
    const onRecordEnd = (why: string) => {
      if (this.status === 'recording') onBreakOff(why)
    }
    QorScreenRecord.open({ paint, onRecordEnd }, signal)
  }

  /** Whether this call has started a recording. */
  async start(): Promise<boolean> {
    if (!this.step('idle', 'preparing')) return false
    const path = await preparedPath().catch(() => sayNoFilm() as undefined)
    if (!this.step('preparing', path ? 'starting' : 'idle') || !path) return false
    this.videoPath = path
    const hasStarted = await QorScreenRecord.startRecord(path)
    if (!this.step('starting', hasStarted ? 'recording' : 'idle')) return false
    if (!hasStarted) sayNoFilm()
    return hasStarted
  }

  /** Where the film should lie, if this call has ended it. */
  async stop(): Promise<string | undefined> {
    if (!this.step('recording', 'stopping')) return undefined
    await QorScreenRecord.stopRecord()
    return this.step('stopping', 'idle') ? this.videoPath : undefined
  }

  private close(): void {
    if (this.status === 'starting' || this.status === 'recording') void QorScreenRecord.stopRecord()
    this.status = 'closed'
  }

  private step(from: Status, to: Status): boolean {
    if (this.status !== from) return false
    this.status = to
    return true
  }
}

const sayNoFilm = () => ZVToast.show('当前设备无法录屏')

/** Undefined when the user has refused what it takes, and has been told. */
async function preparedPath(): Promise<string | undefined> {
  if (!(await QorPermissionCheck.mayRecordScreen())) return undefined
  return QorFile.saveFilePath(`${Math.floor(Date.now() / 1000)}.mp4`, 'ZVVideoDir', true)
}
