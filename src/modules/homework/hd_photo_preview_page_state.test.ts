import { beforeEach, expect, test, vi } from 'vitest'
import { setHost } from '../../host/current_host'
import { MemoryHost } from '../../testing/memory_host'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { HDPhotoPreviewPageState } from './hd_photo_preview_page_state'

let host: MemoryHost
beforeEach(() => {
  setHost((host = new MemoryHost()))
  ZVToast.messages = []
})

test.each([
  ['all pictures', true, [3, 3, 3]],
  ['the one that is shown', false, [0, 3, 0]],
])('a turn is for %s', (_name, turnsAll, expected) => {
  const state = new HDPhotoPreviewPageState(['a', 'b', 'c'], 0, turnsAll)
  state.showPage(1)
  state.rota(-1)
  expect(state.pages.map(({ turns }) => turns)).toEqual(expected)
  state.rota(1)
  expect(state.pages.map(({ turns }) => turns)).toEqual([0, 0, 0])
})

const picture = new Blob(['picture'])
test.each([
  ['图片保存成功', '12', 'storage', () => new Response(picture)],
  ['图片下载失败', '13', 'photos', () => new Response('', { status: 404 })],
  ['图片下载失败', '13', 'photos', () => Promise.reject(new TypeError('offline'))],
  ['图片保存失败', '13', 'photos', () => new Response(picture)],
])('saving: %s', async (message, release, permission, reply) => {
  vi.stubGlobal('fetch', reply)
  host.device.release = release
  if (message === '图片保存失败') host.answers.set('savePicture', new Error('full'))
  await new HDPhotoPreviewPageState(['a', 'b'], 1, true).saveToLibrary()
  await vi.waitFor(() => expect(ZVToast.messages).toMatchObject([{ text: message }]), {
    interval: 1,
  })
  expect(host.calls[0]).toEqual({ method: 'androidPermission', argument: permission })
  expect(ZVLoading.visible).toBe(false)
})
