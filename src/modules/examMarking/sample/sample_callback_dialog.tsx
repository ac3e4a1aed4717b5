import { QorTextDialog } from '../../../common/input/qor_text_dialog'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'

/** Asks why an answer goes back to its marker. `onConfirm` tells whether that is settled. */
export function SampleCallbackDialog(props: { onConfirm: (reason: string) => Promise<boolean> }) {
  const layer = useLayer()
  const confirm = async (reason: string) => {
    if (await props.onConfirm(reason.trim())) layer.close()
  }
  return (
    <QorTextDialog
      title="打回"
      placeholder="请输入打回原因"
      maxLength={200}
      needsText
      onConfirm={(reason) => void confirm(reason)}
    />
  )
}
