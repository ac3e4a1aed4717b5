import { host } from '../../host/current_host'
import { answerInTime } from '../../kit/life/answer_in_time'

/** How the server knows this device. Empty when the host doesn't say. */
export async function deviceId(): Promise<string> {
  return (await answerInTime(host().commonChannel.invoke('deviceID'), 2000)) ?? ''
}
