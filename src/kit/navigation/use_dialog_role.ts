import { useId } from 'react'

/** The properties of an alert's or a sheet's frame: a dialog, named by the first heading in it. */
export function useDialogRole() {
  const id = useId()
  const ref = (frame: HTMLElement | null) => {
    const title = frame?.querySelector('h1, h2')
    if (!title) return
    title.id ||= id
    frame?.setAttribute('aria-labelledby', title.id)
  }
  return { ref, role: 'dialog', 'aria-modal': true } as const
}
