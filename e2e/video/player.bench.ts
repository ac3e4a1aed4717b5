/*
 * Measures how long a video takes from the tap on its row to its first frame, and whether the page
 * changes needlessly while one plays. The times are gathered by listeners inside the page, so the
 * delay of the test's own calls isn't counted. A long video plays first, then the short ones in
 * two rounds, and the last of them is still the subject when the changes are counted.
 */
import { shortClips, clips } from '../../sandbox/videos/clips'
import { type Bench, timesFigure } from '../bench/bench'
import { openAnswerVideos } from '../pages/player'

export const bench: Bench = {
  'a video starts and plays': async ({ app, state }) => {
    await app.start()
    const player = await openAnswerVideos(app, { state }, ['long', ...shortClips])
    await player.plays('long')
    // The handle keeps the array in the page, where the listeners go on filling it.
    const watch = await player.video.evaluateHandle((video: HTMLVideoElement) => {
      const times: number[] = []
      let tapped = 0
      // Listening in the capture phase notes the tap before the player's own handlers run. The
      // time of an event and `performance.now` count from the same origin: a tap at 5000 and a
      // frame at 5120 give 120 ms.
      addEventListener('click', ({ timeStamp }) => (tapped = timeStamp), true)
      video.addEventListener('loadstart', () =>
        video.requestVideoFrameCallback(() => times.push(performance.now() - tapped)),
      )
      return times
    })
    for (const [at, clip] of [...shortClips, ...shortClips].entries()) {
      await player.row(clips[clip].title).tap()
      // Goes on only when this clip has shown its frame: for `at` 0 the array must hold one time,
      // for `at` 1 two. Otherwise the next tap would overwrite the time of this one.
      while ((await watch.evaluate(({ length }) => length)) <= at) await app.page.waitForTimeout(50)
    }
    // Gives the start of the last clip a second to settle, so that its changes aren't counted.
    await app.page.waitForTimeout(1000)
    const elsewhere = await player.video.evaluate(changesBesideProgress)
    return [
      timesFigure('from the tap to the first frame', await watch.jsonValue(), 500),
      {
        text: `changes of the page beside slider and clock in 3 s: ${elsewhere} (limit 0)`,
        isOverLimit: elsewhere > 0,
      },
    ]
  },
}

/**
 * Runs in the page, so it may use nothing from outside its own body. It collects every changed
 * node for three seconds and returns how many lie outside the slider and the clock, which have to
 * move.
 */
async function changesBesideProgress(): Promise<number> {
  const changed: Node[] = []
  const everything = { subtree: true, childList: true, attributes: true, characterData: true }
  new MutationObserver((all) => changed.push(...all.map(({ target }) => target))).observe(
    document.body,
    everything,
  )
  await new Promise((resolve) => setTimeout(resolve, 3000))
  // A change of text reports the text node, and `closest` exists only on elements, so its parent
  // stands in. A text node without a parent counts as a change elsewhere.
  const elements = changed.map((node) => (node instanceof Element ? node : node.parentElement))
  return elements.filter((one) => !one?.closest('.vh-slider, [role=timer]')).length
}
