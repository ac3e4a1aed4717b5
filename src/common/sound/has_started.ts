import { answerInTime } from '../../kit/life/answer_in_time'

/** In milliseconds. The system may ask the user before a start, and a long film is long written. */
export const recorderPatience = 60_000

/** What a recorder's answer to "startRecord" means. `giveUp`: it has none, and must not start later. */
export async function hasStarted(answer: Promise<unknown>, giveUp: () => void): Promise<boolean> {
  const value = await answerInTime(answer, recorderPatience)
  if (value === undefined) giveUp()
  return value === true || value === 1
}
