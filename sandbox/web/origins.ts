// Browsers take every name below "localhost" for this machine, and for an origin of its own. So the
// web pages need no port of their own, also on a tablet behind `adb reverse`.

/** As in settings.json. */
export const webHost = 'h5.localhost'
/** A site that has nothing to do with the platform. */
export const foreignHost = 'elsewhere.localhost'

/** The platform's API and files on an address of their own, as most schools have them. */
export const apiHost = 'api.localhost'

/** What a machine calls itself. */
const ownNames = ['localhost', '127.0.0.1']

/** The app's pages that the platform works with: those of `named`, or else the sandbox's own. */
export function appOrigins(named: string, url: string): string[] {
  const isOwn = !named || ownNames.includes(new URL(named).hostname)
  return isOwn ? ownNames.map((name) => originAt(name, named || url)) : [named]
}

/** Another of the sandbox's origins, for a client that knows this one. */
export function originAt(hostname: string, origin: string): string {
  return Object.assign(new URL(origin), { hostname }).origin
}

/** The address of a page of "/login?type=…", as the app puts it together. */
export function webPageAddress(origin: string, query: string, token: string): string {
  return `${originAt(webHost, origin)}/h5/login?${query}#${token}`
}
