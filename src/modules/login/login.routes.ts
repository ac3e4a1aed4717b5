import type { QorId } from '../../json/qor_json'
import type { QorAppType } from '../../global/qor_environment'
import type { Pages, Route, Undeclared } from '../../kit/navigation/qor_routes'

interface DeviceToVerify {
  user_name: string
  user_id: QorId
  /** Called once the user holds a session. */
  callback: () => void
}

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
  '/LDAuthPage': Route<Undeclared>
  '/LDAuthSuccessPage': Route
  '/ScanLoginPage': Route<Undeclared>
}

declare module '../../kit/navigation/qor_routes' {
  interface Routes extends Own {}
}

// the login screen comes with the app's first download
export const pages: Pages<Omit<Own, '/AccountLoginPage'>> = {}
