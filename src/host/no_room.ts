/** For the user. */
export const noRoom = '设备存储空间不足，请清理后重试'

/** Whether an error of the device's databases or files says that it is full. */
export function isNoRoom(error: unknown): boolean {
  return (
    /quota|disk is full|disk i\/o|no space left/i.test(String(error)) ||
    String(error).includes(noRoom)
  )
}
