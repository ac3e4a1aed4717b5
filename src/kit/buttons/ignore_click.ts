/**
 * Called when a drag or a long press ends: it is no tap. A mouse that lets go over the button on which
 * it began would press it. The gesture library's own filter for this swallows every click of a mouse on
 * a device with a touch screen.
 */
export function ignoreClick(): void {
  window.addEventListener('click', stopEvent, true)
  // the click of a touch comes a little after the finger has left
  setTimeout(() => window.removeEventListener('click', stopEvent, true), 50)
}

function stopEvent(event: Event): void {
  event.stopPropagation()
}
