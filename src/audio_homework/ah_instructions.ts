import { host } from '../host/current_host'
import { ZVConfirm } from '../kit/alerts/zv_confirm'
import { ZVToast } from '../kit/feedback/zv_toast'
import { QorUser } from '../model/qor_user'

interface Instructions {
  title: string
  message: string
  signal: AbortSignal
}

/** What the teacher asks of a reading or a punch-in. */
export function showInstructions(instructions: Instructions): void {
  if (instructions.message === '') ZVToast.show('暂无内容')
  else void ZVConfirm.tell({ ...instructions, align: 'start', right: '我知道了' })
}

/** Shows them unasked, when this user opens the homework for the first time. */
export async function showInstructionsOnce(
  homeworkId: string,
  instructions: Instructions,
): Promise<void> {
  const { preferences } = host()
  const key = `${QorUser.instance.id}_${homeworkId}`
  if ((await preferences.get(key).catch(() => undefined)) !== undefined) return
  if (instructions.message !== '') showInstructions(instructions)
  await preferences.set(key, true).catch(() => {})
}
