/*
 * Tests how files reach the device and the screen, at three levels. The first two tests call the
 * host directly from within the page, for the cache and for permissions and brightness; the last
 * opens a trial page in the running app. Sandbox addresses supply broken, missing and slow
 * downloads, so a failure can be told from a success by what is left in the cache.
 */
import { readFile } from 'node:fs/promises'
import { trialPicture, trialQuestion } from '../../sandbox/files/trial_files'
import { expect, test } from '../fixtures'
import { hostOf } from '../host/host_of'
import { webPage } from '../pages/web_page'

test.describe('with a profile on the disk', () => {
  test.use({ profile: 'disk' })

  test('a file is in the cache whole or not at all, and can be handed over @109', async ({
    app,
    sandbox,
  }) => {
    await app.open()
    const host = await hostOf(app)
    const outcome = await host.evaluate(async ({ files }, root) => {
      const path = '/storage/a/第1~3课: 导学案?.pdf'
      // Four characters are enough to tell the old content, good, from the start of a PDF.
      const text = async () => (await (await files.read(path)).text()).slice(0, 4)
      await files.write(path, new Blob(['good']))
      const cancel = new AbortController()
      // Aborts at the first sign of progress, hence in the middle of the transfer.
      const options = { signal: cancel.signal, onProgress: () => cancel.abort() }
      // Four attempts that must fail: a broken transfer, a missing file, a cancelled download and
      // a path that climbs out of the storage folder. allSettled lets them run side by side and
      // reports each outcome.
      const failures = await Promise.allSettled([
        files.download(`${root}/broken/导学案.pdf`, path),
        files.download(`${root}/none.pdf`, path),
        files.download(`${root}/slow/导学案.pdf`, path, options),
        files.write('/storage/../a', new Blob()),
      ])
      // Read before the next download, which replaces the content on purpose: a failed download
      // must have left the old file intact.
      const kept = await text()
      await files.download(`${root}/unmeasured/导学案.pdf`, path)
      await files.download(`${root}/课堂实录.dat`, '/storage/a/b/large.dat')
      return {
        failures: failures.map(({ status }) => status),
        texts: [kept, await text()],
        large: await files.list('/storage/a/b'),
        left: await files.list('/unfinished'),
      }
    }, `${sandbox.storageUrl}/trial`)
    // The large file must have its full 50 × 1,048,576 = 52,428,800 bytes, and no partial file may
    // stay in /unfinished.
    expect(outcome).toEqual({
      failures: Array.from({ length: 4 }, () => 'rejected'),
      texts: ['good', '%PDF'],
      large: [{ path: '/storage/a/b/large.dat', size: 50 * 2 ** 20 }],
      left: [],
    })

    // The wait begins before the call that causes the download, or the event could be missed.
    const download = app.page.waitForEvent('download')
    await host.evaluate(({ commonChannel }) =>
      commonChannel.invoke('showActivity', { filePath: '/storage/a/第1~3课: 导学案?.pdf' }),
    )
    // latin1 turns each byte into one character, so binary content can be searched; [^] matches
    // line breaks too.
    expect(await readFile(await (await download).path(), 'latin1')).toMatch(/^%PDF[^]*%%EOF/)
    const shared = app.page.waitForEvent('download')
    await host.evaluate(({ files }) => files.share('/storage/a/第1~3课: 导学案?.pdf'))
    // The dots stand where the browser may put another character for ~, : and ?.
    expect((await shared).suggestedFilename()).toMatch(/^第1.3课. 导学案..pdf$/)
  })
})

test('the device refuses what it is told to, and takes back a dimming', async ({ app }) => {
  await app.open()
  const host = await hostOf(app)
  await app.deviceRefuses('photos', 'gallery')
  const answers = await host.evaluate(async (host) => {
    const screen = new AbortController()
    const { style } = frameElement as HTMLElement
    await host.playback.keepAwake(screen.signal)
    await host.playback.setBrightness(0.5, screen.signal)
    // style is live, so the dimmed value is copied before the abort resets it.
    const dimmed = style.filter
    screen.abort()
    return [
      await host.permissions.request('photos'),
      await host.permissions.request('storage'),
      await host.savePicture(new Blob()).catch(() => 'refused'),
      dimmed,
      style.filter,
    ]
  })
  expect(answers).toEqual(['denied', 'granted', 'refused', 'brightness(0.6)', ''])
})

test.describe('from the sources', () => {
  test.use({ mode: 'dev' })

  test('a question shows in full, and attachments of one name stay apart', async ({
    app,
    sandbox,
  }) => {
    // Closing script tag, template placeholder and error handler: each would break out of a page
    // that pasted the text in unescaped.
    const hostile = '<p></script>`${parent}` 结束<img src="data:," onerror="alert(1)"></p>'
    // A blank inside a formula, and a formula that TeX cannot read, which must still show as text.
    const faulty = '<p style="min-height:100vh">$$x=___$$ $$y<a_$$</p>'
    const picture = `${sandbox.storageUrl}/${trialPicture}`
    // Both pictures have the ratio 4:3 (800 × 600 and 200 × 150), but one is wider than a phone
    // and the other is squeezed by 180 characters of text beside it.
    const wide = `<img src="${picture}" alt="宽图" style="width: 800px; height: 600px">`
    const inRow = `<img src="${picture}" alt="旁图" style="width: 200px; height: 150px">`
    const row = `<div style="display: flex"><p>${'如图，'.repeat(60)}</p>${inRow}</div>`
    const question = trialQuestion(picture) + faulty + hostile + wide + row
    // Same name, different addresses: a cache that went by name alone would mix them up.
    const files = ['勾股定理导学案.pdf', '一次函数课后练习.docx'].map((file) => ({
      name: '../讲义.pdf',
      url: `${sandbox.storageUrl}/trial/${file}`,
    }))
    const open = async () => {
      const values = JSON.stringify([question, files])
      await app.page
        .frames()[1]
        ?.evaluate(`import('/e2e/common/files_trial.tsx').then((it) => it.openTrial(...${values}))`)
    }
    await app.start()
    await open()
    const shown = webPage(app, '题目')
    await expect(shown.getByText('`${parent}` 结束')).toBeInViewport({ ratio: 1 })
    await expect(shown.locator('main')).toContainText(/a<b.*B\(0,32\).*\$5，其余每米 \$8/s)
    await expect(shown.locator('main')).toContainText('x=___ y<a_')
    await expect(shown.locator('mfrac')).toHaveCount(3)
    await expect(shown.locator('[onerror]')).toHaveCount(0)
    for (const name of ['宽图', '旁图']) {
      const { width = 0, height = 0 } = (await shown.getByAltText(name).boundingBox()) ?? {}
      // One decimal allows a deviation of less than 0.05 from 1.33.
      expect(width / height, name).toBeCloseTo(4 / 3, 1)
    }
    // An opaque origin reads as the string null, which keeps the question's page apart from the
    // app.
    expect(await shown.locator('main').evaluate(() => origin)).toBe('null')

    await app.button('下载').first().dblclick()
    await expect(webPage(app, '文件预览').getByText('一、学习目标')).toBeVisible()
    await app.back()
    await expect(app.screen.getByTitle('文件预览')).toHaveCount(0)
    // The reload clears the app's memory, so what is known of the files afterwards comes from
    // storage.
    await app.reload()
    await app.tab('个人中心').waitFor()
    await open()
    // The first attachment can be opened at once; the second, of the same name, must not pass for
    // downloaded.
    await expect(app.screen.getByRole('group').getByRole('button')).toHaveText(['打开', ''])
  })
})
