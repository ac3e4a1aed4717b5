/*
 * Times how long the next student's sheet takes to accept ink after a submit. Before that it walks
 * to the last of 20 students and back to the first, so each sheet has been opened once; the 19
 * steps that are timed then give full marks and submit.
 */
import { type Bench, timesFigure } from '../bench/bench'
import { timesToNextAnswer } from '../bench/next_answer'
import { ClassworkMarkingScreen } from '../pages/classwork_marking_screen'

const students = 20
/** The board takes ink once it is not busy. */
const picture = '.classwork-note-board[aria-busy=false] img'

export const bench: Bench = {
  'next student with three sheets in the cache': async ({ app, page }) => {
    const entry = { classwork: '轴对称单元检测（整卷批改）', question: '1' }
    const screen = await ClassworkMarkingScreen.start(app, entry)
    for (let at = 2; at <= students; at++) {
      await app.button('下一份').click()
      await screen.shows(`（${at}/${students}）`)
    }
    for (let at = students; at > 1; at--) await app.button('上一份').click()
    await screen.shows(`（1/${students}）`)
    const times = await timesToNextAnswer(page, students - 1, {
      mark: () => screen.give('全对'),
      submit: () => screen.submit(),
      picture,
    })
    return [timesFigure('from "提交" until it takes ink', times, 200)]
  },
}
