/*
 * Drives the board from the host page through drawing, filming and handing over, and checks the
 * results where they arrive: in messages to the host, in requests to the school, and in pixels of
 * the film or picture. The tests share the tablet size and the camera flags, and each one opens
 * its own board. Within a test the order matters: a refusal, a held reply or a wait for an event
 * is set up before the tap that meets it.
 */
import { createCanvas } from '@napi-rs/canvas'
import { expect, mediaFlags, tablet, test } from '../fixtures'
import { Player } from '../pages/player'
import { replaceBuild } from '../pages/replace_build'
import { tapUntil } from '../pages/touch'
import { videoRows } from '../videoExplain/explanation_pages'
import { BoardScreen, redPixels } from './board_screen'

test.use({ size: tablet, browserFlags: mediaFlags.camera })

const line = [
  { x: 300, y: 500 },
  { x: 900, y: 500 },
]

test('an explanation is drawn, recorded, uploaded at the third try and played', async ({
  app,
  school,
}) => {
  test.slow()
  const board = await BoardScreen.start(app, '录制试题讲解')
  await app.shows('录制讲解（题目: 17）')
  const question = app.screen.getByAltText('题目')
  await expect(question).toBeVisible()
  // The picture's address carries the program percent-encoded, so it is decoded first. The line
  // breaks and indents belong to the comparison.
  const program = '\n    if 400 * x == 320 * (x + 20):\n        print('
  expect(decodeURIComponent((await question.getAttribute('src')) ?? '')).toContain(program)

  // The wait begins before the tap, or the event could pass unnoticed. The same holds for the
  // other file choosers below.
  const chooser = app.page.waitForEvent('filechooser')
  await board.choose('图片', '相册')
  // One plain colour, so that `filmed` can tell the picture from pen and print.
  const photo = createCanvas(200, 100)
  const paint = photo.getContext('2d')
  paint.fillStyle = 'blue'
  paint.fillRect(0, 0, 200, 100)
  const buffer = photo.toBuffer('image/png')
  await (await chooser).setFiles({ name: '1.png', mimeType: 'image/png', buffer })
  await app.text('旋转').click()
  await board.choose('画笔', '红色')
  const slider = app.screen.getByRole('slider')
  await board.openMenu('画笔', slider)
  await slider.hover()
  await app.page.mouse.down()
  await app.page.mouse.move(1000, 130, { steps: 4 })
  await app.page.mouse.up()
  // Letting go of the slider closes its menu, so the new value can be read only after the menu is
  // opened again.
  await expect(slider).toHaveCount(0)
  await board.openMenu('画笔', slider)
  await expect(slider).toHaveValue('10')
  await expect(app.button('变粗')).toBeDisabled()
  await app.back()

  await board.startRecording()
  // The stroke starts while the pen's menu is open, and has to close it.
  await board.openMenu('画笔', slider)
  await board.draw(...line)
  await expect(slider).toHaveCount(0)
  await app.back()
  await app.shows('当前正在录屏, 无法返回')
  await app.page.setViewportSize({ width: 1100, height: 720 })
  await board.stopAt(6)
  await app.button('上传').waitFor()
  const { red, blue, dark } = await board.filmed()
  // Each count is divided by its own minimum, and the smallest quotient must exceed 1. Counts of
  // 3000 red, 15,000 blue and 240 dark give 1.5, 1.5 and 0.8, and fail for the missing print.
  expect(Math.min(red / 2000, blue / 10_000, dark / 300)).toBeGreaterThan(1)

  // The first try fails at the storage, the second at the registration, and the third loses only
  // the reply. Each failure is set up just before its tap, after the layers of the try before have
  // gone.
  await school.refuse('PUT storage', { code: 'AccessDenied', msg: '' })
  await app.button('上传').click()
  await app.shows('上传失败,请稍后再试')
  await school.refuse('exampaper/question/video', { code: 'FAILURE', msg: '服务繁忙' })
  await board.isReady()
  await app.button('上传').click()
  await app.shows('服务繁忙')
  await board.isReady()
  await school.dropReply('exampaper/question/video')
  await app.button('上传').dblclick()
  await expect.poll(() => board.told('boardResult')).toEqual([{ route: '/TchRecordBoardPage' }])
  expect(await board.told('backRefresh')).toHaveLength(1)
  // Two upload addresses for three tries: the second try stored the film, and the third goes
  // straight to the registration. Of the two registrations one was refused and one lost its reply,
  // so the double tap added none.
  expect(await school.requests('url/generate')).toHaveLength(2)
  const registrations = await school.requests('exampaper/question/video')
  expect(registrations).toHaveLength(2)
  expect(registrations[1]?.params).toMatchObject({
    createUserName: '林晓岚',
    duration: expect.stringMatching(/^([4-9]|\d\d)$/),
  })

  await app.tab('个人中心').click()
  await app.button('视频讲解汇总').click()
  await app.shows('共 22 个视频')
  await videoRows(app).first().click()
  const player = new Player(app)
  await player.plays('.mp4')
  // The film begins before the line was drawn, so red appears only after some seconds of playing
  // and has to be polled for.
  await expect.poll(() => redPixels(player.video), { timeout: 15_000 }).toBeGreaterThan(300)
})

