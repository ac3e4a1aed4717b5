import type { ComponentProps } from 'react'

/** The texts of the app's icons and drawings as `data:` addresses, by their own. */
const addresses = new Map<string | undefined, string>()

/** From now on they are part of the program: there with their screen, and without a network. */
export function keepOwnPictures(texts: Readonly<Record<string, string>>): void {
  for (const [address, text] of Object.entries(texts))
    addresses.set(address, `data:image/svg+xml,${encodeURIComponent(text)}`)
}

/** The `<img>` for the app's own pictures, with an address in `images/`. */
export function OwnPicture({ src, ...rest }: ComponentProps<'img'>) {
  return <img {...rest} src={addresses.get(src) ?? src} />
}
