import { observer } from 'mobx-react-lite'
import { encodeQR } from 'qr'
import { AccountPage } from '../../../common/account/account_page'
import { useScreenState } from '../../../kit/life/use_screen_state'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { OwnPicture } from '../../../kit/frame/own_picture'
import { newDeviceNotice } from './device_to_verify'
import { LDScanPageState } from './ld_scan_page_state'
import './ld_scan_page.css'

/** Confirms a login on a new device with a QR code, which the former device scans. */
export const LDScanPage = observer(function LDScanPage({ args }: PageProps<'/LDScanPage'>) {
  const state = useScreenState(() => new LDScanPageState(args))
  const { value } = state.qrData
  return (
    <AccountPage title="扫码验证">
      <div className="ld-scan-page">
        <p>{args.has_mobile ? '请完成以下操作' : newDeviceNotice}</p>
        {!args.has_mobile && <strong>当前账号未绑定手机号码，可通过扫码登录</strong>}
        <ol className="ld-scan-page__steps">
          <li>
            <h2>拿出原来使用的手机</h2>
            <p>
              确保该手机已登录Lumora账号：<em>{state.maskedName}</em>
            </p>
          </li>
          <li>
            <h2>打开Lumora网APP扫描二维码</h2>
            <div className="ld-scan-page__code">
              {value && <OwnPicture src={pictureOf(value)} alt="登录二维码" />}
            </div>
          </li>
        </ol>
      </div>
    </AccountPage>
  )
})

function pictureOf(text: string): string {
  return `data:image/svg+xml,${encodeURIComponent(encodeQR(text, 'svg'))}`
}
