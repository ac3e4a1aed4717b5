import { host } from '../../host/current_host'
import { learnStorageTime, type Auth, type OssHeaders } from './auth'

/** The bytes, or the path of a file on the device. */
export type OssFile = Blob | Uint8Array<ArrayBuffer> | string
export type OnSendProgress = (sent: number, total: number) => void

export interface OssPlace {
  bucket: string
  /** The region's host name. */
  endpoint: string
  /** The address that stands for the bucket, or an empty text. */
  customDomain: string
}

const mimeTypes: Record<string, string> = {
  mp3: 'audio/mpeg',
  jpg: 'image/jpeg',
  png: 'image/png',
  mp4: 'video/mp4',
  json: 'application/json',
}

/** How long an upload may stand still. One that moves may take any time. */
const patience = 30_000

/** One batch's way into the object storage, with credentials of its own. */
export class Client {
  private readonly place: OssPlace
  private readonly auth: Auth

  constructor(place: OssPlace, auth: Auth) {
    this.place = place
    this.auth = auth
  }

  /** The address of the stored object; undefined when it could not be stored. */
  putObject(
    file: OssFile,
    objectPath: string,
    onSendProgress?: OnSendProgress,
  ): Promise<string | undefined> {
    const { bucket, endpoint, customDomain } = this.place
    const suffix = objectPath.slice(objectPath.lastIndexOf('.') + 1)
    const headers = {
      'content-type': mimeTypes[suffix] ?? 'application/octet-stream',
      'x-oss-forbid-overwrite': 'false',
      'x-oss-object-acl': 'default',
      'x-oss-storage-class': 'Standard',
    }
    // the address is encoded, but the plain path is signed
    const address = objectPath.split('/').map(encodeURIComponent).join('/')
    const url = `${customDomain || `https://${bucket}.${endpoint}`}/${address}`
    const resource = `${bucket && `/${bucket}`}/${objectPath}`
    const sendOnce = (bytes: XMLHttpRequestBodyInit) =>
      put(url, this.auth.sign(headers, resource), bytes, onSendProgress)
    const send = async (bytes: XMLHttpRequestBodyInit) => {
      let request = await sendOnce(bytes)
      const isLate = request.status === 403 && learnStorageTime(request.responseText)
      if (isLate) request = await sendOnce(bytes)
      // after a redirect, the object is where the request ended
      return request.status === 200 ? request.responseURL || url : undefined
    }
    if (typeof file !== 'string') return send(file)
    return host()
      .files.read(file)
      .then(send, () => undefined)
  }
}

/** A request that has ended. Only this kind tells how much has been sent. */
function put(
  url: string,
  headers: OssHeaders,
  file: XMLHttpRequestBodyInit,
  onSendProgress: OnSendProgress = () => {},
): Promise<XMLHttpRequest> {
  return new Promise((resolve) => {
    const request = new XMLHttpRequest()
    const giveUp = () => request.abort()
    let silence = setTimeout(giveUp, patience)
    request.upload.addEventListener('progress', ({ loaded, total }) => {
      clearTimeout(silence)
      silence = setTimeout(giveUp, patience)
      onSendProgress(loaded, total)
    })
    request.addEventListener('loadend', () => {
      clearTimeout(silence)
      resolve(request)
    })
    request.open('PUT', url)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.send(file)
  })
}
