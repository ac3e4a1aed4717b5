import { useState } from 'react'
import { ZVConfirmBar } from '../../kit/sheets/zv_confirm_bar'
import { useInputFormatters } from './use_input_formatters'
import { ZVTextFieldEmojiFormatter } from './zv_text_field_emoji_formatter'
import { ZVTextFieldLengthFormatter } from './zv_text_field_length_formatter'
import './qor_text_dialog.css'

interface QorTextDialogProps {
  title: string
  placeholder: string
  maxLength: number
  /** "确定" is faint while the text is blank. */
  needsText?: boolean
  /** The dialog stays until its caller closes it. */
  onConfirm: (text: string) => void
}

/** Asks for a few lines of text, in a `ZVDialog`. */
export function QorTextDialog(props: QorTextDialogProps) {
  const { title, placeholder, maxLength, needsText = false, onConfirm } = props
  const formatters = [new ZVTextFieldEmojiFormatter(), new ZVTextFieldLengthFormatter(maxLength)]
  const field = useInputFormatters(...useState(''), formatters)
  const isWaiting = needsText && field.value.trim() === ''
  return (
    <div className="qor-text-dialog">
      <h2>{title}</h2>
      <textarea placeholder={placeholder} rows={4} {...field} />
      <ZVConfirmBar
        onConfirm={isWaiting ? undefined : () => onConfirm(field.value)}
        topLine={false}
        btnMargin={14}
      />
    </div>
  )
}
