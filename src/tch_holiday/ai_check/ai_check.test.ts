/*
 * Tests the AI check from the reading of the server's JSON to the states of both pages, without
 * drawing anything. The first tests are pure: a row's state and rate, the places of the marks, the
 * scene at the start. The later ones open a page state against a fake server or a mocked image
 * size, and wait for it to settle before they look.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { GetImageSize } from '../../common/media/get_image_size'
import type { QorJsonMap } from '../../json/qor_json'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { ZVToast } from '../../kit/feedback/zv_toast'
import { FakeSchool } from '../../testing/fake_school'
import { opened, screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { layOutPhoto, layOutScene } from './ai_check_layout'
import { AiCheckStuInfo, formatCorrectRate, HolidayAIImageInfoDTO } from './ai_check_stu_info'
import { TchAiCheckDetailPageState } from './tch_ai_check_detail_page_state'
import { TchAiCheckListPageState } from './tch_ai_check_list_page_state'

const list = 'getScheduleAIStuList'
let server: FakeSchool
beforeEach(() => {
  server = new FakeSchool()
})

async function openedList(homeworkId = '123') {
  const page = new TchAiCheckListPageState({ homeworkId, classId: 45 })
  page.open(screenLife().signal)
  await settle()
  return page
}

test.each<[QorJsonMap, string, string]>([
  [{ aiCorrectRate: 1 }, 'finished', '100.00%'],
  [{ aiCorrectRate: 0.10005 }, 'finished', '10.01%'],
  [{ aiCorrectRate: 50 }, 'finished', '50.00%'],
  [{ aiCorrectRate: -1 }, 'finished', '0%'],
  [{}, 'finished', '-'],
  [{ aiCorrectRate: 1, aiMarkStatus: 'MARKING' }, 'other', '-'],
  [{ status: 'LOST', aiMarkStatus: null }, 'other', '-'],
  [{ aiMarkStatus: null }, 'pending', '-'],
  [{ aiMarkStatus: '' }, 'pending', '-'],
])('%j is %s and reads %s', (sent, ...shown) => {
  // `sent` is spread last, so a case names only what differs from work that is marked and
  // successfully checked.
  const row = AiCheckStuInfo({ stuId: 1, status: 'MARKED', aiMarkStatus: 'SUCCESS', ...sent })
  expect([row.state, formatCorrectRate(row)]).toEqual(shown)
})

// Corners may come in either order and as text. A box without width, or one that isn't a map,
// gives way to the whole photo.
test.each([
  [
    { x1: 300, y1: '400', x2: 100, y2: 200 },
    { left: 100, top: 200, width: 200, height: 200 },
  ],
  [
    { x1: 300, y1: 400, x2: 300 },
    { left: 0, top: 0, width: 1000, height: 2000 },
  ],
  ['none', { left: 0, top: 0, width: 1000, height: 2000 }],
])('marks count from the corner of the answer box %j', (box, answerBox) => {
  // Only the first entry leaves a mark: the second box has no width, and 7 has no box.
  const markInfo = [{ box: { x1: 10, y2: 30 }, correct: true }, { box: { y2: 30 } }, 7]
  const photo = HolidayAIImageInfoDTO({ box, markInfo })
  // The mark's box is 10 wide and 30 high. Its shorter side is raised to 18 and the square is
  // centred on the box: (10 - 18) / 2 = -4 and (30 - 18) / 2 = 6.
  const square = { left: answerBox.left - 4, top: answerBox.top + 6, width: 18, height: 18 }
  expect(layOutPhoto(photo, { width: 1000, height: 2000 })).toEqual({
    answerBox,
    marks: [{ correct: true, ...square }],
  })
})

// At scale 2 the view sees 200 by 400 pixels of the photo. Around the first box these begin at
// (100, 100), so the scene starts at -200 both ways. Around the third they begin 100 above the
// photo, which makes the scene 2100 high.
test.each([
  // the photo's middle lies (600, 1400) beside the view's
  [{ left: 100, top: 200, width: 200, height: 200 }, 2, [0, 0, 1000, 2000], [-200, -200]],
  [{ left: 0, top: 0, width: 1000, height: 2000 }, 0.4, [0, 0, 1000, 2000], [0, 0]],
  // black shows above the photo, and can be reached again
  [{ left: 100, top: 0, width: 200, height: 200 }, 2, [0, -100, 1000, 2100], [-200, 0]],
])(
  'the view begins at the answer box %j',
  (answerBox, scale, [left, top, width, height], [x, y]) => {
    const scene = layOutScene(answerBox, { width: 1000, height: 2000 }, { width: 400, height: 800 })
    expect(scene).toEqual({ scale, left, top, width, height, start: { x, y } })
  },
)

test('a finger moves the whole photo, and from its edge on goes to the next', async () => {
  vi.spyOn(GetImageSize, 'getImageSize').mockResolvedValue({ width: 1000, height: 2000 })
  const box = { x1: 100, y1: 200, x2: 300, y2: 400 }
  const images = [box, null].map((one) => HolidayAIImageInfoDTO({ url: 'photo', box: one }))
  const page = new TchAiCheckDetailPageState(images)
  page.setView({ width: 400, height: 800 })
  await opened(page)
  const still = { x: 0, y: 0 }
  const place = () => page.photos[0]?.viewer.place
  // The scene is 2000 by 4000 logical pixels and starts at (-200, -200), so this whole way fits
  // inside it and leaves no pull.
  page.drag(-1000, -2000)
  page.release(still)
  expect([place(), page.currentIndex]).toEqual([{ scale: 1, x: -1200, y: -2200 }, 0])
  // The photo can go no further left than 400 - 2000 = -1600. From -1200 it uses 400 of the 500.
  page.drag(-500, 0)
  // it has taken the photo beyond its edge, and brings it back
  expect(page.pull).toBe(-100)
  // The pull counts towards the way wanted: -100 + 150 = 50 moves the photo to -1550 and leaves no
  // pull, so letting go turns no page.
  page.drag(150, 0)
  page.release(still)
  expect([place()?.x, page.currentIndex]).toEqual([-1550, 0])
  // 50 take the photo back to its edge and 100 remain, which is beyond the 60 that turn the page
  // without any speed.
  page.drag(-150, 0)
  page.release(still)
  expect([page.currentIndex, page.pull]).toEqual([1, 0])
})

test('a photo that does not come holds up none behind it', async () => {
  const size = { width: 1000, height: 2000 }
  // The preload takes one photo after another, so it stays at this first one for good.
  vi.spyOn(GetImageSize, 'getImageSize').mockImplementation((url) =>
    url === 'lost' ? new Promise(() => {}) : Promise.resolve(size),
  )
  const images = ['lost', 'there'].map((url) => HolidayAIImageInfoDTO({ url }))
  const page = new TchAiCheckDetailPageState(images)
  page.setView({ width: 400, height: 800 })
  await opened(page)
  page.drag(-150, 0)
  // Turning the page calls `show` on the second photo directly, which is how it gets its size.
  page.release({ x: 0, y: 0 })
  await settle()
  expect(page.photos.map((photo) => photo.size.value)).toEqual([undefined, size])
})

test('a bad id asks nothing, and an unreadable reply is told', async () => {
  server.reply(list, {})
  // '12.0' isn't made of digits alone, so its id becomes 0 and the list is set empty without a
  // request.
  expect((await openedList('12.0')).students.value).toEqual([])
  expect(server.requests(list)).toEqual([])
  await openedList()
  expect(ZVToast.messages.at(-1)?.text).toBe('加载失败')
})

test('a batch names those who wait, once, and the overlay stays until the list is new', async () => {
  server.reply(
    list,
    ['SUBMITED', 'UN_SUBMIT', 'MARKED'].map((status, stuId) => ({ stuId, status })),
  )
  server.reply('aiCheck')
  const page = await openedList()
  // Holds back the second reading of the list, so that the overlay can be seen before it arrives.
  const answer = server.replyLate(list, [])
  // The tip comes first and the question after it, both from the first call. The second call falls
  // into the running write and must not send another request.
  for (const right of ['我知道了', '批量检查']) {
    void page.checkAll()
    await settle()
    expect(ZVConfirm.shown?.right).toBe(right)
    ZVConfirm.shown?.press('right')
  }
  await settle()
  expect(server.requests('aiCheck')).toEqual([{ classId: 45, homeworkId: 123, stuIds: [0, 2] }])
  expect(ZVLoading.text).toBe('检查中...')
  await answer()
  expect([ZVLoading.visible, page.pending]).toEqual([false, []])
})
