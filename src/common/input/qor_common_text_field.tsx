/*
 * Draws a label, one input and the notes below it. The parent owns the text: `value` comes in, and
 * edits go out to `onChanged` by way of `useInputFormatters`, here with no formatters. The field
 * itself remembers only whether a password is shown. One generated id ties the label and the notes
 * to the input, so several fields can share a screen.
 */
import { type HTMLAttributes, type ReactNode, type Ref, useId, useState } from 'react'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../kit/frame/own_picture'
import { useInputFormatters } from './use_input_formatters'
import './qor_common_text_field.css'

interface QorCommonTextFieldProps {
  title: string
  hintText: string
  value: string
  onChanged: (text: string) => void
  /** The input, for a screen that moves the focus. */
  ref?: Ref<HTMLInputElement> | undefined
  /**
   * Hears true when the input gains the focus and false when it loses it.
   */
  onFocusChange?: ((hasFocus: boolean) => void) | undefined
  /**
   * Marks the input as invalid and is announced as an alert. An empty text counts as no error.
   */
  errorText?: string | undefined
  /**
   * Stays visible below an error, so both can show at once.
   */
  helperText?: string | undefined
  /** At the end of an input without an eye. */
  suffixIcon?: ReactNode
  maxLength?: number | undefined
  keyboardType?: HTMLAttributes<HTMLInputElement>['inputMode']
  /**
   * "off" unless given, so a field that the browser may fill in has to ask for it.
   */
  autoComplete?: string | undefined
  /** A password, which its eye shows and hides. */
  needEyeBtn?: boolean | undefined
}

/** The labelled input of the account screens. */
export function QorCommonTextField({ ref, ...props }: QorCommonTextFieldProps) {
  const { title, errorText, helperText, needEyeBtn = false, onFocusChange } = props
  const id = useId()
  // A password starts hidden. Without `needEyeBtn` this has no effect, and the input is plain
  // text.
  const [eyeOpen, setEyeOpen] = useState(false)
  // Spread first on the input, so the attributes written after it win where both set the same one.
  const input = useInputFormatters(props.value, props.onChanged, [])
  return (
    <div className="qor-common-text-field">
      <label htmlFor={id}>{title}</label>
      <div className="qor-common-text-field__line">
        <input
          {...input}
          className="bare-input"
          ref={ref}
          id={id}
          type={needEyeBtn && !eyeOpen ? 'password' : 'text'}
          inputMode={props.keyboardType}
          maxLength={props.maxLength}
          autoComplete={props.autoComplete ?? 'off'}
          autoCapitalize="none"
          spellCheck={false}
          placeholder={props.hintText}
          aria-invalid={Boolean(errorText)}
          aria-describedby={`${id}-notes`}
          onFocus={() => onFocusChange?.(true)}
          onBlur={() => onFocusChange?.(false)}
        />
        {needEyeBtn ? <Eye isOpen={eyeOpen} flip={() => setEyeOpen(!eyeOpen)} /> : props.suffixIcon}
      </div>
      <div id={`${id}-notes`} className="qor-common-text-field__notes">
        {errorText && (
          <p role="alert" className="qor-common-text-field__error">
            <OwnPicture src="images/icon_textField_error.svg" alt="" width={14} height={14} />
            {errorText}
          </p>
        )}
        {helperText && <p>{helperText}</p>}
      </div>
    </div>
  )
}

/**
 * The label names what a tap will do, while the picture shows the present state: an open eye is
 * labelled 隐藏密码. The state lives in the field, since the input's type depends on it.
 */
function Eye({ isOpen, flip }: { isOpen: boolean; flip: () => void }) {
  return (
    <ZVInkWell
      callBack={flip}
      clickGap={0}
      label={isOpen ? '隐藏密码' : '显示密码'}
      className="qor-common-text-field__eye"
    >
      <OwnPicture
        src={`images/login_pwd_${isOpen ? 'show' : 'hidden'}.svg`}
        alt=""
        width={16}
        height={16}
      />
    </ZVInkWell>
  )
}
