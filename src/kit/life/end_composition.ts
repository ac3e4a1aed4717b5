/** The field in which text is being composed, like Pinyin on its way to Chinese. */
let composing: HTMLElement | undefined

/**
 * A tap on a button first ends what is being composed, so that the field has judged it before the
 * button acts: buttons leave the focus where it is, and with it the composition.
 */
export function followCompositions(): void {
  window.addEventListener('compositionstart', follow, true)
  window.addEventListener('compositionend', follow, true)
  window.addEventListener('click', hearTap, true)
}

export function endComposition(): void {
  const field = composing
  field?.blur()
  field?.focus({ preventScroll: true })
}

function follow({ type, target }: Event): void {
  composing = type === 'compositionstart' ? (target as HTMLElement) : undefined
}

function hearTap({ target }: Event): void {
  if (target !== composing) endComposition()
}
