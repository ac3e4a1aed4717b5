import { randomBytes, randomUUID } from 'node:crypto'
import type { OssPrefixType, ResourceType } from '../../src/net/qor_videocenter_net'
import { Refusal } from '../server/refusal'
import type { BookPage } from '../sheets/book_page'

/** A file, and what the platform knows of its use. */
export interface StoredObject {
  bytes: Buffer<ArrayBuffer>
  type: string
  /** The client has reported it. */
  upload: boolean
  /** A saved record uses it. */
  inUse: boolean
}

/** Temporary credentials, good for writing these objects. */
export interface Grant {
  accessKeyId: string
  accessKeySecret: string
  securityToken: string
  expiration: Date
  objectPaths: string[]
}

interface FileRequest {
  count: number
  ossPrefixType: OssPrefixType
  resourceType: ResourceType
  suffix: string
  /** Where the files of this school go. */
  folder: string
}

const hour = 3600_000

/** The files that belong to the school's records. */
export class ObjectStorage {
  readonly bucket = 'lumora'
  /**
   * What pages of other origins hear. `asked`: that they may read an answer, if their request named
   * the origin; a browser that has kept another answer knows nothing of it. `varied`: that too, and
   * the browser tells both answers apart. `none`: nothing, so that they can only show the pictures.
   */
  cors: 'asked' | 'varied' | 'none' = 'asked'
  /** By their paths: pages of exercise books that are drawn when somebody asks for them. */
  readonly photos = new Map<string, BookPage>()
  private readonly objects = new Map<string, StoredObject>()
  private readonly lost = new Set<string>()
  private readonly grants = new Map<string, Grant>()
  private port = ''

  /** Told once the storage listens. */
  openAt(url: string): void {
    this.port = new URL(url).port
  }

  /** The storage's address for a client that knows the platform by `origin`. */
  root(origin: string): string {
    const url = new URL(origin)
    url.port = this.port
    return url.origin
  }

  address(origin: string, path: string): string {
    return `${this.root(origin)}/${path.split('/').map(encodeURIComponent).join('/')}`
  }

  grant({ count, ossPrefixType, resourceType, suffix, folder }: FileRequest): Grant {
    const place = `${ossPrefixType}/${resourceType}/${folder}`
    const grant = {
      accessKeyId: `STS.${randomBytes(9).toString('hex')}`,
      accessKeySecret: randomBytes(24).toString('base64'),
      securityToken: randomBytes(48).toString('base64'),
      expiration: new Date(Date.now() + hour),
      objectPaths: Array.from({ length: count }, () => `${place}/${randomUUID()}.${suffix}`),
    }
    this.grants.set(grant.accessKeyId, grant)
    return grant
  }

  grantOf(accessKeyId: string): Grant | undefined {
    return this.grants.get(accessKeyId)
  }

  put(path: string, bytes: Buffer<ArrayBuffer>, type: string): void {
    this.objects.set(path, { bytes, type, upload: false, inUse: false })
  }

  /** The file is gone for good, also where it would be drawn for whoever asks. */
  lose(url: string): void {
    this.lost.add(this.pathOf(url))
  }

  isLost(path: string): boolean {
    return this.lost.has(path)
  }

  find(path: string): StoredObject | undefined {
    return this.objects.get(path)
  }

  /** Whether the file counts as stored, although nobody may have asked for it yet. */
  isMadeOnDemand(path: string): boolean {
    return this.photos.has(path) || /^(sounds|clips)\//.test(path)
  }

  at(url: string): StoredObject | undefined {
    return this.find(this.pathOf(url))
  }

  pathOf(url: string): string {
    return URL.canParse(url) ? decodeURIComponent(new URL(url).pathname.slice(1)) : url
  }

  /** The stroke files that results name. A result whose strokes were never stored would lose them. */
  named(urls: readonly string[]): StoredObject[] {
    return urls.filter(Boolean).map((url) => {
      const file = this.at(url)
      if (!file) throw new Refusal('RESOURCE_NOT_FOUND', `批注文件不存在：${url}`)
      return file
    })
  }
}
