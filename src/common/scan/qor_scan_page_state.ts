/*
 * Takes each text that the scanner reads and either refuses it, opens a confirmation page or
 * closes the scan page. Once a text is accepted for handling, the scanner stops and further texts
 * are dropped until a QorScanStartScanEvent starts it again. A refusal for the wrong user type
 * leaves the scanner running.
 */
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { QorRouter } from '../../kit/navigation/qor_router'
import { QorUser } from '../../model/qor_user'
import type { QorScanner } from './qor_scanner'
import { QorScanStartScanEvent } from './scan_events'

interface Client {
  prefix: string
  title: string
  /** Who alone may log in there, and what others are told. */
  only?: { usertypeCode: string; refusal: string }
}

/**
 * The first match wins, but no prefix here begins another one, so the order is free. A new prefix
 * has to keep that up or stand before the shorter one.
 */
const clients: readonly Client[] = [
  { prefix: 'RECOGNIZE_CLIENT', title: '识别客户端登录确认' },
  {
    prefix: 'WINDOWS_MARKING',
    title: '运营客户端登录确认',
    only: {
      usertypeCode: 'OPERATION_SPECIALIST',
      refusal: '该用户不是运营专员，请重新输入账号登录!',
    },
  },
  {
    prefix: 'LIVE_CLIENT',
    title: '直播客户端登录确认',
    only: { usertypeCode: 'TEACHER', refusal: '直播客户端仅允许教师账号登录' },
  },
  { prefix: 'BROWSER', title: 'Lumora网登录确认' },
  { prefix: 'LECTURE_CLIENT', title: '讲评客户端登录确认' },
]

/** Another device of the teacher's own, which asks to be authorised. */
const ownDevicePrefix = 'TCH_APP'
/** As long as its toast shows, a refused code that stays in view is not refused again. */
const refusalTime = 2000

interface ScanPage {
  nextPageCallBack: (() => void) | undefined
  playNotice: () => void
  close: () => void
}

/** Decides where a scanned login code leads. */
export class QorScanPageState<Scanner extends Pick<QorScanner, 'open' | 'start' | 'stop'>> {
  readonly scannerController: Scanner
  private isHandling = false
  /**
   * Only the latest refusal is kept, so a different refused code in between makes the earlier one
   * count as new.
   */
  private refused: { text: string; time: number } | undefined
  private readonly page: ScanPage

  constructor(scanner: Scanner, page: ScanPage) {
    this.scannerController = scanner
    this.page = page
  }

  /**
   * The callback is handed over before the first start, since the scanner passes on whichever
   * callback it holds when a camera begins to be read.
   */
  open(signal: AbortSignal): void {
    this.scannerController.open((text) => this.detect(text), signal)
    ZVEventBus.on(QorScanStartScanEvent, () => this.start(), signal)
    this.start()
  }

  private start(): void {
    this.isHandling = false
    this.scannerController.start()
  }

  private detect(text: string): void {
    // With a refusal at 0 ms, the same text is ignored at 1999 ms and refused again from 2000 ms
    // on. Ignored sightings don't prolong the time.
    const isRefused = this.refused?.text === text && Date.now() - this.refused.time < refusalTime
    if (this.isHandling || isRefused) return
    this.page.playNotice()
    const client = clients.find(({ prefix }) => text.startsWith(prefix))
    if (client?.only && client.only.usertypeCode !== QorUser.instance.usertypeCode) {
      ZVToast.show(client.only.refusal)
      this.refused = { text, time: Date.now() }
      return
    }
    // Set before anything else happens, so that a text that still arrives is dropped.
    this.isHandling = true
    this.scannerController.stop()
    this.leadOn(text, client)
  }

  private leadOn(key: string, client: Client | undefined): void {
    if (client) {
      const callBack = () => this.page.nextPageCallBack?.()
      const confirmation = { loginStr: client.title, key, callBack }
      void QorRouter.jumpToPageWithNavigator('/ScanLoginPage', { arguments: confirmation })
    } else if (key.startsWith(ownDevicePrefix)) {
      void QorRouter.jumpToPageWithNavigator('/LDAuthPage', { arguments: { key } })
    } else {
      // isHandling stays true here, so the closing page reacts to no further code.
      ZVToast.show('只可用于扫描Lumora网登录二维码')
      this.page.close()
    }
  }
}
