import settings from '../../../settings.json'
import {
  QorVideocenterNet,
  type OssPrefixType,
  type ResourceType,
} from '../../net/qor_videocenter_net'
import { ZVNetRequest } from '../../net/zv_net_request'
import { Auth } from './auth'
import { Client, type OnSendProgress, type OssFile } from './client'
import type { QorJsonValue } from '../../json/qor_json'
import { qorRequiredValue } from '../../json/qor_no_null_value'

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
interface Grant {
  client: Client
  objectPaths: string[]
}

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
  let grant: Grant | undefined
  await ZVNetRequest.sendAndRead(
    QorVideocenterNet.post_green_resource_url_generate(
      files.length,
      ossPrefixType,
      resourceType,
      suffix,
    ),
    (data) => {
      grant = readGrant(data)
    },
  )
  return grant
}

function readGrant(data: QorJsonValue | undefined): Grant {
  const token = qorRequiredValue(qorRequiredValue(data, 'map')['token'], 'map')
  const text = (key: string) => qorRequiredValue(token[key], 'text')
  const place = {
    bucket: text('bucket'),
    endpoint: text('endpoint'),
    customDomain: text('customDomain'),
  }
  const auth = new Auth({
    accessKeyId: text('accessKeyId'),
    accessKeySecret: text('accessKeySecret'),
    securityToken: text('securityToken'),
  })
  const paths = qorRequiredValue(token['objectPaths'], 'list')
  return {
    client: new Client(place, auth),
    objectPaths: paths.map((path) => qorRequiredValue(path, 'text')),
  }
}

/** A failure of this note changes nothing for the user's files. */
function mark(inUse: boolean, objectPaths: string[]): void {
  void ZVNetRequest.send(QorVideocenterNet.post_green_resource_url_mark(inUse, objectPaths))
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
