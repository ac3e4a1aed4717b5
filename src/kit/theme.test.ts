/*
 * Reads the style sheets under `src` as plain text and checks their conventions. Both tests gather
 * the offenders in a list and expect it to be empty, so a failure names the files.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/**
 * Lower case lets `#1A2B3C` in one file match `#1a2b3c` in another.
 */
const read = (path: string) => readFileSync(`src/${path}`, 'utf8').toLowerCase()
const sheets = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((path) => path.endsWith('.css') && path !== 'kit/theme.css')
  .map((path) => ({ path, text: read(path) }))

test('style sheets take the colours of the palette and the width of a tablet by their names', () => {
  const palette = [...read('kit/theme.css').matchAll(/(--[\w-]+): (#\w{6});/g)]
  const spelled = sheets.flatMap(({ path, text }) => [
    ...palette
      .filter(([, , colour = '']) => text.includes(colour))
      .map(([, name, colour]) => `${path}: ${colour} is var(${name})`),
    ...(/@media.*width\D*(599|600|601)px/.test(text) ? [`${path}: (--tablet) or (--phone)`] : []),
    // it changes with a keyboard
    ...(/@media.*orientation/.test(text) ? [`${path}: :where([data-shape='…'])`] : []),
  ])
  // With no palette found, the colour check below would pass without comparing anything.
  expect(palette).not.toEqual([])
  expect(spelled).toEqual([])
})

test('the style sheets of the kit and of the shared views lie in their layers', () => {
  const layers: Record<string, string> = { kit: 'kit', common: 'shared', global: 'shared' }
  const outside = sheets.filter(({ path, text }) => {
    const layer = layers[path.split('/')[0] ?? '']
    return layer !== undefined && !text.includes(`@layer ${layer} {`)
  })
  expect(outside.map(({ path }) => path)).toEqual([])
})
