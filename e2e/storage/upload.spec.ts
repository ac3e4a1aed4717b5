/*
 * Calls the app's own upload functions inside the page and checks what reached the storage and
 * what was reported to the school. A batch yields its addresses, in the order of its files, or
 * undefined if a file failed. Reports arrive after the upload has returned, so they are polled
 * for.
 */
import { expect, test } from '../fixtures'
import { uploaderOf } from './app_uploader'

test.use({ mode: 'dev' })

test('two batches at once, each with its own credentials', async ({ app, school }) => {
  const uploader = await uploaderOf(app, school)
  const uploads = await uploader.evaluate(async ({ uploadFiles_v2 }) => {
    const steps: [number, number][] = []
    const batch = { ossPrefixType: 'EXAM_CENTER', resourceType: 'JSON', suffix: 'json' } as const
    const files = ['笔迹', 'x'.repeat(300_000)].map((text) => new TextEncoder().encode(text))
    // Both start before either has ended, so mixed-up credentials or folders would show.
    const [strokes, video] = await Promise.all([
      uploadFiles_v2({ ...batch, files }),
      uploadFiles_v2({
        ossPrefixType: 'Q_N_A',
        resourceType: 'VIDEO',
        suffix: 'mp4',
        files: [new Blob(['video'])],
        onSendProgressList: [(sent, total) => steps.push([sent, total])],
      }),
    ])
    const read = async (url: string) => (await fetch(url)).text()
    return { strokes: await Promise.all((strokes ?? []).map(read)), video, last: steps.at(-1) }
  })
  expect(uploads.strokes).toEqual(['笔迹', 'x'.repeat(300_000)])
  // The blob holds the five bytes of "video", so the last progress is 5 of 5.
  expect(uploads.last).toEqual([5, 5])
  const [video = ''] = uploads.video ?? []
  expect(decodeURI(video)).toMatch(/明德中学 \d+\/[^/]+\.mp4$/)

  // strokes are not reported, and the key comes back as the server gave it
  await uploader.evaluate(({ markFileInUse }, url) => markFileInUse([url]), video)
  // The path without its leading slash, decoded because the school's name is percent-encoded in
  // the address.
  const key = decodeURI(new URL(video).pathname.slice(1))
  const marks = () => school.requests('resource/url/mark')
  await expect
    .poll(async () => (await marks()).map(({ code }) => code))
    .toEqual(['SUCCESS', 'SUCCESS'])
  // The upload itself reports the video as not yet in use, and `markFileInUse` then reports the
  // same key as in use.
  expect((await marks()).map(({ params }) => params)).toEqual([
    { inUse: false, upload: true, urls: [key] },
    { inUse: true, upload: true, urls: [key] },
  ])
})

test('a batch with a failed file has failed and can be sent again', async ({ app, school }) => {
  const uploader = await uploaderOf(app, school)
  const upload = () =>
    uploader.evaluate(({ uploadFiles_v2 }) => {
      const files = ['a', 'b', 'c'].map((text) => new TextEncoder().encode(text))
      return uploadFiles_v2({
        files,
        ossPrefixType: 'SUGGESTION_AND_REPLY',
        resourceType: 'IMAGE',
        suffix: 'jpg',
      })
    })
  // Reduces each report to its result and its number of files, such as SUCCESS and 2.
  const reported = async () => {
    const marks = await school.requests('resource/url/mark')
    return marks.map(({ params, code }) => [code, (params as { urls: string[] }).urls.length])
  }
  // Breaks one of the three uploads. The batch counts as failed, yet the two files that arrived
  // are still reported.
  await school.drop('PUT storage')
  expect(await upload()).toBeUndefined()
  await expect.poll(reported).toEqual([['SUCCESS', 2]])
  expect(await upload()).toHaveLength(3)
  await expect.poll(reported).toEqual([
    ['SUCCESS', 2],
    ['SUCCESS', 3],
  ])
  // Now no file arrives, so there is nothing to report and the count stays at two.
  await school.drop('PUT storage', { every: true })
  expect(await upload()).toBeUndefined()
  expect(await reported()).toHaveLength(2)
})
