interface Size {
  width: number
  height: number
}

let resting: Size | undefined

/** A window that was made lower while somebody typed has no keyboard that could close. */
const longestClosing = 1000

/**
 * A keyboard takes its place from the window, which must not look as if the device had been turned.
 * While it is open, `--shape` and `--resting-height` tell style sheets how the window was before.
 */
export function followKeyboard(): void {
  follow()
  window.addEventListener('resize', follow)
  window.addEventListener('focusout', () => setTimeout(follow, longestClosing))
}

/** The size of the window without a keyboard. */
export function restingWindow(): Size {
  return resting ?? windowSize()
}

export function isWide({ width, height }: Size): boolean {
  return width > height
}

function follow(): void {
  const isOpen = resting !== undefined && hasKeyboardOpened(resting)
  if (!isOpen) resting = windowSize()
  const { style } = document.documentElement
  // an empty value takes the property away
  style.setProperty('--shape', isOpen ? (isWide(restingWindow()) ? 'landscape' : 'portrait') : '')
  style.setProperty('--resting-height', isOpen ? `${restingWindow().height}px` : '')
}

const windowSize = (): Size => ({ width: window.innerWidth, height: window.innerHeight })

function hasKeyboardOpened(before: Size): boolean {
  const isTyping = document.activeElement?.matches('input, textarea') === true
  return isTyping && window.innerWidth === before.width && window.innerHeight < before.height
}
