import { pickFromCamera } from '../../camera_picker/camera_picker'
import { host } from '../../host/current_host'
import { isNoRoom, noRoom } from '../../host/no_room'
import type { AlbumChoice, AlbumEntry } from '../../host/services/host_album'
import type { HostFile } from '../../host/services/host_files'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { Once } from '../../kit/life/once'
import { showActionSheet } from '../../kit/sheets/zv_action_sheet'
import { QorFile } from '../file/qor_file'
import { QorPermissionCheck } from './qor_permission_check'

/**
 * The files lie among the app's temporary ones: `host().files` reads and shows them. They are deleted
 * when this has completed; who needs one for longer moves it.
 */
export type OnPicked = (files: HostFile[]) => unknown

interface Picking {
  /** The screen's signal: after its end nothing opens, and nothing is called back. */
  signal?: AbortSignal | undefined
}

interface AlbumPicking extends Picking {
  includeVideo?: boolean
  onlyVideo?: boolean
  /**
   * Gets what is left to do then, and covers it: for a screen that asks whoever leaves while a long
   * video is still being copied.
   */
  onChosen?: (handingOver: Promise<void>) => void
}

const limits = {
  image: { size: 30 * 1024 * 1024, message: '文件最大不超过30M,请重新选择' },
  video: { size: 500 * 1024 * 1024, message: '视频最大不超过500M,请重新选择' },
}

/** Lets the system's question, or our sheet, get out of the way. */
const cameraPause = 300
const openingCamera = new Once()

/**
 * The one way in which a screen gets pictures and videos from the device. When the user gives up,
 * or a permission is refused, nothing is called back.
 */
export class QorCameraAsset {
  /** Offers the camera and the album's pictures. */
  static takePhoto(maxCount: number, callback: OnPicked, picking: Picking = {}): void {
    showActionSheet('添加图片', [
      { title: '拍照', act: () => void QorCameraAsset.cameraImages(callback, picking) },
      { title: '相册', act: () => void QorCameraAsset.assetImages(callback, maxCount, picking) },
    ])
  }

  /** One new photo. `isDialog`: the alert about a refused permission stays after 设置. */
  static async cameraImages(
    callback: OnPicked,
    { signal, isDialog = false }: Picking & { isDialog?: boolean } = {},
  ): Promise<void> {
    await openingCamera.run(async () => {
      if (!(await QorPermissionCheck.mayUseCamera({ alertStays: isDialog }))) return
      await new Promise((resolve) => setTimeout(resolve, cameraPause))
      if (signal?.aborted) return
      const onFileConfirmed = (file: HostFile) => {
        void handOver([file], signal?.aborted ? () => {} : callback)
      }
      pickFromCamera({ onFileConfirmed }).closeWith(signal)
    })
  }

  /** What is too large or too many is left out, and the user is told: the list may be empty. */
  static async assetImages(
    callback: OnPicked,
    maxCount: number,
    options: AlbumPicking = {},
  ): Promise<void> {
    const { signal, includeVideo = false, onlyVideo = false, onChosen } = options
    if (!(await QorPermissionCheck.mayReadAlbum()) || signal?.aborted) return
    const withPictures: AlbumChoice['kinds'] = includeVideo ? ['image', 'video'] : ['image']
    const entries = await host()
      .album.pick({ maxCount, kinds: onlyVideo ? ['video'] : withPictures })
      .catch(() => ZVToast.show('无法打开相册，请重试'))
    if (!entries || signal?.aborted) return
    if (onlyVideo && entries.length === 1 && entries[0]?.kind !== 'video') {
      ZVToast.show('请选择视频')
      return
    }
    if (entries.length > maxCount) ZVToast.show(`最多可选择${maxCount}个文件`)
    const taken = entries.slice(0, maxCount).map(fileOf)
    const copying = Promise.all(taken)
    const handingOver = copying.then((files) => {
      const copies = files.filter((file) => file !== undefined)
      return handOver(copies, signal?.aborted ? () => {} : callback)
    })
    if (onChosen) onChosen(handingOver)
    else await ZVLoading.whileReading(copying, { signal })
  }
}

async function handOver(files: HostFile[], callback: OnPicked): Promise<void> {
  try {
    await callback(files)
  } finally {
    for (const { path } of files) void QorFile.discard(path)
  }
}

async function fileOf(entry: AlbumEntry): Promise<HostFile | undefined> {
  const { kind, size } = entry
  if (kind === 'other') return undefined
  if (size > limits[kind].size) {
    ZVToast.show(limits[kind].message)
    return undefined
  }
  return entry.copy().then(
    (path) => ({ path, size }),
    (error) => ZVToast.show(isNoRoom(error) ? noRoom : '所选文件无法读取，请重新选择') as undefined,
  )
}
