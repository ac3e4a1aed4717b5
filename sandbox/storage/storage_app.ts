/*
 * Serves the object storage over HTTP. Every request except a preflight is recorded and given a
 * fate, which can drop it, refuse it, delay it or cut off its reply; otherwise a PUT is checked
 * for its signature and stored, and other verbs read. Reading looks for a stored file first, then
 * for a page to draw, which the picture workshop renders, and the result leaves whole or as a byte
 * range.
 */
import { createHash } from 'node:crypto'
import type { HttpBindings } from '@hono/node-server'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import { Hono, type Context } from 'hono'
import { getMimeType } from 'hono/utils/mime'
import { SchoolFiles } from '../files/school_files'
import { sendBadly } from '../files/send_badly'
import type { SandboxState } from '../school/sandbox_state'
import { breakOff } from '../server/platform_app'
import type { Traffic } from '../server/traffic'
import { deliverClip } from '../videos/clips'
import { uploadFolder, VideoStore } from '../videos/video_store'
import { byteRange } from './byte_range'
import { withOrientation } from './exif_orientation'
import type { ObjectStorage } from './object_storage'
import { PictureWorkshop } from './picture_workshop'
import { deliverSound } from './sounds'
import { findFault } from './storage_signature'

type Env = { Bindings: HttpBindings }

/** How tests name all reading and all writing: "GET storage", "PUT storage". */
export const storageRequests = [
  { verb: 'GET', path: 'storage' },
  { verb: 'PUT', path: 'storage' },
] as const

/**
 * Taken once when the module loads, so all files share one Last-Modified.
 */
const opened = new Date().toUTCString()

/** The object storage, on an origin of its own. Tests play its network like the API's. */
export function storageApp(state: SandboxState, traffic: Traffic): Hono<Env> {
  const app = new Hono<Env>()
  app.all('*', async (c) => {
    const verb = c.req.method
    // Set before anything answers, so that refusals and errors carry these headers too and a page
    // can read them.
    allowOtherOrigins(c, state.storage)
    if (verb === 'OPTIONS') return c.body(null, state.storage.cors === 'none' ? 403 : 200)
    const { pathname, searchParams } = new URL(c.req.url)
    const path = decodeURIComponent(pathname.slice(1))
    const params = { path, ...Object.fromEntries(searchParams) }
    // The code stays empty until there is a response; a dropped request never gets one.
    const record = { verb, path: 'storage', params, username: '', code: '' }
    traffic.record(record)
    const fate = traffic.fateOf(verb, 'storage', c.req.url, c.req.url)
    // Here nothing has been read or stored yet. With `dropReply` the work is done first, so an
    // upload is kept although the client hears nothing.
    if (fate?.kind === 'drop') return breakOff(c)
    const isRefused = fate?.kind === 'refuse'
    const response = isRefused
      ? c.text('ServiceUnavailable', 503)
      : await (verb === 'PUT' ? write(c, state, path) : read(c, state, path))
    record.code = String(response.status)
    await traffic.wait(fate)
    return fate?.kind === 'dropReply' ? breakOff(c) : response
  })
  return app
}

/** What an upload sends. A preflight asks for them. */
const uploadHeaders = [
  'authorization',
  'content-type',
  'x-oss-date',
  'x-oss-forbid-overwrite',
  'x-oss-object-acl',
  'x-oss-security-token',
  'x-oss-storage-class',
]

/** Only who names an origin hears that its pages may read and write here. */
function allowOtherOrigins(c: Context<Env>, { cors }: ObjectStorage): void {
  const origin = c.req.header('Origin')
  if (cors === 'varied') c.header('Vary', 'Origin')
  if (cors === 'none' || origin === undefined) return
  c.header('Access-Control-Allow-Origin', origin)
  if (c.req.method !== 'OPTIONS') return
  c.header('Access-Control-Allow-Methods', 'GET, HEAD, PUT')
  c.header('Access-Control-Allow-Headers', uploadHeaders.join(', '))
  c.header('Access-Control-Max-Age', '600')
}

