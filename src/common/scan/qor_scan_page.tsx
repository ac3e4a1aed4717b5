/*
 * Shows the camera's picture behind a scan frame and hands what is read to the page state. The
 * page builds that state around a scanner and gives it callbacks for the sound, for closing and
 * for the next page. The view below takes only the scanner, and draws from its slot either the
 * picture or a failure with a retry.
 */
import { observer } from 'mobx-react-lite'
import { CameraFailure } from '../../camera/camera_failure'
import { CameraPreview } from '../../camera/camera_preview'
import { mediaPlatform } from '../../camera/media_platform'
import { ZVScaffold } from '../../kit/frame/zv_scaffold'
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { OwnPicture } from '../../kit/frame/own_picture'
import { QorScanPageState } from './qor_scan_page_state'
import { QorScanner } from './qor_scanner'
import './qor_scan_page.css'

/** Reads the login code that another client of the platform shows. */
export function QorScanPage({ args }: PageProps<'/QorScanPage'>) {
  const layer = useLayer()
  const state = useScreenState(
    () =>
      new QorScanPageState(new QorScanner(mediaPlatform), {
        nextPageCallBack: args.nextPageCallBack,
        playNotice,
        close: () => layer.close(),
      }),
  )
  const body = <ScannerView scanner={state.scannerController} />
  return <ZVScaffold title="扫码" backgroundColor="black" body={body} />
}

/**
 * As a MobX observer it is drawn again when observable values that it read while rendering change,
 * so the slot has to be read in here and not passed in as finished values.
 */
const ScannerView = observer(function ScannerView({ scanner }: { scanner: QorScanner }) {
  const { controller, status } = scanner.slot
  return (
    <div className="qor-scan-page">
      {controller && <CameraPreview controller={controller} />}
      {status === 'failed' ? (
        <CameraFailure retry={() => scanner.start()} />
      ) : (
        <div className="qor-scan-page__frame">
          <OwnPicture src="images/icon_scan_frame.svg" alt="" width={250} height={250} />
          {controller && (
            <OwnPicture src="images/icon_scanLine.svg" alt="" className="qor-scan-page__line" />
          )}
        </div>
      )}
    </div>
  )
})

/** It plays to its end also when the page closes, and a device may keep it silent. */
function playNotice(): void {
  // The promise of play() rejects when the browser refuses the sound. Without the catch that would
  // surface as an unhandled rejection, though the scan goes on regardless.
  new Audio('images/scanNotice.wav').play().catch(() => {})
}
