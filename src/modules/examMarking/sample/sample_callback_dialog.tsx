import { useState } from 'react'
import { useInputFormatters } from '../../../common/input/use_input_formatters'
import { ZVTextFieldEmojiFormatter } from '../../../common/input/zv_text_field_emoji_formatter'
import { ZVTextFieldLengthFormatter } from '../../../common/input/zv_text_field_length_formatter'
import { ZVDoubleBtnView } from '../../../kit/buttons/zv_double_btn_view'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import './sample_callback_dialog.css'

const formatters = [new ZVTextFieldEmojiFormatter(), new ZVTextFieldLengthFormatter(200)]

/** Asks why an answer goes back to its marker. */
export function SampleCallbackDialog({ onConfirm }: { onConfirm: (reason: string) => void }) {
  const layer = useLayer()
  const field = useInputFormatters(...useState(''), formatters)
  const reason = field.value.trim()
  const confirm = () => {
    layer.close()
    onConfirm(reason)
  }
  return (
    <div className="sample-callback-dialog">
      <h2>打回</h2>
      <textarea placeholder="请输入打回原因" rows={4} {...field} />
      <ZVDoubleBtnView
        leftBtnTitle="取消"
        leftCallBack={() => layer.close()}
        rightBtnTitle="确定"
        rightCallBack={reason ? confirm : undefined}
        topLine={false}
      />
    </div>
  )
}
