import { ZVConfirm } from '../../../kit/alerts/zv_confirm'

/** Whether to score an answer although a picture of it can't be loaded, or what `lack` says. */
export function askWithoutPicture(
  signal: AbortSignal | undefined,
  lack = '图片无法加载',
): Promise<boolean> {
  return ZVConfirm.ask({ message: `${lack}，仍要打分？`, right: '打分', signal })
}