async function write(c: Context<Env>, state: SandboxState, path: string): Promise<Response> {
  const { storage } = state
  const bytes = Buffer.from(await c.req.arrayBuffer())
  // Video uploads are checked by the video store, from the Authorization header alone; other paths
  // need a grant in the object storage.
  const fault = path.startsWith(uploadFolder)
    ? state.part(VideoStore).uploadFault(path, c.req.header('Authorization'))
    : findFault(storage, path, c.req.raw.headers)
  if (fault !== undefined) return c.body(refusal(fault), 403, { 'Content-Type': 'application/xml' })
  // Storing also resets `upload` and `inUse` to false, so a file counts as unreported until
  // something marks it.
  storage.put(path, bytes, c.req.header('Content-Type') ?? '')
  return c.body(null, 200)
}

/** Who is refused for a wrong clock hears the right time. */
function refusal(code: string): string {
  const time = code === 'RequestTimeTooSkewed' ? new Date().toISOString() : ''
  return `<Error><Code>${code}</Code>${time && `<ServerTime>${time}</ServerTime>`}</Error>`
}

async function read(c: Context<Env>, state: SandboxState, path: string): Promise<Response> {
  // Has to come first: a lost sound would otherwise be made anew, and a lost page drawn again.
  if (state.storage.isLost(path)) return c.text('NoSuchKey', 404)
  const instruction = c.req.query('x-oss-process') ?? ''
  // Puts a missing sound into the storage, so it must run before `find` looks there.
  await deliverSound(state.storage, path)
  await deliverClip(state.storage, path)
  const transfer = state.part(SchoolFiles).deliver(path)
  const object = state.storage.find(path)
  if (object && transfer) {
    // Writes to Node's own response, hence the marker that keeps the server adapter from sending a
    // second one.
    void sendBadly(c.env.outgoing, object, transfer)
    return RESPONSE_ALREADY_SENT
  }
  const sheet = object ? undefined : state.sheets.page(path)
  // A stored file wins over a drawn page, and a page registered in `photos` over one from the
  // books.
  const book = object ? undefined : (state.storage.photos.get(path) ?? state.books.page(path))
  const source = object ?? (sheet && { sheet }) ?? (book && { book })
  if (!source) return c.text('NoSuchKey', 404)
  // Stored bytes go out untouched if no change is asked for. Sheets and book pages pass through
  // the workshop even with an empty instruction, because they have no bytes yet.
  if (object && instruction === '') return send(c, object.bytes, object.type)
  try {
    const picture = await PictureWorkshop.instance.make(source, instruction)
    const file = book?.hasOrientation ? withOrientation(picture, book.degrees) : picture
    return send(c, file, getMimeType(path) ?? '')
  } catch (error) {
    return c.text(`InvalidArgument: ${String(error)}`, 400)
  }
}

/** A key is never written twice, so a browser may keep what it has, and the address names the content. */
function send(c: Context<Env>, bytes: Buffer<ArrayBuffer>, type: string): Response {
  // The ETag is a hash of the address including its query, so each crop of a picture has a tag of
  // its own.
  const headers = {
    'Content-Type': type,
    'Accept-Ranges': 'bytes',
    'Cache-Control': 'max-age=600',
    ETag: `"${createHash('md5').update(c.req.url).digest('hex')}"`,
    'Last-Modified': opened,
  }
  if (c.req.header('If-None-Match') === headers.ETag) return c.body(null, 304, headers)
  // A missing or malformed header gives undefined, and so the whole file.
  const range = byteRange(c.req.header('Range') ?? '', bytes.length)
  if (range === undefined) return c.body(bytes, 200, headers)
  // An empty file ends here for "bytes=0-" too, since its last byte would be -1.
  if (range === 'outside') return c.body(null, 416, { 'Content-Range': `bytes */${bytes.length}` })
  const [first, last] = range
  // `last` is included but `subarray` stops before its end: "bytes=2-4" takes subarray(2, 5),
  // three bytes.
  return c.body(bytes.subarray(first, last + 1), 206, {
    ...headers,
    'Content-Range': `bytes ${first}-${last}/${bytes.length}`,
  })
}
