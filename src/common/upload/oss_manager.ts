import { QorEnvironment } from '../../global/qor_environment'
import {
  QorVideocenterNet,
  type OssPrefixType,
  type ResourceType,
} from '../../net/qor_videocenter_net'
import { kind, qorModel } from '../../json/qor_model'
import { QorUser } from '../../model/qor_user'
import { ask, valueOf } from '../../net/ask'
import { silent } from '../../net/qor_sender'
import { write } from '../../net/write'
import { Auth, storageTime } from './auth'
import { Client, type OnSendProgress, type OssFile } from './client'

/** What credentials are asked for. */
export interface OssPurpose {
  ossPrefixType: OssPrefixType
  resourceType: ResourceType
  /** Of the stored files, without the dot. */
  suffix: string
}

export interface OssUpload extends OssPurpose {
  files: readonly OssFile[]
  /** One for each file. */
  onSendProgressList?: readonly OnSendProgress[] | undefined
  /** False for a caller that has its own words for a failure. */
  showToast?: boolean
}

/** What the server gives for one batch: a place for each file and the right to write there. */
interface Grant {
  client: Client
  objectPaths: string[]
  /** In milliseconds since 1970; NaN when the server did not say. */
  expiration: number
}

const text = kind.required(kind.text)
const GrantReply = qorModel({
  token: qorModel({
    objectPaths: kind.required(kind.whole(text)),
    accessKeyId: text,
    accessKeySecret: text,
    securityToken: text,
    expiration: kind.lenient.text,
    endpoint: text,
    bucket: text,
    customDomain: kind.text,
  }),
})

/** In milliseconds: credentials that were asked for ahead must last so much longer to be used. */
const reserve = 120_000

/** Credentials that wait for their one upload. */
const prepared = new Map<string, Promise<Grant | undefined>>()

/** Puts files into the object storage. Records at the server carry only their addresses. */
export class OssManager {
  /**
   * Asks ahead, and silently, for the credentials of the next upload of one such file. While they
   * wait and are valid, a further call sends nothing.
   */
  static prepare(purpose: OssPurpose): void {
    const key = keyOf(purpose, 1)
    const renew = async () => (await takePrepared(key)) ?? requestGrant(purpose, 1, false)
    prepared.set(key, renew())
  }

  /**
   * The addresses of all files, in their order. Undefined when a file could not be stored, or its user
   * has logged out since; the files are untouched and can be sent again.
   */
  static async uploadFiles_v2(upload: OssUpload): Promise<string[] | undefined> {
    const { files, resourceType, onSendProgressList, showToast = true } = upload
    const { session } = QorUser.instance
    const grant =
      (await takePrepared(keyOf(upload, files.length))) ??
      (await requestGrant(upload, files.length, showToast))
    if (!grant) return undefined
    const { client, objectPaths } = grant
    const puts = objectPaths.map(async (path, index) => {
      const file = files[index]
      const url = file && (await client.putObject(file, path, onSendProgressList?.[index]))
      return url === undefined ? [] : [{ path, url }]
    })
    const stored = (await Promise.all(puts)).flat()
    // the record would be saved in the next user's name
    if (session !== QorUser.instance.session) return undefined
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

/** One user's credentials never serve the next. */
function keyOf({ ossPrefixType, resourceType, suffix }: OssPurpose, count: number): string {
  return [QorUser.instance.session, ossPrefixType, resourceType, suffix, count].join()
}

async function takePrepared(key: string): Promise<Grant | undefined> {
  const waiting = prepared.get(key)
  prepared.delete(key)
  const grant = await waiting
  return grant && grant.expiration - storageTime() > reserve ? grant : undefined
}

async function requestGrant(
  { ossPrefixType, resourceType, suffix }: OssPurpose,
  count: number,
  showToast: boolean,
): Promise<Grant | undefined> {
  const sender = QorVideocenterNet.post_green_resource_url_generate(
    count,
    ossPrefixType,
    resourceType,
    suffix,
  )
  const token = valueOf(await ask({ ...sender, showToast }, GrantReply))?.token
  if (!token) return undefined
  const { objectPaths, expiration } = token
  return {
    client: new Client(token, new Auth(token)),
    objectPaths,
    expiration: Date.parse(expiration),
  }
}

/** The user hears nothing of a failure, which changes nothing for the files. */
function mark(inUse: boolean, objectPaths: string[]): void {
  const sender = QorVideocenterNet.post_green_resource_url_mark(inUse, objectPaths)
  void write(silent(sender), kind.nothing, { isRepeatable: true })
}

/** The storage key behind an address, as the server knows it. */
function objectPathOf(url: string): string {
  if (!url.startsWith('http')) return url
  const known = QorEnvironment.instance.fileServers.find((address) => url.startsWith(address))
  return decoded(known ? url.slice(known.length) : url.replace(/^https?:\/\/[^/]*\//, ''))
}

/** Other clients store addresses with a bare "%". */
function decoded(path: string): string {
  try {
    return decodeURIComponent(path)
  } catch {
    return path
  }
}
