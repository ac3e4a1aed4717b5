import { useId } from 'react'

/** The properties of an alert's or a sheet's frame: a dialog, named by its first heading, if any. */
export function useDialogRole() {
  const id = useId()
  const ref = (frame: HTMLElement | null) => {
    const title = frame?.querySelector('h1, h2')
    if (title) frame?.setAttribute('aria-labelledby', (title.id ||= id))
    else frame?.setAttribute('aria-label', '对话框')
  }
  return { ref, role: 'dialog', 'aria-modal': true } as const
}
