/*
 * Tests the uploader inside the running app against the test school and its storage, by calling
 * the manager directly and then reading the requests the school has recorded. The first test
 * covers simultaneous batches and reading files back, the second how credentials fetched ahead are
 * used up or expire, and the third what a failed file does to its batch. Counts of requests for
 * credentials, storage codes and marks serve as evidence, so the order of steps within a test
 * matters.
 */
import { expect, test } from '../fixtures'
import { uploaderOf } from './app_uploader'

test.use({ mode: 'dev' })

test('two batches at once, each with its own credentials', async ({ app, school, sandbox }) => {
  const uploader = await uploaderOf(app, school)
  const inside = await app.inside()
  // The text is 5 bytes long, which is why the last progress report further down has to be 5 of 5.
  await inside.evaluate(({ host }) => host().files.write('/temporary/a.mp4', new Blob(['video'])))
  const uploads = await uploader.evaluate(async (manager) => {
    const steps: [number, number][] = []
    const batch = { ossPrefixType: 'EXAM_CENTER', resourceType: 'JSON', suffix: 'json' } as const
    // One tiny and one large text, to show that both arrive whole and in the order given.
    const files = ['笔迹', 'x'.repeat(300_000)].map((text) => new TextEncoder().encode(text))
    // Both batches start before either has finished, so credentials mixed up between the two
    // purposes would show in the results.
    const [strokes, video] = await Promise.all([
      manager.uploadFiles_v2({ ...batch, files }),
      manager.uploadFiles_v2({
        ossPrefixType: 'Q_N_A',
        resourceType: 'VIDEO',
        suffix: 'mp4',
        files: ['/temporary/a.mp4'],
        onSendProgressList: [(sent, total) => steps.push([sent, total])],
      }),
    ])
    const replies = await Promise.all((strokes ?? []).map((url) => fetch(url)))
    const texts = await Promise.all(replies.map((reply) => reply.text()))
    return { strokes: texts, video, last: steps.at(-1) }
  })
  expect(uploads.strokes).toEqual(['笔迹', 'x'.repeat(300_000)])
  expect(uploads.last).toEqual([5, 5])
  const [video = ''] = uploads.video ?? []
  expect(decodeURI(video)).toMatch(/明德中学 \d+\/[^/]+\.mp4$/)

  // a page may draw what it has loaded, and read it back
  const address = `${sandbox.storageUrl}/sheets/literacy/1846302517740510216/1.jpg`
  const paper = await uploader.evaluate(async (_uploader, src) => {
    // Without `crossOrigin` the picture would taint the canvas and `getImageData` would throw. The
    // check thus also covers the storage's cross-origin headers.
    const image = Object.assign(new Image(), { crossOrigin: 'anonymous', src })
    await image.decode()
    const context = new OffscreenCanvas(1, 1).getContext('2d')
    context?.drawImage(image, 0, 0)
    // Index 3 is the alpha of the single pixel. It is 255 only if the picture was really drawn, as
    // a fresh canvas is transparent.
    return [image.naturalWidth, context?.getImageData(0, 0, 1, 1).data[3]]
  }, address)
  expect(paper).toEqual([2480, 255])

  // strokes are not reported, and the key comes back as the server gave it
  await uploader.evaluate((manager, url) => manager.markFileInUse([url]), video)
  // The key is the decoded path without its leading slash. It holds Chinese characters, which the
  // URL carries in escaped form.
  const key = decodeURI(new URL(video).pathname.slice(1))
  const marks = () => school.requests('resource/url/mark')
  await expect
    .poll(async () => (await marks()).map(({ code }) => code))
    .toEqual(['SUCCESS', 'SUCCESS'])
  // The first mark comes from the upload itself, the second from `markFileInUse`. The strokes
  // batch adds none.
  expect((await marks()).map(({ params }) => params)).toEqual([
    { inUse: false, upload: true, urls: [key] },
    { inUse: true, upload: true, urls: [key] },
  ])
})

test('credentials that were asked for ahead serve one upload, while they last', async ({
  app,
  school,
}) => {
  const uploader = await uploaderOf(app, school)
  const purpose = { ossPrefixType: 'EXAM_CENTER', resourceType: 'JSON', suffix: 'json' } as const
  const prepare = () => uploader.evaluate((manager, it) => manager.prepare(it), purpose)
  const upload = () =>
    uploader.evaluate(
      (manager, it) => manager.uploadFiles_v2({ ...it, files: [new Blob(['{}'])] }),
      purpose,
    )
  const asked = async () => (await school.requests('resource/url/generate')).length
  await prepare()
  // A second call for the same purpose asks the server for nothing new: after the upload the count
  // is still 1.
  await prepare()
  const first = await upload()
  expect([first?.length, await asked()]).toEqual([1, 1])
  // The prepared credentials are spent by the first upload, so this one has to ask again and ends
  // at another address.
  expect(await upload()).not.toEqual(first)
  expect(await asked()).toBe(2)

  await prepare()
  await expect.poll(asked).toBe(3)
  // Moves the clock 59 minutes ahead, after which the credentials fetched a moment ago are no
  // longer used and the count goes from 3 to 4.
  await app.page.clock.setFixedTime(Date.now() + 59 * 60_000)
  // by now the device's clock is off, and the storage tells it so
  const codes = async () => (await school.requests('PUT storage')).map(({ code }) => code)
  expect(await upload()).toHaveLength(1)
  // The first two codes belong to the uploads above. The refused try and the one that succeeds
  // share one set of credentials.
  expect([await asked(), (await codes()).slice(2)]).toEqual([4, ['403', '200']])
  // What was learned about the clock is kept: one more request for credentials and a single PUT,
  // with no 403 before it.
  await prepare()
  await upload()
  expect([await asked(), (await codes()).slice(4)]).toEqual([5, ['200']])
})

test('a batch with a failed file has failed and can be sent again', async ({ app, school }) => {
  const uploader = await uploaderOf(app, school)
  const upload = () =>
    uploader.evaluate((manager) => {
      const files = ['a', 'b', 'c'].map((text) => new TextEncoder().encode(text))
      return manager.uploadFiles_v2({
        files,
        ossPrefixType: 'SUGGESTION_AND_REPLY',
        resourceType: 'IMAGE',
        suffix: 'jpg',
      })
    })
  const reported = async () => {
    const marks = await school.requests('resource/url/mark')
    // Reduces each mark to its code and the number of files it names.
    return marks.map(({ params, code }) => [code, (params as { urls: string[] }).urls.length])
  }
  // Just one PUT is lost. The batch returns nothing, yet the two files that were stored are still
  // marked.
  await school.drop('PUT storage')
  expect(await upload()).toBeUndefined()
  await expect.poll(reported).toEqual([['SUCCESS', 2]])
  // Sending again uploads all three files, not only the one that failed.
  expect(await upload()).toHaveLength(3)
  await expect.poll(reported).toEqual([
    ['SUCCESS', 2],
    ['SUCCESS', 3],
  ])
  // Now each PUT is lost, so there is no stored file to mark and the count stays at 2.
  await school.drop('PUT storage', { every: true })
  expect(await upload()).toBeUndefined()
  expect(await reported()).toHaveLength(2)
})
