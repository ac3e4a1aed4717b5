import type { Bench } from '../bench/bench'
import { gapsWhile } from '../bench/frame_gaps'
import { ClassworkMarkingScreen } from '../pages/classwork_marking_screen'
import type { Rig } from '../rig'

const strokes = 40
/** In milliseconds: a frame that comes later was missed. */
const lateFrame = 25
/** By so many late frames two like runs may differ. */
const noise = 10

export const bench: Bench = {
  'writing drafts over 1,000 strokes': async (rig) => {
    const { app, page } = rig
    // the first two blanks share a picture, so every stroke writes two drafts
    const screen = await ClassworkMarkingScreen.start(app, { question: '1' })
    await screen.draw()
    await app.button('下一份').click()
    await screen.shows('（2/12）')
    await page.evaluate(fillDrafts)
    await app.button('上一份').click()
    await screen.shows('（1/12）')
    await app.button('画笔').click()
    const box = await screen.board.boundingBox()
    if (!box) throw new Error('no board')
    const lateFrames = async () => {
      const gaps = await gapsWhile(page, () => write(rig, box.x + 400, box.y + box.height / 2))
      return gaps.filter((gap) => gap > lateFrame).length
    }
    const writing = await lateFrames()
    // a read that never ends holds back every write behind it
    const inside = await app.inside()
    await inside.evaluate(({ host }) => void (host().drafts.get = () => new Promise(() => {})))
    const idle = await lateFrames()
    const text = `late frames in ${strokes} strokes: ${writing}, and ${idle} when no draft is written`
    return [{ text, isOverLimit: writing > idle + noise }]
  },
}

/** Each stroke begins as soon as the last has ended, while its draft is written. */
async function write({ page }: Rig, left: number, y: number): Promise<void> {
  for (let stroke = 0; stroke < strokes; stroke++) {
    const x = left + stroke * 10
    await page.mouse.move(x, y)
    await page.mouse.down()
    await page.mouse.move(x + 30, y + 20, { steps: 12 })
    await page.mouse.up()
  }
}

/** Runs in the page: every draft gets 1,000 strokes of 40 points. */
function fillDrafts(): Promise<unknown> {
  const histories = Array.from({ length: 1000 }, (_stroke, at) => ({
    points: Array.from({ length: 40 }, (_point, step) => [
      (at % 40) * 15 + step / 4,
      Math.floor(at / 40) * 4 + (step % 5) + 0.25,
    ]),
  }))
  return new Promise((done) => {
    const opening = indexedDB.open('drafts')
    opening.addEventListener('success', () => {
      const transaction = opening.result.transaction('values', 'readwrite')
      const walk = transaction.objectStore('values').openCursor()
      walk.addEventListener('success', () => {
        const draft = walk.result
        draft?.update(JSON.stringify({ ...JSON.parse(draft.value as string), histories }))
        draft?.continue()
      })
      transaction.addEventListener('complete', () => done(undefined))
    })
  })
}
