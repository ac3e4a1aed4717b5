/*
 * Checks that a single permit passes from waiter to waiter and is free again at the end.
 */
import { expect, test } from 'vitest'
import { QorSemaphore } from './qor_semaphore'

test('waiters are served in their order, one for each release', async () => {
  const semaphore = new QorSemaphore(1)
  const served: number[] = []
  // Each callback runs up to its await within `map`, so 1 takes the permit and 2 and 3 queue.
  const all = [1, 2, 3].map(async (number) => {
    await semaphore.acquire()
    served.push(number)
  })
  await all[0]
  expect(served).toEqual([1])
  semaphore.release()
  await all[1]
  expect(served).toEqual([1, 2])
  semaphore.release()
  await all[2]
  semaphore.release()
  // the permit is back
  await semaphore.acquire()
  expect(served).toEqual([1, 2, 3])
})
