import { type CDPSession, expect, type FrameLocator, type Locator } from '@playwright/test'

export interface Place {
  x: number
  y: number
}

export type TouchType = 'touchStart' | 'touchMove' | 'touchEnd' | 'touchCancel'

/** One event of real fingers; `places` are all that are on the screen after it. */
export async function sendTouch(
  devtools: CDPSession,
  type: TouchType,
  ...places: Place[]
): Promise<void> {
  const touchPoints = places.map((place, id) => ({ ...place, id }))
  await devtools.send('Input.dispatchTouchEvent', { type, touchPoints })
}

export async function middleOf(control: Locator): Promise<Place> {
  const { x = 0, y = 0, width = 0, height = 0 } = (await control.boundingBox()) ?? {}
  return { x: x + width / 2, y: y + height / 2 }
}

/** A finger's way. Each step takes a frame or more: with five the finger is quick, with twenty it is calm. */
export async function swipe(
  devtools: CDPSession,
  from: Place,
  to: Place,
  steps = 5,
): Promise<void> {
  await sendTouch(devtools, 'touchStart', from)
  for (let step = 1; step <= steps; step++) {
    const way = (start: number, end: number) => start + ((end - start) * step) / steps
    await sendTouch(devtools, 'touchMove', { x: way(from.x, to.x), y: way(from.y, to.y) })
  }
  await sendTouch(devtools, 'touchEnd')
}

/** That each button reacts 44 high, and none where another does. */
export async function expectRoomToTouch(buttons: Locator): Promise<void> {
  await buttons.first().waitFor()
  const boxes = await buttons.evaluateAll((all) =>
    all.map((one) => one.getBoundingClientRect().toJSON() as DOMRect),
  )
  expect(Math.min(...boxes.map(({ height }) => height))).toBeGreaterThanOrEqual(44)
  const overlaps = boxes.filter((one, at) =>
    boxes
      .slice(at + 1)
      .some(
        (other) =>
          one.left < other.right &&
          other.left < one.right &&
          one.top < other.bottom &&
          other.top < one.bottom,
      ),
  )
  expect(overlaps).toEqual([])
}

/** Taps the button of this name within a view or a web page. */
export async function tap(place: Locator | FrameLocator, name: string | RegExp): Promise<void> {
  // the button stands still in its web page while the whole page slides in
  if ('owner' in place) await place.owner().click({ trial: true })
  await place.getByRole('button', { name, exact: true }).click()
}

/**
 * Taps a button until what it leads to shows. A button ignores a second tap within a second, so one
 * that was tapped just now, also under another label, may need a further tap.
 */
export async function tapUntil(button: Locator, arrived: Locator): Promise<void> {
  await expect(async () => {
    if (await arrived.isVisible()) return
    // one that rests while it works would be tapped as soon as it is something else
    if (await button.isEnabled({ timeout: 2000 })) await button.click({ timeout: 2000 })
    await arrived.waitFor({ timeout: 2000 })
  }).toPass()
}
