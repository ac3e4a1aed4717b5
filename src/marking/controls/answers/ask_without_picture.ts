import { ZVConfirm } from '../../../kit/alerts/zv_confirm'

/** Whether to score an answer although a picture of it can't be loaded. */
export function askWithoutPicture(signal: AbortSignal | undefined): Promise<boolean> {
  return ZVConfirm.ask({ message: '图片无法加载，仍要打分？', right: '打分', signal })
}
