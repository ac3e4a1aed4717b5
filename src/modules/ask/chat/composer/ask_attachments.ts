import { HDResource } from '../../../../common/file/hd_resource'
import { QorFile } from '../../../../common/file/qor_file'
import { compressPicture } from '../../../../common/media/compress_picture'
import { OssManager, type OssPurpose } from '../../../../common/upload/oss_manager'
import { host } from '../../../../host/current_host'
import { isNoRoom, noRoom } from '../../../../host/no_room'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { MediaDTO } from '../../../../model/media_dto'

/** What an answer can carry, in the order in which it is uploaded. */
const media = [
  { type: 'image', resourceType: 'IMAGE', suffix: 'jpg' },
  { type: 'audio', resourceType: 'AUDIO', suffix: 'mp3' },
  { type: 'video', resourceType: 'VIDEO', suffix: 'mp4' },
] as const

export function isMedia(resource: HDResource): boolean {
  return media.some(({ type }) => type === resource.type)
}

/** A picked file as it is attached. Nothing when it can't be read; the user has been told. */
export async function attachmentOf(path: string): Promise<HDResource | undefined> {
  try {
    const { type } = await host().files.read(path)
    if (isVideo(type, path)) return await keptVideo(path)
    const picture = await compressPicture(path)
    return picture && (await HDResource.initWithImageFile(picture))
  } catch (error) {
    ZVToast.show(isNoRoom(error) ? noRoom : '获取照片失败, 请重试')
    return undefined
  }
}

/** The picker deletes its own copies. */
async function keptVideo(path: string): Promise<HDResource> {
  const name = `${crypto.randomUUID()}-${path.slice(path.lastIndexOf('/') + 1)}`
  const localCachePath = await QorFile.temporaryFilePath(name)
  await host().files.move(path, localCachePath)
  return new HDResource({ type: 'video', localCachePath })
}

/** For an attachment that was sent or given up. A video can have 500 MB. */
export function discardCopy({ type, path, localCachePath }: HDResource): void {
  if (path === '' && type !== 'audio') void QorFile.discard(localCachePath)
}

export function isVideo(mimeType: string, path: string): boolean {
  if (/^(image|video)\//.test(mimeType)) return mimeType.startsWith('video')
  return /\.(mp4|mov|m4v|3gp|mkv|webm)$/i.test(path)
}

/** Where the uploaded files lie: what is sent again must be the same, to be known again. */
const stored = new WeakMap<HDResource, string>()

/**
 * All attachments with their addresses: first the quoted ones, then those that this has uploaded.
 * Nothing when one could not be stored; the user has been told.
 */
export async function uploadAttachments(
  resources: readonly HDResource[],
  signal: AbortSignal,
): Promise<MediaDTO[] | undefined> {
  const data = resources.flatMap((one) => (one.path ? recordOf(one, one.path) : []))
  for (const { type, ...purpose } of media) {
    const local = resources.filter((one) => one.type === type && !one.path)
    const isStored = await store(
      local.filter((one) => !stored.has(one)),
      purpose,
    )
    if (signal.aborted) return undefined
    if (!isStored) {
      ZVToast.show('上传失败,请稍后再试')
      return undefined
    }
    data.push(...local.flatMap((one) => recordOf(one, stored.get(one) ?? '')))
  }
  return data
}

async function store(
  resources: readonly HDResource[],
  purpose: Pick<OssPurpose, 'resourceType' | 'suffix'>,
): Promise<boolean> {
  if (resources.length === 0) return true
  const files = resources.map(({ localCachePath }) => localCachePath)
  const upload = { ...purpose, ossPrefixType: 'Q_N_A', files, showToast: false } as const
  const urls = await OssManager.uploadFiles_v2(upload)
  for (const [at, one] of resources.entries()) if (urls) stored.set(one, urls[at] ?? '')
  return urls !== undefined
}

function recordOf(resource: HDResource, url: string): MediaDTO[] {
  const seconds = resource.type === 'audio' ? resource.totalSec : 0
  return media
    .filter(({ type }) => type === resource.type)
    .map(({ resourceType }) => new MediaDTO(resourceType, url, seconds))
}
