interface Size {
  width: number
  height: number
}

/** A window that was made smaller while somebody typed has no keyboard that could close. */
const longestClosing = 1000

let resting: (() => Size) | undefined

/**
 * A keyboard takes its place from the window, which must not look as if the device had been turned.
 * The root's `data-shape` tells style sheets how it was before, and `data-low` that it was no higher
 * than a phone on its side. While the keyboard is open, the root also has `data-keyboard`, and the
 * former size as `--resting-width` and `--resting-height`.
 */
export function followKeyboard(): void {
  resting = followKeyboardIn(window)
}

/** The size of the window without a keyboard. */
export function restingWindow(): Size {
  return resting?.() ?? sizeOf(window)
}

export function isWide({ width, height }: Size): boolean {
  return width > height
}

/** The same for the page around the app's frame. */
export function followKeyboardIn(view: Window): () => Size {
  const root = view.document.documentElement
  let size = sizeOf(view)
  const tellShape = () => {
    root.dataset['shape'] = isWide(size) ? 'landscape' : 'portrait'
    root.toggleAttribute('data-low', size.height <= 600)
  }
  tellShape()
  const follow = () => {
    const now = sizeOf(view)
    // the device may have been turned while the keyboard was open
    const turned = { width: size.height, height: size.width }
    const covered = [size, turned].find((before) => hasKeyboardOpened(before, now))
    const isOpen = covered !== undefined
    size = covered ?? now
    tellShape()
    root.toggleAttribute('data-keyboard', isOpen)
    const facts = {
      '--resting-width': `${size.width}px`,
      '--resting-height': `${size.height}px`,
    }
    // an empty value takes a property away
    for (const [name, value] of Object.entries(facts)) {
      root.style.setProperty(name, isOpen ? value : '')
    }
  }
  view.addEventListener('resize', follow)
  window.addEventListener('focusout', () => setTimeout(follow, longestClosing))
  return () => size
}

const sizeOf = ({ innerWidth: width, innerHeight: height }: Window): Size => ({ width, height })

/** On a screen that the page has turned, it comes from the side. */
function hasKeyboardOpened(before: Size, now: Size): boolean {
  const isTyping = document.activeElement?.matches('input, textarea') === true
  const isLower = now.width === before.width && now.height < before.height
  const isNarrower = now.height === before.height && now.width < before.width
  return isTyping && (isLower || isNarrower)
}
