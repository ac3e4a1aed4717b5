/** "Enter" presses a button once, however long it is held. In a text it goes on beginning lines. */
export function ignoreHeldEnter(): void {
  window.addEventListener('keydown', stopRepeat, true)
}

function stopRepeat(event: KeyboardEvent): void {
  const isText = event.target instanceof HTMLTextAreaElement
  if (!event.repeat || event.key !== 'Enter' || isText) return
  event.preventDefault()
  event.stopPropagation()
}
