/*
 * Runs `QorFile` against an in-memory host with the SQL module replaced, so paths, caches and
 * downloads need neither a device nor a database. Each test gets a fresh host, but the shared
 * downloads live as long as the module: a run left open would be joined by the next test, since
 * the rows have the same key. The download tests start a run with `download`, wait for it with
 * `begun`, then finish or cancel it by hand.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { setHost } from '../../host/current_host'
import { MemoryHost } from '../../testing/memory_host'
import { QorUser } from '../../model/qor_user'
import type { QorFileInfo } from '../../sql/qor_file_info'
import { QorFile } from './qor_file'

/**
 * `vi.mock` is lifted above the imports, so its factory can use this function only if it is
 * hoisted too.
 */
const saveFileInfo = vi.hoisted(() => vi.fn(async () => {}))
vi.mock('../../sql/qor_sql', () => ({ QorSQL: { instance: { saveFileInfo } } }))

let host: MemoryHost
beforeEach(() => {
  host = new MemoryHost()
  setHost(host)
  QorUser.instance.username = 'teacher'
  saveFileInfo.mockReset()
})

const handbook = () =>
  ({ urlPath: 'a', timesnap: 'bc', fileName: '讲评手册', fileType: 'pdf' }) as QorFileInfo
/**
 * The path is worked out asynchronously before the host is asked, so a download appears some time
 * after the call. `count` starts at 1.
 */
const begun = (count: number) => vi.waitUntil(() => host.files.downloads[count - 1])

function download(row = handbook()) {
  const heard: [number, boolean][] = []
  return { heard, ended: QorFile.downloadEffectHomeworkFile(row, (...news) => heard.push(news)) }
}

test('no name leads out of its directory, and ordinary names stay', async () => {
  // The folder is the MD5 of "abc", which is `urlPath` and `timesnap` joined.
  expect(await QorFile.effectHomeworkCachePath(handbook())).toBe(
    '/storage/teacher/ZVHomeworkDetailCacheDir/900150983cd24fb0d6963f7d28e17f72/讲评手册.pdf',
  )
  // A name of nothing but two dots becomes "_", as does an empty one; in longer names only the
  // separators are replaced.
  QorUser.instance.username = '..'
  expect(await QorFile.saveFilePath('../..\\a.b', ['ZVAudioDir', '7/..', ''])).toBe(
    '/storage/_/ZVAudioDir/7_../_/.._.._a.b',
  )
})

test('a name that is too long for a device keeps its beginning and its ending', async () => {
  // 83 characters of 3 bytes and an ending of 5 make 254 bytes, just within 255. The other name
  // has 365 and is cut to 60 whole code points, so no surrogate pair is split.
  const longest = `${'长'.repeat(83)}.docx`
  const paths = [`${'𬀩'.repeat(90)}.docx`, longest].map((name) => QorFile.temporaryFilePath(name))
  const names = (await Promise.all(paths)).map((path) => path.split('/').at(-1))
  expect(names).toEqual([`${'𬀩'.repeat(60)}.docx`, longest])
})

test('kinds, their order, sizes and thumbnails', () => {
  const names = ['a.mp3', 'image', 'report.PDF', 'a.7z', 'video', 'a.tar.rar', 'b.docx']
  const groups = QorFile.sortFile(names.map((name) => ({ type: QorFile.confirmFileType(name) })))
  expect(groups.map((group) => group.map(({ type }) => type).join())).toEqual(
    'video image pdf,word audio zip unknown'.split(' '),
  )
  // 1024 is not above the limit and stays in bytes, while 1025 moves on to KB. GB is the last
  // unit, hence 2048GB.
  expect([0, 1024, 1025, 1536, 3_250_585, 2 ** 41].map((size) => QorFile.renderSize(size))).toEqual(
    '0B 1024B 1KB 1.5KB 3.1MB 2048GB'.split(' '),
  )
  const small = QorFile.thumbnailUrl('a.png?modifyTime=1')
  expect(small).toBe('a.png?modifyTime=1&x-oss-process=image/resize,m_fill,h_200,w_200,limit_0')
  expect(QorFile.thumbnailUrl(small)).toBe(small)
})

test("the caches are measured and cleared, but not another account's", async () => {
  const others = '/storage/other/ZVAudioDir/a.mp3'
  const own = await QorFile.saveFilePath('a.mp3', ['ZVAudioDir', '7'])
  for (const path of [others, own, await QorFile.temporaryFilePath('a.jpg')]) {
    await host.files.write(path, new Blob([new Uint8Array(768)]))
  }
  // Two files of 768 bytes make 1536; the other account's file would raise it to 2.25KB.
  expect(await QorFile.loadCache()).toBe('1.5KB')
  await QorFile.deleteCache()
  expect([...host.files.contents.keys()]).toEqual([others])
})

test('all who join a download hear it, and it is whole only once it is recorded', async () => {
  // A run is registered before `join` returns, so the second and third calls find it although the
  // host has not been asked yet.
  const calls = [download(), download(), download()]
  const run = await begun(1)
  run.progress(1, 4)
  // All bytes are there, but listeners hear 0.9999: 1 is kept for the end, after the row is saved.
  run.progress(4, 4)
  expect(saveFileInfo).not.toHaveBeenCalled()
  run.finish('whole')
  for (const { heard, ended } of calls) {
    expect(await ended).toBe(true)
    expect(heard.map(([progress]) => progress)).toEqual([0.25, 0.9999, 1])
  }
  expect([host.files.downloads.length, saveFileInfo.mock.calls.length]).toEqual([1, 1])
})

test('every error ends a download, and a cancelled one leaves its successor alone', async () => {
  saveFileInfo.mockRejectedValueOnce(new Error('disk full'))
  const unrecorded = download()
  ;(await begun(1)).finish('first')
  expect(await unrecorded.ended).toBe(false)

  const cancelled = download()
  await begun(2)
  // Cancelling frees the key at once, so the successor begins a new run instead of joining the
  // aborted one.
  QorFile.cancelDownloadEffectHomework('a', 'bc')
  const successor = download()
  await cancelled.ended
  expect(cancelled.heard).toEqual([[0, false]])
  // If the cancelled run's end had removed the successor's key, this call would begin a fourth
  // download, which nothing finishes.
  const joiner = download()
  ;(await begun(3)).finish('third')
  expect([await successor.ended, await joiner.ended]).toEqual([true, true])
})