test('an answer video is named; a login elsewhere ends a recording', async ({ app }) => {
  test.slow()
  // Keeps the latest microphone stream as `voice` on the top window. The script runs in every
  // frame, and the app asks from inside a frame, while `app.page.evaluate` looks in the top one.
  await app.page.addInitScript(() => {
    const ask = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
    navigator.mediaDevices.getUserMedia = async (wish) => {
      const stream = await ask(wish)
      Object.assign(top ?? {}, { voice: stream })
      return stream
    }
  })
  const board = await BoardScreen.start(app, '录制答疑视频')
  await app.shows('录制视频', '请在白板上书写内容')
  await app.deviceRefuses('microphone')
  await app.button('开始录屏').click()
  await app.alert('应用麦克风权限未开启').getByRole('button', { name: '取消' }).click()
  await app.deviceRefuses('recording')
  await tapUntil(app.button('开始录屏'), app.text('当前设备无法录屏'))
  await app.deviceRefuses('recordedFile', 'quickStop')
  await expect(app.screen.locator('.zv-dialog')).toHaveCount(0)
  await tapUntil(app.button('开始录屏'), board.clock)
  await board.stopAt(2)
  // The button must be disabled between the stop and the message of failure, which may take up to
  // ten seconds.
  await expect(app.button('结束录屏')).toBeDisabled()
  await expect(app.text('录屏失败')).toBeVisible({ timeout: 10_000 })

  // Without names nothing is refused any more, and the next recording succeeds.
  await app.deviceRefuses()
  await board.startRecording()
  await board.reaches(2)
  // as when it is pulled out
  await app.page.evaluate('voice.getTracks()[0].dispatchEvent(new Event("ended"))')
  await app.shows('麦克风已断开，录屏已停止')
  const name = app.screen.getByLabel('视频名称：')
  await name.waitFor()
  // Going back must not close the naming: the field is filled right after it.
  await app.back()
  await name.fill('增根的检验')
  await app.button('上传').click()
  await expect
    .poll(() => board.told('boardResult'))
    .toMatchObject([{ filePath: '/storage/teacher/ZVVideoDir/增根的检验.mp4' }])

  await board.isReady()
  await board.open('录制作业讲解')
  await board.startRecording()
  // Each request for the microphone replaces `voice`, so this is the stream of the new recording.
  // It has to be seen active first, or the inactive stream expected below could be the one of an
  // earlier recording.
  expect(await app.page.evaluate('voice.active')).toBe(true)
  await app.hostSends('{"method":"nativeKickedOut"}')
  await app.shows('同一账号已在其他设备登录')
  await expect.poll(() => app.page.evaluate('voice.active'), { timeout: 3000 }).toBe(false)
  await app.button('确定').click()
  await expect(app.button('登录')).toBeVisible()
  await expect(app.page.locator('iframe')).not.toHaveClass(/landscape/)
})

