import type { QorAppType } from '../../global/qor_environment'
import type { Pages, Route } from '../../kit/navigation/qor_routes'
import type { DeviceToVerify } from './newDevice/device_to_verify'

interface Own {
  '/AccountLoginPage': Route<{
    loginBtnClick: (account: string, password: string) => void
    appType: QorAppType
    /** Offers the choice of the server environment. */
    isDebugEnv: boolean
  }>
  '/ForceChangepwdPage': Route<(newPassword: string) => void>
  '/LDSmsPage': Route<DeviceToVerify & { phone: string }>
  '/LDScanPage': Route<DeviceToVerify & { has_mobile?: boolean }>
  /** `key` is the whole text of the scanned code, here and for '/ScanLoginPage'. */
  '/LDAuthPage': Route<{ key: string }>
  '/LDAuthSuccessPage': Route
  /** Calls `callBack` after the login. However it closes, it fires `QorScanStartScanEvent`. */
  '/ScanLoginPage': Route<{ loginStr: string; key: string; callBack: () => void }>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

// the login screen comes with the app's first download
export const pages: Pages<Omit<Own, '/AccountLoginPage'>> = {
  '/ForceChangepwdPage': async () => (await import('./force_changepwd_page')).ForceChangepwdPage,
  '/LDSmsPage': async () => (await import('./newDevice/ld_sms_page')).LDSmsPage,
  '/LDScanPage': async () => (await import('./newDevice/ld_scan_page')).LDScanPage,
  '/LDAuthPage': async () => (await import('./scanned/ld_auth_page')).LDAuthPage,
  '/LDAuthSuccessPage': async () =>
    (await import('./scanned/ld_auth_success_page')).LDAuthSuccessPage,
  '/ScanLoginPage': async () => (await import('./scanned/scan_login_page')).ScanLoginPage,
}
