/*
 * Checks how a record or a picture becomes an `HDResource`, and how its file on the device is
 * written, read and found again. The tests that touch files set a fresh host in memory first.
 */
import { expect, test, vi } from 'vitest'
import { setHost } from '../../host/current_host'
import { MemoryHost } from '../../testing/memory_host'
import { HDResource } from './hd_resource'

test('the length of a recording may be a text or have a fraction', () => {
  // Fractions are cut off, not rounded: 7.6 gives 7.
  const lengths = [7.6, '7.6', null].map((totalSec) => HDResource.fromRecord({ totalSec }).totalSec)
  expect(lengths).toEqual([7, 7, 0])
})

test('pictures that come together keep their own files; a missing file says so', async () => {
  setHost(new MemoryHost())
  // Both may start within one millisecond. The name takes the last time plus 1 if the clock has
  // not moved on, or the second picture would overwrite the first.
  const pictures = await Promise.all(
    [1, 2].map((byte) => HDResource.initWithImageFile(new Blob([Uint8Array.of(byte)]))),
  )
  const bytes = await Promise.all(pictures.map((picture) => picture.fileToUint8List()))
  expect(bytes).toEqual([Uint8Array.of(1), Uint8Array.of(2)])

  const remote = await HDResource.initWithDic({ name: 'a.pdf', type: 'IMAGE', url: 'https://a/b' })
  expect(remote).toMatchObject({ type: 'image', path: 'https://a/b', download: false })
  // The message ends after the colon because a remote file has no `localCachePath`.
  await expect(remote.fileToUint8List()).rejects.toThrow('文件不存在: ')
})

test('a copy is found again when the address of its file is signed anew', async () => {
  const host = new MemoryHost()
  setHost(host)
  // The two addresses differ only in their query, which must not count in the path of the copy.
  const [first, again] = ['1', '2'].map((time) => ({ name: 'a.zip', url: `a?Expires=${time}` }))
  const resource = await HDResource.initWithDic(first)
  // Not awaited yet: the download has to appear at the host and be finished first.
  const ended = resource.fetchCopy()
  ;(await vi.waitUntil(() => host.files.downloads[0])).finish('whole')
  await ended
  const { localCachePath } = resource
  expect(await HDResource.initWithDic(again)).toMatchObject({ download: true, localCachePath })
})

// The type is tried first, then the name, then the address, and the first known kind wins. The
// query is cut off beforehand, or the last dot of `c.PPTX?v=1.2` would give `2` as the ending.
test.each([
  [{ type: 'DOCX', name: 'a.pdf' }, 'word'],
  [{ type: 'FILE', name: 'a.pdf' }, 'pdf'],
  [{ name: null, url: 'https://a.b/c.PPTX?v=1.2' }, 'ppt'],
  [{ type: 'FILE', url: 'https://a.b/c' }, 'unknown'],
])('the file of %j is of the kind %s', (record, type) => {
  expect(HDResource.fromRecord(record).type).toBe(type)
})
