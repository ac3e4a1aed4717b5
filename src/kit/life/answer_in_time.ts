/** What was promised, or nothing when it fails or takes longer than `milliseconds`. */
export async function answerInTime<T>(
  answer: Promise<T>,
  milliseconds = 5000,
): Promise<T | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<undefined>((resolve) => {
    timer = setTimeout(() => resolve(undefined), milliseconds)
  })
  try {
    return await Promise.race([answer, late])
  } catch {
    return undefined
  } finally {
    clearTimeout(timer)
  }
}
