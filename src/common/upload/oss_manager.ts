import settings from '../../../settings.json'
import { kind, qorModel, type QorRead } from '../../json/qor_model'
import { ask, valueOf } from '../../net/ask'
import {
  QorVideocenterNet,
  type OssPrefixType,
  type ResourceType,
} from '../../net/qor_videocenter_net'
import { Auth } from './auth'
import { Client, type OnSendProgress, type OssFile } from './client'

export interface OssUpload {
  files: readonly OssFile[]
  ossPrefixType: OssPrefixType
  resourceType: ResourceType
  /** Of the stored files, without the dot. */
  suffix: string
  /** One for each file. */
  onSendProgressList?: readonly OnSendProgress[] | undefined
}

/** What the server gives for one batch: a place for each file and the right to write there. */
type Grant = QorRead<typeof Grant>

const text = kind.required(kind.text)
const Token = qorModel({
  bucket: text,
  endpoint: text,
  customDomain: text,
  accessKeyId: text,
  accessKeySecret: text,
  securityToken: text,
  objectPaths: kind.required(kind.list(text)),
})
const Grant = kind.into(qorModel({ token: Token }), ({ token }) => ({
  client: new Client(token, new Auth(token)),
  objectPaths: token.objectPaths,
}))

/** Puts files into the object storage. Records at the server carry only their addresses. */
export class OssManager {
  /**
   * The addresses of all files, in their order. Undefined when a file could not be stored; the
   * files are untouched and can be sent again.
   */
  static async uploadFiles_v2(upload: OssUpload): Promise<string[] | undefined> {
    const { files, resourceType, onSendProgressList } = upload
    const grant = await requestGrant(upload)
    if (!grant) return undefined
    const { client, objectPaths } = grant
    const puts = objectPaths.map(async (path, index) => {
      const file = files[index]
      const url = file && (await client.putObject(file, path, onSendProgressList?.[index]))
      return url === undefined ? [] : [{ path, url }]
    })
    const stored = (await Promise.all(puts)).flat()
    // strokes belong to their record from the start
    if (resourceType !== 'JSON' && stored.length > 0) {
      mark(
        false,
        stored.map(({ path }) => path),
      )
    }
    const isComplete = stored.length > 0 && stored.length === files.length
    return isComplete ? stored.map(({ url }) => url) : undefined
  }

  /** Tells the server that a saved record uses these files. */
  static markFileInUse(urls: readonly string[]): void {
    if (urls.length > 0) mark(true, urls.map(objectPathOf))
  }
}

async function requestGrant(upload: OssUpload): Promise<Grant | undefined> {
  const { files, ossPrefixType, resourceType, suffix } = upload
  const sender = QorVideocenterNet.post_green_resource_url_generate(
    files.length,
    ossPrefixType,
    resourceType,
    suffix,
  )
  return valueOf(await ask(sender, Grant))
}

/** A failure of this note changes nothing for the user's files. */
function mark(inUse: boolean, objectPaths: string[]): void {
  void ask(QorVideocenterNet.post_green_resource_url_mark(inUse, objectPaths), kind.nothing)
}

/** The storage key behind an address, as the server knows it. */
function objectPathOf(url: string): string {
  if (!url.startsWith('http')) return url
  const fileServers = Object.values(settings.environments).map(
    ({ picUrl }) => new URL(picUrl, location.href).href,
  )
  const known = fileServers.find((address) => url.startsWith(address))
  return decodeURIComponent(
    known ? url.slice(known.length) : url.replace(/^https?:\/\/[^/]*\//, ''),
  )
}
