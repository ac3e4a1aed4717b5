// Stands in for React's own module of this kind in the built app: see `ownPictures` in vite.config.ts.
import * as react from 'react/jsx-runtime'

export const { Fragment } = react

/** The texts of all icons and drawings, by their addresses. Those of the start are there before the program. */
const texts = import.meta.glob<string>(['/public/images/*.svg', '!**/launch_im*'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

const addresses = new Map<unknown, string>()
for (const [path, text] of Object.entries(texts)) {
  addresses.set(path.replace('/public/', ''), `data:image/svg+xml,${encodeURIComponent(text)}`)
}

export const jsx: typeof react.jsx = (type, props, key) =>
  react.jsx(type, type === 'img' ? withOwnPicture(props) : props, key)

export const { jsxs } = react

function withOwnPicture(props: unknown): unknown {
  const { src } = props as { src?: unknown }
  const address = addresses.get(src)
  return address ? { ...(props as object), src: address } : props
}
