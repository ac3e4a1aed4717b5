/*
 * Lists an account's phone numbers, masked, and reports the one that is pressed before the layer
 * closes.
 */
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { ZVPopupList } from '../../kit/sheets/zv_popup_list'
import { maskedPhone } from '../../model/masked_phone'
import type { ResetPhone } from './reset_account'
import './qor_reset_pwd_phone_num_picker.css'

interface QorResetPwdPhoneNumPickerProps {
  phoneNums: readonly ResetPhone[]
  chosen: ResetPhone
  onChoose: (phone: ResetPhone) => void
}

/** Which of an account's numbers receives the code. */
export function QorResetPwdPhoneNumPicker(props: QorResetPwdPhoneNumPickerProps) {
  const layer = useLayer()
  const choose = (phone: ResetPhone) => {
    props.onChoose(phone)
    layer.close()
  }
  // The pressed button is found by identity, not by comparing numbers, so `chosen` has to be the
  // very object from `phoneNums`. A copy with the same number would leave every button unpressed.
  // The role follows the number in brackets unless it is empty.
  return (
    <ZVPopupList choice={props.chosen} className="phone-num-picker">
      <p>选择找回密码的手机号</p>
      {props.phoneNums.map((phone, index) => (
        <ZVSingleBtn key={index} pressed={phone === props.chosen} callBack={() => choose(phone)}>
          <strong>{maskedPhone(phone.phoneNumber)}</strong>
          {phone.role && `（${phone.role}）`}
        </ZVSingleBtn>
      ))}
    </ZVPopupList>
  )
}
