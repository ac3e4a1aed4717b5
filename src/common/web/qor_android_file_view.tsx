/*
 * Shows an office document in a web frame once the platform has granted an address and a token for
 * it. The state asks for the grant when the screen opens, `QorLoaded` waits for it, and the
 * frame's page is then posted the token whenever the frame reports a load.
 */
import { kind, qorModel, type QorRead } from '../../json/qor_model'
import { useScreenState } from '../../kit/life/use_screen_state'
import { ask } from '../../net/ask'
import { QorBasicdataNet } from '../../net/qor_basicdata_net'
import { QorLoad } from '../load/qor_load'
import { QorLoaded } from '../load/qor_loaded'
import { QorWebFrame } from './qor_web_frame'

const Preview = qorModel({ webofficeURL: kind.text, accessToken: kind.text })

/** An office document, as the platform's preview service shows it. */
export function QorAndroidFileView({ fileUrl }: { fileUrl: string }) {
  const { preview } = useScreenState(() => new QorAndroidFileViewState(fileUrl))
  return (
    <QorLoaded load={preview}>
      {(granted) => (
        <QorWebFrame
          url={granted.webofficeURL}
          title="文件预览"
          onLoad={(page) => renderOffice(page, granted)}
        />
      )}
    </QorLoaded>
  )
}

class QorAndroidFileViewState {
  readonly preview: QorLoad<QorRead<typeof Preview>>

  constructor(fileUrl: string) {
    // The query is ignored, as the file stays the same for as long as this state lives.
    this.preview = new QorLoad((_query, signal) =>
      ask(QorBasicdataNet.get_basicdata_web_file_view_generateToken(fileUrl), Preview, signal),
    )
  }

  open(signal: AbortSignal): void {
    void this.preview.endWith(signal).start()
  }
}

/** The service's page waits for its token, which no other site gets to see. */
function renderOffice(page: Window, { webofficeURL, accessToken }: QorRead<typeof Preview>): void {
  // The browser delivers this only if the frame's page has the origin of the granted address. A
  // slow page can get the token twice: once when it counts as slow, and again when it has loaded.
  page.postMessage({ accessToken }, new URL(webofficeURL, location.href).origin)
}
