/*
 * Checks which pieces `splitAtLinks` takes for links, those at odd indexes, and that joining all
 * pieces gives the text back. Long texts of repeated signs guard its speed.
 */
import { expect, test } from 'vitest'
import { splitAtLinks } from './split_at_links'

test.each([
  ['见 https://school.test/a?b=1 和a.b。', ['https://school.test/a?b=1', 'a.b']],
  ['seehttps://a.b 3.5分 .5 5. ..', ['https://a.b', '3.5']],
  ['http://.a ftp://x.y:80/z.w a.https://b', ['//.a', 'ftp://x.y', '80/z.w', 'a.https']],
  ['... …… https://', ['...']],
])('links in %s', (text, links) => {
  const pieces = splitAtLinks(text)
  expect(pieces.filter((_, index) => index % 2 === 1)).toEqual(links)
  expect(pieces.join('')).toBe(text)
})

test.each(['a', '.a'.padEnd(40, 'a'), '/', 'https://a', 'https://', 'a. ', '1-', '%', '字'])(
  'a long text of "%s" is searched in no time',
  (piece) => {
    // At this length, a search begun again at every sign of a run would take quadratic time.
    const text = piece.repeat(400_000 / piece.length)
    const start = performance.now()
    splitAtLinks(text)
    splitAtLinks(`.${text}`)
    expect(performance.now() - start).toBeLessThan(500)
  },
)
