import { makeAutoObservable } from 'mobx'
import { host } from '../../host/current_host'
import type { QorJsonValue } from '../../json/qor_json'
import { kind, qorModel } from '../../json/qor_model'
import { unsignedAddress } from '../media/unsigned_address'
import type { FileResourceType } from './file_resource_type'
import { QorFile } from './qor_file'

const Sent = qorModel({
  name: kind.lenient.text,
  type: kind.optional(kind.text),
  path: kind.named(['path', 'url'], kind.lenient.text),
  totalSec: kind.lenient.int,
})

type Members = Pick<HDResource, 'type'> &
  Partial<Pick<HDResource, 'path' | 'name' | 'download' | 'localCachePath' | 'totalSec'>>

let lastPictureTime = 0

/** One attached file of a homework, a question or an answer. */
export class HDResource {
  type: FileResourceType = 'unknown'
  /** Its address; empty while it lies on the device only. */
  path = ''
  name = ''
  /** Whether it has been downloaded. */
  download = false
  /** Empty when there is no file on the device. */
  localCachePath = ''
  /** The length of a sound or a video. */
  totalSec = 0

  constructor(members: Members) {
    Object.assign(this, members)
    makeAutoObservable(this, {}, { autoBind: true })
  }

  /** A file of which only the address and the name are known. */
  static remote(path: string, name: string): HDResource {
    return new HDResource({ type: QorFile.confirmFileType(name), path, name })
  }

  /** From a record of the server, for a file that is shown by its address. */
  static fromRecord(map: QorJsonValue | undefined): HDResource {
    const { type = '', ...sent } = Sent(map)
    // some records call every file a file, or have no name for it
    const words = [type, sent.name, sent.path.replace(/[?#].*/, '')]
    const types = words.map((word) => QorFile.confirmFileType(word))
    return new HDResource({ ...sent, type: types.find((one) => one !== 'unknown') ?? 'unknown' })
  }

  /** The same, with the copy that an earlier run has downloaded. */
  static async initWithDic(map: QorJsonValue | undefined): Promise<HDResource> {
    const resource = HDResource.fromRecord(map)
    // a device without room for files can still show what lies at the server
    const copy = await pathOfCopy(resource)
    if (copy && (await host().files.exists(copy))) resource.keepCopy(copy)
    return resource
  }

  /** A picture that was just taken or chosen. */
  static async initWithImageFile(picture: Blob): Promise<HDResource> {
    // several may come within a millisecond
    lastPictureTime = Math.max(Date.now(), lastPictureTime + 1)
    const localCachePath = await QorFile.temporaryFilePath(`${lastPictureTime}.jpg`)
    await host().files.write(localCachePath, picture)
    return new HDResource({ type: 'image', localCachePath })
  }

  /** To upload the file, give `OssManager` its `localCachePath` instead. */
  async fileToUint8List(): Promise<Uint8Array<ArrayBuffer>> {
    const { files } = host()
    const path = this.localCachePath
    if (path === '' || !(await files.exists(path))) throw new Error(`文件不存在: ${path}`)
    return new Uint8Array(await (await files.read(path)).arrayBuffer())
  }

  /** Downloads the file into the cache. Never rejects: `download` tells the outcome. */
  async fetchCopy(signal?: AbortSignal): Promise<void> {
    const copy = await pathOfCopy(this)
    if (copy && (await QorFile.downloadFile(this.path, copy, signal))) this.keepCopy(copy)
  }

  private keepCopy(path: string): void {
    this.download = true
    this.localCachePath = path
  }
}

/** The same when the address is signed anew. */
function pathOfCopy({ path, name }: HDResource): Promise<string | undefined> {
  return QorFile.attachmentPath(unsignedAddress(path), name).catch(() => undefined)
}
