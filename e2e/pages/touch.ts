import type { CDPSession, FrameLocator, Locator } from '@playwright/test'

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

/** Taps the button of this name within a view or a web page. */
export function tap(place: Locator | FrameLocator, name: string | RegExp): Promise<void> {
  return place.getByRole('button', { name, exact: true }).click()
}
