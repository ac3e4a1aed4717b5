/**
 * While text is composed in the field: a tap that finds it refused ends the composition, and does
 * nothing else.
 */
export function watchTaps(field: HTMLElement, isRefused: () => boolean): void {
  const composing = new AbortController()
  const { signal } = composing
  const judge = () => {
    if (!field.isConnected) composing.abort()
    else if (isRefused()) {
      ignoreTap()
      field.blur()
    }
  }
  field.addEventListener('compositionend', () => composing.abort(), { signal })
  // it comes before the focus moves, and only for a tap
  window.addEventListener('mousedown', judge, { capture: true, signal })
}

/** The one that has just begun. */
function ignoreTap(): void {
  const tapping = new AbortController()
  const options = { capture: true, signal: tapping.signal }
  const ignore = (click: Event) => {
    click.stopPropagation()
    click.preventDefault()
    tapping.abort()
  }
  window.addEventListener('click', ignore, options)
  window.addEventListener('pointerdown', () => tapping.abort(), options)
}
