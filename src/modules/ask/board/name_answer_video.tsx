import { host } from '../../../host/current_host'
import { ZVDialog } from '../../../kit/alerts/zv_dialog'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { Once } from '../../../kit/life/once'
import { RecorderRenameDialog } from '../views/rename_dialog'
import type { RecordBoardData } from './board_arguments'

/** Lets the teacher name a film. Its new path, or none when it was given up. */
export async function nameAnswerVideo(
  path: string,
  { name, list }: RecordBoardData,
  signal: AbortSignal,
): Promise<string | undefined> {
  const once = new Once()
  const confirm = async (title: string) => {
    if (list.some((video) => video.title === title)) {
      ZVToast.show('视频名称重复, 请重新输入')
      return
    }
    // both part folders, and no file's name can hold them
    if (/[/\\]/.test(title)) {
      ZVToast.show('视频名称不能包含“/”或“\\”')
      return
    }
    const renamed = await ZVLoading.during(rename(path, title), { signal })
    if (renamed) dialog.close(renamed)
    else ZVToast.show('重命名失败，请重试')
  }
  const dialog = ZVDialog.show(() => (
    <RecorderRenameDialog
      initialName={name}
      onConfirm={(title) => void once.run(() => confirm(title))}
    />
  ))
  dialog.closeWith(signal)
  return (await dialog.result) as string | undefined
}

/** Within its directory, where it replaces an older film of that name. */
async function rename(path: string, name: string): Promise<string | undefined> {
  const to = path.slice(0, path.lastIndexOf('/') + 1) + name + path.slice(path.lastIndexOf('.'))
  try {
    if (to !== path) await host().files.move(path, to)
    return to
  } catch {
    return undefined
  }
}
