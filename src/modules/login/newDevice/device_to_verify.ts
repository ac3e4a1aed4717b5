import type { QorId } from '../../../json/qor_json'

/** The account whose login on this device has yet to be confirmed. */
export interface DeviceToVerify {
  user_name: string
  user_id: QorId
  /** Called once the user holds a session. */
  callback: () => void
}

export const newDeviceNotice = '你正在新设备登录Lumora网，需进行身份认证'
