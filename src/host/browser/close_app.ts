const mark = 'app closed'

/** A page can't close itself. It loads again and then shows that the app is closed. */
export function closeApp(): void {
  sessionStorage.setItem(mark, 'yes')
  parent.location.reload()
}

/** Whether the app has just been closed; the next start opens it. */
export function isClosed(): boolean {
  const closed = sessionStorage.getItem(mark) !== null
  sessionStorage.removeItem(mark)
  return closed
}
