/*
 * Calls every function on the exported `Net` classes with placeholder arguments and compares the
 * verb and path of the returned sender with the school's endpoint list. Nothing is sent. Both
 * sides are first brought to one form, with parameters written as `1`.
 */
import { expect, test } from 'vitest'
import { setHost } from '../../src/host/current_host'
import type { ZVNetSender } from '../../src/net/zv_net_sender'
import { MemoryHost } from '../../src/testing/memory_host'
import { endpoints } from './domains'

type Method = (...args: unknown[]) => ZVNetSender | Promise<ZVNetSender>

const files = import.meta.glob<Record<string, unknown>>('../../src/net/*_net.ts', { eager: true })

/** Passes for any argument: a record with every member, an empty list, or the number 1. */
const anything: unknown = new Proxy(() => {}, {
  apply: () => anything,
  // Read as text or number the placeholder gives 1, so an id built into a path becomes the same
  // `1` that replaces `{name}` in the known paths.
  get(_target, key) {
    if (key === Symbol.toPrimitive) return () => 1
    return key === Symbol.iterator ? () => [].values() : anything
  },
})

test('the school has an endpoint for every method of the API classes', async () => {
  setHost(new MemoryHost())
  const known = endpoints.map(({ verb, path }) => `${verb} ${path.replace(/\{\w+\}/g, '1')}`)
  const classes = Object.values(files)
    .flatMap((file) => Object.entries(file))
    .filter(([name]) => name.endsWith('Net'))
  // One class for each file, so a file whose class the suffix misses fails here instead of going
  // unchecked.
  expect(classes).toHaveLength(Object.keys(files).length)
  for (const [className, api] of classes) {
    const methods = api as Record<string, Method>
    for (const name of Object.getOwnPropertyNames(api)) {
      // A class's own names include `length`, `name` and `prototype`, which are not functions.
      if (typeof methods[name] !== 'function') continue
      const { requestType, path } = await methods[name](
        ...Array.from({ length: 9 }, () => anything),
      )
      // a path that depends on the marking mode: end-to-end tests or `domains.test.ts` ask for each
      if (className === 'ExamMarkingNet' && !path) continue
      // `/a/b?x=1` becomes `a/b`.
      const request = `${requestType} ${path.replace(/^\/|\?.*/g, '')}`
      expect.soft(known.includes(request), `${className}.${name}: ${request}`).toBe(true)
    }
  }
})
