/*
 * Takes its picture where `startAtQuestions` leaves the app.
 */
import { startAtQuestions } from '../pages/ask_lists'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  questions: startAtQuestions,
}