test('a student’s picture is drawn over, and the host page shows it', async ({
  app,
  sandbox,
  context,
}) => {
  const board = await BoardScreen.start(app, '涂鸦')
  const hostPage = await context.newPage()
  // For this second page the root address has an empty body, while its /host page loads as usual.
  // The page needs the sandbox's origin, as a BroadcastChannel reaches only pages of the same one.
  await hostPage.route(`${sandbox.url}/`, (route) => route.fulfill({ body: '' }))
  await hostPage.goto(`${sandbox.url}/host`)
  await app.page.bringToFront()

  // a finger draws only once it is told to
  await board.draw({ x: 500, y: 400 }, { x: 700, y: 400 })
  // The submit button tells throughout this test whether the board holds anything: it is disabled
  // while there is neither a stroke nor a picture.
  await expect(app.button('提交')).toBeDisabled()
  await app.button('手指书写').click()
  // a hand may rest beside a menu, and a tap there only closes it
  const red = app.button('红色')
  await board.openMenu('画笔', red)
  await board.isReady()
  await board.hand.touch('touchStart', { x: 640, y: 400 })
  // Long enough for a menu that closes at the start of a touch to be gone. This one may close only
  // when the finger is lifted.
  await app.page.waitForTimeout(400)
  await expect(red).toHaveCount(1)
  await board.hand.touch('touchEnd')
  await expect(red).toHaveCount(0)
  // nor does it draw when it moves on after the choice
  await board.openMenu('画笔', red)
  await board.isReady()
  await board.hand.touch('touchStart', { x: 640, y: 400 })
  // The click is dispatched because the finger is still down, and a real tap would bring in a
  // second pointer. The drag after it continues the touch that began beside the menu.
  await red.dispatchEvent('click')
  await board.hand.drag({ x: 640, y: 400 }, { x: 700, y: 400 })
  await board.hand.touch('touchEnd')
  await board.isReady()
  await expect(app.button('提交')).toBeDisabled()
  await board.draw({ x: 500, y: 400 }, { x: 700, y: 400 })
  await expect(app.button('提交')).toBeEnabled()
  await board.choose('清空', '清空图片和笔迹')
  await app.button('确认清空').click()
  await app.shows('请在白板上书写内容')

  await board.isReady()
  await app.page.mouse.move(640, 400)
  await app.page.keyboard.down('Control')
  // Turning the wheel with Control held zooms, which shows a percentage. A double tap on that goes
  // back to 100%, and then the figure disappears.
  await app.page.mouse.wheel(0, -300)
  await app.page.keyboard.up('Control')
  await app.screen.getByText(/^\d+%$/).dblclick()
  await app.shows('100%')
  await expect(app.text('100%')).toHaveCount(0)

  const chooser = app.page.waitForEvent('filechooser')
  await board.choose('图片', '相册')
  const buffer = await app.button('画笔').screenshot()
  await (await chooser).setFiles({ name: '1.png', mimeType: 'image/png', buffer })
  await expect(app.button('提交')).toBeEnabled()
  await app.text('删除').click()
  await expect(app.button('提交')).toBeDisabled()

  await board.choose('图片', '对话图片')
  await app.button('图片1').waitFor()
  // Stays in force for the rest of the test. The student's picture chosen further down arrives
  // nevertheless.
  await app.page.route(/questions\/.*jpg$/, (route) => route.abort())
  await app.button('图片1').click()
  await expect(app.text('获取照片失败, 请重试')).toBeVisible({ timeout: 15_000 })
  await board.choose('图片', '学生图片')
  await app.shows('作答图片')
  await app.button('图片2').click()
  await expect(app.button('提交')).toBeEnabled()
  await board.isReady()
  // A tap beside the new picture ends its placing and puts the pen back in use.
  await app.page.touchscreen.tap(640, 760)
  await expect(app.button('画笔')).toHaveAttribute('aria-pressed', 'true')
  await board.choose('画笔', '红色')
  const slider = app.screen.getByRole('slider')
  await board.openMenu('画笔', slider)
  // A tap hits the middle of the slider, which gives 5 where the drag to its right end in the
  // first test gave 10.
  await slider.tap()
  await expect(slider).toHaveCount(0)
  await board.openMenu('画笔', slider)
  await expect(slider).toHaveValue('5')
  await app.button('变粗').click()
  await board.draw({ x: 400, y: 400 }, { x: 900, y: 450 })
  await app.button('提交').click()

  const picture = hostPage.getByRole('log').locator('img')
  await hostPage.bringToFront()
  await expect.poll(() => redPixels(picture)).toBeGreaterThan(50)
  expect(await board.told('boardResult')).toHaveLength(1)
})

test('a board that was open before a new build still films, takes pictures and hands its own over', async ({
  app,
}) => {
  // Set up before the start, which may already fetch this script, and without a time limit of its
  // own. The build is replaced only after the script has arrived, so the steps that follow run on
  // a page of the old build.
  const pictures = app.page.waitForResponse('**/assets/snb_answer_image_page-*', { timeout: 0 })
  const board = await BoardScreen.start(app, '涂鸦')
  await pictures
  await replaceBuild(app.page)
  const album = app.page.waitForEvent('filechooser')
  await board.choose('图片', '相册')
  await album
  await board.choose('图片', '对话图片')
  await app.button('图片1').waitFor()
  await app.back()
  await app.button('手指书写').click()
  await board.draw({ x: 500, y: 400 }, { x: 700, y: 400 })
  await board.startRecording()
  await board.stopAt(1)
  // The film is given up, so the one result the host gets is the drawing, a png.
  await app.answer('视频已录制完成', '放弃')
  await app.button('提交').click()
  await expect
    .poll(() => board.told('boardResult'))
    .toMatchObject([{ filePath: expect.stringContaining('.png') }])
})
