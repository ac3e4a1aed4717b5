import { host } from '../../host/current_host'
import type { FilmPainter } from '../../host/services/host_recorders'
import { answerInTime } from '../../kit/life/answer_in_time'
import { hasStarted, recorderPatience } from './has_started'

const reasons = new Map<unknown, string>([
  ['sharing', '屏幕共享已结束，录屏已停止'],
  ['microphone', '麦克风已断开，录屏已停止'],
])

interface RecordedPage {
  /** What there is to see, for a device that can't film its screen. */
  paint: FilmPainter
  /** A recording has ended by itself, and `why` tells the user. Stopping it gives its film. */
  onRecordEnd: (why: string) => void
}

/** Films the app's screen, with the microphone's sound. Its calls never reject, and have an end. */
export class QorScreenRecord {
  /** First, for a page that is to be filmed. */
  static open({ paint, onRecordEnd }: RecordedPage, signal: AbortSignal): void {
    const tell = (reason: unknown) => onRecordEnd(reasons.get(reason) ?? '录屏已中断')
    host().screenRecord.on('onRecordEnd', tell, signal)
    host().films(paint, signal)
  }

  /** Whether it has started. */
  static startRecord(path: string): Promise<boolean> {
    const { screenRecord } = host()
    const giveUp = () => void screenRecord.invoke('stopRecord')
    return hasStarted(screenRecord.invoke('startRecord', path), giveUp)
  }

  /** Also ends a recording that is still starting. The path of the film, or "" without one. */
  static async stopRecord(): Promise<string> {
    const stopping = host().screenRecord.invoke('stopRecord')
    return (await answerInTime(stopping, recorderPatience)) ?? ''
  }
}
