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
      // Chromium 109 has no `scrollbar-width`, and with a mouse its bars would lie on tabs and keys.
      postcssPlugin: 'hidden-scrollbars',
      Declaration(declaration) {
        if (declaration.prop !== 'scrollbar-width' || declaration.value !== 'none') return
        const selectors = declaration.parent.selectors.map((one) => `${one}::-webkit-scrollbar`)
        const bars = declaration.parent.cloneAfter({ selector: selectors.join() })
        bars.removeAll()
        bars.append(declaration.clone({ prop: 'display', value: 'none' }))
      },
    },
    {
      // It passes over what it doesn't know. The build puts nesting and more in older words for it,
      // but not these; `text-wrap` and others that only decorate may stay.
      postcssPlugin: 'no-newer-than-chromium-109',
      Declaration(declaration) {
        const [name] = /subgrid|(color-mix|light-dark|round)(?=\()/.exec(declaration.value) ?? []
        if (name) throw declaration.error(`Chromium 109 has no \`${name}\`.`)
      },
      AtRule(rule) {
        const isNew = rule.name === 'scope' || /\bstyle\(/.test(rule.params)
        if (isNew) throw rule.error(`Chromium 109 has no \`@${rule.name} ${rule.params}\`.`)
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
