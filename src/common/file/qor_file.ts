import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { host } from '../../host/current_host'
import type { HostFile } from '../../host/services/host_files'
import { QorUser } from '../../model/qor_user'
import type { QorFileInfo } from '../../sql/qor_file_info'
import { QorSQL } from '../../sql/qor_sql'
import { TimeUtils } from '../format/time_utils'
import { type FileResourceType, typeOfName } from './file_resource_type'
import { type OnDownload, SharedDownloads } from './shared_downloads'

const cacheDirectories = [
  'ZVAudioDir',
  'ZVImageDir',
  'ZVWrongPageDir',
  'ZVHomeworkDetailCacheDir',
  'ZVVideoDir',
] as const

type CacheDirectory = (typeof cacheDirectories)[number]

/** A cache directory, or one with folders below it: `['ZVAudioDir', userId, 'tch_7']`. */
export type QorDirectory = CacheDirectory | readonly [CacheDirectory, ...string[]]

const groups: FileResourceType[][] = [
  ['video'],
  ['image'],
  ['pdf', 'ppt', 'word', 'excel'],
  ['audio'],
  ['zip'],
  ['unknown'],
]

const effectDownloads = new SharedDownloads<QorFileInfo>()

/**
 * Where the app keeps files on the device: each account has its own caches. Names come from servers
 * and web pages, so each is one segment of a path, whatever it holds. `host().files` reads, writes,
 * shares and removes what lies at the paths.
 */
export class QorFile {
  /** The directory is made when it is missing. */
  static async saveDirectoryPath(directory: QorDirectory): Promise<string> {
    const names = [QorUser.instance.username, directory].flat()
    const { storage } = await host().files.roots()
    const path = [storage, ...names.map(segment)].join('/')
    await host().files.makeDirectory(path)
    return path
  }

  /** A download needs no `deleteFirst`: it replaces the file once it is whole. */
  static async saveFilePath(
    fileName: string,
    directory: QorDirectory,
    deleteFirst = false,
  ): Promise<string> {
    const path = `${await QorFile.saveDirectoryPath(directory)}/${segment(fileName)}`
    if (deleteFirst) await host().files.remove(path)
    return path
  }

  /** Never rejects: a file that can't be deleted goes with the cache. */
  static async discard(path: string): Promise<void> {
    await succeeds(host().files.remove(path))
  }

  static async temporaryFilePath(fileName: string): Promise<string> {
    return `${(await host().files.roots()).temporary}/${segment(fileName)}`
  }

  /** Of an attachment's copy. Each address has its own folder, since names repeat. */
  static attachmentPath(url: string, fileName: string): Promise<string> {
    return QorFile.saveFilePath(fileName, ['ZVHomeworkDetailCacheDir', digest(url)])
  }

  /** Whether the whole file was stored. If not, the path is as it was. */
  static downloadFile(url: string, savePath: string, signal?: AbortSignal): Promise<boolean> {
    return succeeds(host().files.download(url, savePath, signal && { signal }))
  }

  static effectHomeworkCachePath(row: QorFileInfo): Promise<string> {
    return QorFile.attachmentPath(row.urlPath + row.timesnap, `${row.fileName}.${row.fileType}`)
  }

  /**
   * Downloads a review handbook, or joins its running download. The callback's last call is (1, true),
   * once the file is whole and its row is stamped and saved, or else (0, false).
   */
  static downloadEffectHomeworkFile(row: QorFileInfo, callback: OnDownload): Promise<boolean> {
    return effectDownloads.join(
      keyOf(row.urlPath, row.timesnap),
      row,
      callback,
      async (options) => {
        await host().files.download(
          row.urlPath,
          await QorFile.effectHomeworkCachePath(row),
          options,
        )
        options.signal.throwIfAborted()
        row.cacheDate = TimeUtils.formatDateTimeStamp(Date.now(), 'yyyy.MM.dd HH:mm')
        await QorSQL.instance.saveFileInfo(row)
      },
    )
  }

  /** The user's review handbooks that are on their way. Their rows are saved only when they are there. */
  static runningEffectDownloads(): QorFileInfo[] {
    return effectDownloads.subjects.filter(({ account }) => account === QorUser.instance.username)
  }

  static cancelDownloadEffectHomework(urlPath: string, timesnap: string): void {
    effectDownloads.cancel(keyOf(urlPath, timesnap))
  }

  static confirmFileType(name: string): FileResourceType {
    return typeOfName(name)
  }

  /** The groups in which a list of resources is shown. */
  static sortFile<T extends { type: FileResourceType }>(resources: readonly T[]): T[][] {
    return groups
      .map((types) => resources.filter(({ type }) => types.includes(type)))
      .filter((group) => group.length > 0)
  }

  /** The size of the account's caches, as a text. */
  static async loadCache(): Promise<string> {
    try {
      const files = (await cachedFiles()).flat()
      return QorFile.renderSize(files.reduce((sum, { size }) => sum + size, 0))
    } catch {
      return '0KB'
    }
  }

  static renderSize(bytes: number): string {
    const units = ['B', 'KB', 'MB', 'GB']
    let value = bytes
    for (; value > 1024 && units.length > 1; units.shift()) value /= 1024
    return `${Number(value.toFixed(2))}${units[0]}`
  }

  /** Never rejects: what can't be deleted stays. */
  static async deleteCache(): Promise<void> {
    const files = (await cachedFiles().catch(() => [])).flat()
    await Promise.allSettled(files.map(({ path }) => host().files.remove(path)))
  }

  static thumbnailUrl(url: string): string {
    if (url.includes('x-oss-process')) return url
    const joint = url.includes('?') ? '&' : '?'
    return `${url}${joint}x-oss-process=image/resize,m_fill,h_200,w_200,limit_0`
  }

  /** Hands the file to the host app, and answers whether that has opened it. */
  static async openFileFor(filePath: string): Promise<boolean> {
    return filePath !== '' && succeeds(host().commonChannel.invoke('showActivity', { filePath }))
  }
}

async function cachedFiles(): Promise<HostFile[][]> {
  const { temporary } = await host().files.roots()
  const caches = await Promise.all(cacheDirectories.map((name) => QorFile.saveDirectoryPath(name)))
  return Promise.all([temporary, ...caches].map((directory) => host().files.list(directory)))
}

function segment(name: string): string {
  return /^\.{0,2}$/.test(name) ? '_' : shortened(name.replace(/[/\\\p{Cc}]/gu, '_'))
}

/** A device takes 255 bytes, which are 85 Chinese characters. The ending tells what the file is. */
function shortened(name: string): string {
  if (utf8ToBytes(name).length <= 255) return name
  const [ending = ''] = /\.\w{1,9}$/.exec(name) ?? []
  return Array.from(name).slice(0, 60).join('') + ending
}

function digest(text: string): string {
  return bytesToHex(md5(utf8ToBytes(text)))
}

function keyOf(urlPath: string, timesnap: string): string {
  return `${urlPath} ${timesnap}`
}

function succeeds(work: Promise<unknown>): Promise<boolean> {
  return work.then(
    () => true,
    () => false,
  )
}
