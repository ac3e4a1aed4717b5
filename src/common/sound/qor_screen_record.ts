import { host } from '../../host/current_host'
import { hasStarted } from './has_started'

/** Films the app's screen, with the microphone's sound. Its calls never reject. */
export class QorScreenRecord {
  /** Whether it has started. A browser starts only within a few seconds after a tap. */
  static startRecord(path: string): Promise<boolean> {
    return hasStarted(host().screenRecord.invoke('startRecord', path))
  }

  /** Also ends a recording that is still starting. The path of the film, or "" without one. */
  static stopRecord(): Promise<string> {
    return host()
      .screenRecord.invoke('stopRecord')
      .then(
        (path) => path ?? '',
        () => '',
      )
  }
}
