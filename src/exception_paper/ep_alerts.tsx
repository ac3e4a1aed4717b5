/*
 * Holds the dialogs for handling abnormal papers. The two confirmations hand back a promise and
 * take a signal, while the choice of a class reports through a callback. `EPCounted` gives a name
 * and its count one look, in that list and elsewhere.
 */
import { ZVChoiceAlert } from '../kit/alerts/zv_choice_alert'
import { ZVConfirm } from '../kit/alerts/zv_confirm'
import { ZVDialog } from '../kit/alerts/zv_dialog'
import type { EPClassModel } from './models/ep_class_model'
import './exception_paper.css'

/**
 * `count` is put into the sentence as the number of optional questions required, not the number
 * chosen so far.
 */
export function tellChooseCount(count: number, signal: AbortSignal | undefined): Promise<boolean> {
  const message = (
    <>
      选做题已选题量与需选数量不一致，当前选做题需选题数量为<em className="ep-count">{count}</em>
    </>
  )
  return ZVConfirm.tell({ message, signal })
}

export function confirmClosing(signal: AbortSignal | undefined): Promise<boolean> {
  const message = '当前学生异常处理结果未提交，关闭后下次进入需重新处理。确定关闭?'
  return ZVConfirm.ask({ message, left: '再想想', right: '确定关闭', signal })
}

/** Lets the user choose the class to begin with. */
export function showEPClassAlert(
  classes: readonly EPClassModel[],
  onChosen: (one: EPClassModel) => void,
): void {
  // `onChosen` is called from a choice alone, so a caller must not wait for it: the user may also
  // dismiss the dialog by its barrier.
  const choices = classes.map((one) => ({
    text: <EPCounted name={one.gradeClassName} count={one.exceptionCount} />,
    callBack: () => onChosen(one),
  }))
  const alert = { title: '处理异常卷', titleStyle: { fontSize: 15 }, choices }
  ZVDialog.show(() => <ZVChoiceAlert {...alert} className="ep-classes" />, {
    barrierDismissible: true,
  })
}

/** What leads to some abnormal cards, and how many they are. */
export function EPCounted({ name, count }: { name: string; count: number }) {
  return (
    <>
      {name}（<em className="ep-count">{count}</em>）
    </>
  )
}
