import { readFileSync } from 'node:fs'

const sizes = new URL('src/kit/screen_sizes.json', import.meta.url)
const { tabletAbove } = JSON.parse(readFileSync(sizes, 'utf8'))

// Style sheets write `@media (--tablet)` and `@media (--phone)`, which browsers can't define yet.
export default {
  plugins: [
    {
      postcssPlugin: 'screen-sizes',
      AtRule: {
        media(rule) {
          rule.params = rule.params
            .replaceAll('(--tablet)', `(width > ${tabletAbove}px)`)
            .replaceAll('(--phone)', `(width <= ${tabletAbove}px)`)
        },
      },
    },
    {
      // One such rule anywhere, and the browser styles all siblings of every new element anew.
      postcssPlugin: 'no-universal-siblings',
      Rule(rule) {
        if (/\* [+~] /.test(rule.selector)) throw rule.error('Slow: write `:not(:first-child)`.')
      },
    },
  ],
}
