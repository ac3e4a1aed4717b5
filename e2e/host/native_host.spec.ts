/*
 * Takes a teacher through one long session on the example host: marking an answer, sending a photo
 * with a voice, and leaving by the back key. The album and the microphone are filled beforehand
 * with known bytes, so that what arrives in the sandbox can be compared with what went in. The
 * steps depend on each other, since each starts on the screen where the one before ended.
 */
import { Topics } from '../../sandbox/questions/topics'
import { soundAddress } from '../../sandbox/storage/sounds'
import { expect, test } from '../fixtures'
import { HomeworkScreen } from '../pages/homework_screen'
import { ExampleHost } from './example_host'
import { HostedApp } from './hosted_app'

async function fetched(address = ''): Promise<Buffer> {
  return Buffer.from(await (await fetch(address)).arrayBuffer())
}

test('in a native host, a teacher marks an answer, sends a photo and a voice, and leaves', async ({
  page,
  sandbox: { state, url },
  school,
}) => {
  test.slow()
  const answers = async () =>
    (await school.storedHomework('每日三题')).students.flatMap(({ answers }) => answers)
  // drawn on a busy machine, the first sheets would come too late for the app
  const sheets = (await answers()).filter(({ seq }) => seq === 1).slice(0, 2)
  await Promise.all(sheets.map(({ pictures }) => fetched(pictures[0])))

  const voice = await fetched(soundAddress(state.storage, url, '留言', 5))
  const album = { '照片.jpg': await page.screenshot({ type: 'jpeg' }) }
  // Both get the same page: the host uses it as its web view, and the app object finds its buttons
  // there.
  const app = new HostedApp(page, url, new ExampleHost(page, url, { album, voice }))
  await app.open()
  await app.acceptPolicy()
  await app.logIn('teacher')

  const screen = new HomeworkScreen(app)
  await screen.enterHomework('每日三题')
  await screen.showsAnswer('第1题（1/5）')
  await screen.draw()
  await screen.give('2')
  await screen.showsAnswer('第1题（2/5）')
  // `saves` above zero singles out what was marked in this session, which must be exactly one
  // answer.
  const marked = (await answers()).filter(({ saves }) => saves > 0)
  expect(marked).toMatchObject([{ score: 2 }])
  const ink = JSON.parse(String(await fetched(marked[0]?.markingDataUrl)))
  expect(ink).toMatchObject({ histories: [{ type: 'LINE' }] })
  await app.back()

  await app.hostOpens('学生提问')
  await app.button('相册').click()
  await app.button('删除').waitFor()
  await app.button('录音').click()
  await app.button('点击录音').click()
  // The recording has to run for a second before it is ended.
  await app.shows('00:01')
  await app.screen.getByAltText('结束录音').click()
  await app.screen.getByRole('listitem').getByAltText('播放').click()
  await app.screen.getByAltText('暂停').waitFor()
  await app.button('发送').click()
  // Once the last delete button is gone, the message has left the form, and the sandbox can be
  // asked for it.
  await app.button('删除').first().waitFor({ state: 'detached' })
  const { files = [] } = state.part(Topics).named('老师，第12题').replies.at(-1) ?? {}
  expect(files).toMatchObject([{ type: 'IMAGE' }, { type: 'AUDIO' }])
  // Equal bytes show that the voice came unchanged through the host's disk, the page and the
  // upload.
  expect(await fetched(files[1]?.address(url))).toEqual(voice)
  await app.button('返回').click()

  // from the overview to the home view, and out of the app
  await expect
    .poll(async () => {
      // The number of presses is left open. One that meets a page just closed does no harm,
      // because the host swallows a failed send.
      await app.back()
      return page.isClosed()
    })
    .toBe(true)
  expect(app.errors).toEqual([])
})
