/*
 * Measures the longest gap between frames while a thread of 500 messages is scrolled and while its
 * field is typed into. The thread is filled up in the sandbox before the conversation opens.
 */
import { Topics } from '../../sandbox/questions/topics'
import { type Bench, ms } from '../bench/bench'
import { gapsWhile } from '../bench/frame_gaps'
import { field, openConversation, thread } from './open_conversation'

export const bench: Bench = {
  'a thread of 500 messages': async ({ app, state, page }) => {
    const { replies, question } = state.part(Topics).named('分式方程我总是算错')
    // 499 replies and the question make 500. The list grows while it is read, so its messages
    // repeat in turn.
    for (let id = 1; replies.length < 499; id++) replies.push({ ...(replies[id] ?? question), id })
    await openConversation(app, '长对话')
    const oldest = thread(app).locator('> *').first()
    // Older messages load as the top comes into view, and the element may be replaced meanwhile,
    // hence the ignored error.
    while (!(await app.button('查看原题').isVisible()))
      await oldest.scrollIntoViewIfNeeded().catch(() => {})
    await page.mouse.move(640, 300)
    const scrolling = await gapsWhile(page, async () => {
      for (let step = 0; step < 150; step++) await page.mouse.wheel(0, 240)
    })
    const typing = await gapsWhile(page, () => field(app).pressSequentially('x+2=7 '.repeat(15)))
    return Object.entries({ scrolling, typing }).map(([what, gaps]) => ({
      text: `longest frame while ${what}: ${ms(Math.max(...gaps))} (limit 50)`,
      isOverLimit: Math.max(...gaps) > 50,
    }))
  },
}
