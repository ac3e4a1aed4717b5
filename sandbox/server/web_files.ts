/*
 * Answers requests for the files of one folder, from memory after the first read. An address
 * becomes a path within the folder, and the file's size and time of change decide whether the kept
 * copy still holds. The same version goes out as the ETag, so a browser that already has the file
 * gets a 304 without a body.
 */
import { readFile, stat } from 'node:fs/promises'
import { join, normalize, sep } from 'node:path'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import type { Context } from 'hono'
import { getMimeType } from 'hono/utils/mime'

const compress = promisify(gzip)
const compressible = /^text\/|json|javascript|svg|wasm/

interface WebFile {
  version: string
  type: string
  plain: Buffer<ArrayBuffer>
  zipped: Buffer<ArrayBuffer> | undefined
}

/** Serves a built web app. Each file is read and compressed once. */
export class WebFiles {
  private readonly folder: string
  private readonly files = new Map<string, WebFile>()

  constructor(folder: string) {
    // The separator at the end keeps a neighbour such as "web-old" from passing for a path within
    // "web".
    this.folder = join(folder, sep)
  }

  async serve(c: Context): Promise<Response> {
    const file = await this.find(c.req.path)
    if (!file) return c.text('没有这个页面', 404)
    const headers: Record<string, string> = {
      'Content-Type': file.type,
      ETag: file.version,
      Vary: 'Accept-Encoding',
      // the build names these after their content
      'Cache-Control': c.req.path.startsWith('/assets/')
        ? 'public, max-age=31536000, immutable'
        : 'no-cache',
    }
    if (c.req.header('If-None-Match') === file.version) return c.body(null, 304, headers)
    const takesGzip = /\bgzip\b/.test(c.req.header('Accept-Encoding') ?? '')
    if (!file.zipped || !takesGzip) return c.body(file.plain, 200, headers)
    return c.body(file.zipped, 200, { ...headers, 'Content-Encoding': 'gzip' })
  }

  private async find(address: string): Promise<WebFile | undefined> {
    const path = normalize(
      join(this.folder, address.endsWith('/') ? `${address}index.html` : address),
    )
    if (!path.startsWith(this.folder)) return undefined
    const state = await stat(path).catch(() => undefined)
    if (!state?.isFile()) return undefined
    // Weak, because the plain and the zipped body go out under the same tag.
    const version = `W/"${state.size}-${state.mtimeMs}"`
    const known = this.files.get(path)
    if (known?.version === version) return known
    const plain = await readFile(path)
    const type = getMimeType(path) ?? 'application/octet-stream'
    // Undefined for an image such as a PNG, which `serve` then sends plain.
    const zipped = compressible.test(type) ? await compress(plain) : undefined
    const file = { version, type, plain, zipped }
    this.files.set(path, file)
    return file
  }
}
