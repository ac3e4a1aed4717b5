/*
 * Collects a reason, then closes its own layer and hands the trimmed text to the caller.
 */
import { QorTextDialog } from '../../../common/input/qor_text_dialog'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'

/** Asks why an answer goes back to its marker. */
export function SampleCallbackDialog({ onConfirm }: { onConfirm: (reason: string) => void }) {
  const layer = useLayer()
  const confirm = (reason: string) => {
    // Closed first, so this dialog is gone before onConfirm runs.
    layer.close()
    onConfirm(reason.trim())
  }
  return (
    <QorTextDialog
      title="打回"
      placeholder="请输入打回原因"
      maxLength={200}
      needsText
      onConfirm={confirm}
    />
  )
}
