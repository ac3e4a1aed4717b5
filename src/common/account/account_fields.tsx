/*
 * Draws the inputs for a code and for a new password. Neither component keeps what is typed: it
 * goes to the `SmsCode` or `NewPassword` passed in, and as observers they are drawn again when
 * that model changes.
 */
import { observer } from 'mobx-react-lite'
import { ZVSingleBtn } from '../../kit/buttons/zv_single_btn'
import { dropFocus } from '../input/drop_focus'
import { QorCommonTextField } from '../input/qor_common_text_field'
import { type NewPassword, passwordNote } from './new_password'
import type { SmsCode } from './sms_code'
import './account_fields.css'

interface SmsCodeFieldProps {
  code: SmsCode
  /** False while the screen lacks the number to send to. */
  hasNumber?: boolean
}

/**
 * The button has no callback while the number is missing, a countdown runs or the request is busy,
 * so the label can count down on a button that does nothing.
 */
export const SmsCodeField = observer(function SmsCodeField(props: SmsCodeFieldProps) {
  const { code, hasNumber = true } = props
  const send = () => {
    dropFocus()
    // Not awaited: the outcome shows through `canSend` and the label.
    void code.send()
  }
  return (
    <QorCommonTextField
      title="验证码"
      hintText="请输入短信验证码"
      keyboardType="numeric"
      autoComplete="one-time-code"
      maxLength={6}
      value={code.text}
      onChanged={(text) => code.type(text)}
      suffixIcon={
        <ZVSingleBtn
          callBack={hasNumber && code.canSend ? send : undefined}
          nullClickGray={false}
          className="sms-code-field__send"
        >
          {code.countdownBtnStr}
        </ZVSingleBtn>
      }
    />
  )
})

/**
 * Only a mismatch shows while typing, below the second field. Length and kinds of characters are
 * judged in `NewPassword.check`, which the screen has to call before it sends.
 */
export const NewPasswordFields = observer(function NewPasswordFields(props: {
  password: NewPassword
}) {
  const { password } = props
  return (
    <>
      <QorCommonTextField
        title="新密码"
        hintText="请输入您的新密码"
        helperText={passwordNote}
        autoComplete="new-password"
        needEyeBtn
        value={password.text}
        onChanged={(text) => password.type(text)}
      />
      <QorCommonTextField
        title="确认密码"
        hintText="再一次输入新密码"
        errorText={password.mismatch}
        autoComplete="new-password"
        needEyeBtn
        value={password.confirmation}
        onChanged={(text) => password.confirm(text)}
      />
    </>
  )
})
