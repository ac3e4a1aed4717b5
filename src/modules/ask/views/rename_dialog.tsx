import { useState } from 'react'
import { useInputFormatters } from '../../../common/input/use_input_formatters'
import { ZVDoubleBtnView } from '../../../kit/buttons/zv_double_btn_view'
import { useBackHandler, useLayer } from '../../../kit/navigation/zv_navigator_view'
import './rename_dialog.css'

/** For `ZVDialog.show`. */
interface RenameDialogProps {
  initialName: string
  /** Gets the name as it was typed. The dialog stays until its opener closes it. */
  onConfirm: (name: string) => void
}

/** Asks for the new title of an answer video. */
export function RenameDialog(props: RenameDialogProps) {
  const texts = { title: '重命名', label: '视频标题：', cancel: '取消', confirm: '保存' }
  return <NameDialog {...props} texts={texts} width={480} maxLength={100} />
}

/** Asks for the name of a recording that has just ended, which the back key must not drop. */
export function RecorderRenameDialog(props: RenameDialogProps) {
  useBackHandler(() => {})
  const texts = { title: '视频已录制完成', label: '视频名称：', cancel: '放弃', confirm: '上传' }
  return <NameDialog {...props} texts={texts} width={350} />
}

interface NameDialogProps extends RenameDialogProps {
  texts: Record<'title' | 'label' | 'cancel' | 'confirm', string>
  /** Where the screen has that much room. */
  width: number
  maxLength?: number
}

function NameDialog({ initialName, onConfirm, texts, width, maxLength }: NameDialogProps) {
  const layer = useLayer()
  const field = useInputFormatters(...useState(initialName), [])
  const name = field.value
  return (
    <div className="rename-dialog" style={{ width }}>
      <h2>{texts.title}</h2>
      <label>
        {texts.label}
        <input {...field} maxLength={maxLength} autoComplete="off" />
      </label>
      <ZVDoubleBtnView
        leftBtnTitle={texts.cancel}
        leftCallBack={() => layer.close()}
        rightBtnTitle={texts.confirm}
        rightCallBack={name.trim() === '' ? undefined : () => onConfirm(name)}
        btnMargin={0}
        topLine={false}
      />
    </div>
  )
}
