/** What a recorder's answer to "startRecord" means. */
export function hasStarted(answer: Promise<unknown>): Promise<boolean> {
  return answer.then(
    (value) => value === true || value === 1,
    () => false,
  )
}
