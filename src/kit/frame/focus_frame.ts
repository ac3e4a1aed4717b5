/**
 * The frame around what has the focus is for those who use keys. By itself the browser also draws it
 * around a button that gets the focus back from a field, whoever has tapped there.
 */
export function followKeys(): void {
  window.addEventListener('keydown', follow, true)
  window.addEventListener('pointerdown', follow, true)
}

function follow({ type }: Event): void {
  document.documentElement.classList.toggle('uses-keys', type === 'keydown')
}
