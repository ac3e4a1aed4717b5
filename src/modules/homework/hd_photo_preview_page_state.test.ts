/*
 * Checks the state behind the photo viewer without drawing it: how turns spread over the pictures,
 * what a save tells the user, and when a stalled download ends. A memory host stands in for the
 * device and a stubbed `fetch` for the network. The toasts and the loading indicator are shared by
 * all tests, so their state has to be watched and the messages emptied between runs.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { setHost } from '../../host/current_host'
import { MemoryHost } from '../../testing/memory_host'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { toasts } from '../../testing/toasts'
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
  // One turn to the left gives (0 - 1 + 4) % 4 = 3, and one back to the right gives (3 + 1 + 4) %
  // 4 = 0. In the second case only index 1 moves, as `showPage(1)` comes first.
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
  // `saveToLibrary` starts the save without waiting for it, so the message may come after its
  // promise has resolved.
  await vi.waitFor(() => expect(ZVToast.messages).toMatchObject([{ text: message }]), {
    interval: 1,
  })
  expect(host.calls[0]).toEqual({ method: 'androidPermission', argument: permission })
  expect(ZVLoading.visible).toBe(false)
})

test('a picture that stands still for half a minute is given up, and at once when the viewer closes', async () => {
  vi.useFakeTimers()
  let send: (() => void) | undefined
  vi.stubGlobal('fetch', async (_: string, { signal }: RequestInit) => {
    const body = new ReadableStream({
      start(stream) {
        send = () => stream.enqueue(new Uint8Array(1))
        // The stub has to end its own stream on abort, as a real `fetch` would; otherwise the read
        // would hang.
        signal?.addEventListener('abort', () => stream.error(signal.reason))
      },
    })
    return new Response(body)
  })
  const save = async () => {
    const life = screenLife()
    const state = new HDPhotoPreviewPageState(['a'], 0, true)
    state.open(life.signal)
    await state.saveToLibrary()
    // One byte arrives after 20, 40 and 60 seconds. The whole takes longer than half a minute but
    // no gap does, so the download must still be running.
    for (let second = 0; second < 60; second += 20) {
      await settle(20_000)
      send?.()
    }
    expect([ZVLoading.visible, ZVLoading.holdsBack]).toEqual([true, false])
    return life
  }
  await save()
  // Now 31 seconds pass without a byte, which is over the limit.
  await settle(31_000)
  expect([ZVLoading.visible, ...toasts()]).toEqual([false, '图片下载失败'])
  ZVToast.messages = []
  const life = await save()
  life.abort()
  // Lets the aborted download run to its end; it must leave no message, since the viewer is gone.
  await settle(0)
  expect([ZVLoading.visible, ...toasts()]).toEqual([false])
  vi.useRealTimers()
})
