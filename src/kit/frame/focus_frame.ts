/**
 * The frame around what has the focus is for those who move it with keys. By itself the browser also
 * draws it around a button that gets the focus back from a field, whoever has tapped there.
 */
export function followKeys(): void {
  window.addEventListener('keydown', (event) => isTyped(event) || showFrame(true), true)
  window.addEventListener('pointerdown', () => showFrame(false), true)
}

/** A text, and the key that ends it, also come from the keyboard on the screen. */
function isTyped({ target, key }: KeyboardEvent): boolean {
  return key !== 'Tab' && target instanceof Element && target.matches(':read-write')
}

function showFrame(isShown: boolean): void {
  document.documentElement.classList.toggle('uses-keys', isShown)
}
