/** Takes the focus from the field that has it, which folds the keyboard away. */
export function dropFocus(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}
