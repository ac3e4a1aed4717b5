/*
 * Tests the two page states, the editor and the rules for the edit links against a fake school
 * that answers requests by path and records what was sent. Most tests queue a reply, open a state
 * with a screen's signal, let the work settle and then look at the requests, toasts or lists.
 * Replies have to be queued before the call that needs them, and a request without one serves as
 * the failing case.
 */
import { assert, beforeEach, expect, test, vi } from 'vitest'
import { VideoProcessor } from '../../../../common/media/video_utils'
import type { QorJsonMap } from '../../../../json/qor_json'
import { ZVConfirm } from '../../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { QorUser } from '../../../../model/qor_user'
import { chooseInDialog, FakeSchool, openedWith, stack } from '../../../../testing/fake_school'
import { screenLife } from '../../../../testing/screen_life'
import { settle } from '../../../../testing/settle'
import { VideoModel } from '../../../ask/model/video_model'
import { AnswerQuesVideoListPageState } from './answer_ques_video_list_page_state'
import { AnswerQuesVideoWithSectionPageState } from './answer_ques_video_with_section_page_state'
import { AnswerVideoTask } from './answer_video_task'
import { getRenameUploadVisible, getReUploadVisible } from './video_links'

/**
 * Made anew for each test, so replies and recorded requests do not carry over.
 */
let school: FakeSchool
beforeEach(() => {
  school = new FakeSchool()
})

const video = (name: string) => ({ title: name, videoId: `id-${name}`, oriFileName: `${name}.mp4` })
/**
 * Only a has a `seq`, so that a plan's save shows both a kept one and the null that stands in for
 * b's.
 */
const questions = [
  { totalSeq: 4, name: '第1题', vodVideos: [{ ...video('a'), seq: '7' }, video('b')] },
]
const content = (...videos: QorJsonMap[]) => ({ videos, sections: [{ seq: 1, questions }] })
const task = (task_type: string) =>
  new AnswerVideoTask({ holiday_video_id: 1, homework_id: 2, name: '专题', task_type })

/**
 * Opens the sections and returns the question with its two videos, a and b. The assertion stops a
 * test early if the content was not read as expected.
 */
async function openSections(taskType: string, exercisesContent = content()) {
  school.reply('detail', { exercisesContent })
  const state = new AnswerQuesVideoWithSectionPageState(task(taskType))
  state.open(screenLife().signal)
  await settle()
  // The last section, because a homework puts its guide section in front.
  const question = state.sections.at(-1)?.questionModel[0]
  const [first, second] = question?.videos ?? []
  assert(question && first && second)
  return { state, editor: state.editor, question, first, second }
}

// The content has an empty list of guide videos here, not a missing one.
test.each([
  ['holidayvideo', ['第1题']],
  ['homework', ['导学', '第1题']],
])('without guide videos a %s has the chips %s', async (taskType, labels) => {
  const { state } = await openSections(taskType)
  expect(state.navItems.map(({ label }) => label)).toEqual(labels)
})

// ONLINE gathers the guide video and the question's two, numbered anew in each question. FREELY
// ignores them and takes the plain list.
test.each([
  ['ONLINE', ['导学视频(1)', '第1题(1)', '第1题(2)']],
  ['FREELY', ['plain']],
])('the flat list of a special homework of type %s plays %s', async (type, titles) => {
  const lists = { vodVideoPlan: [video('plain')], exercisesContent: content(video('guide')) }
  // The path ends in the homework's id, 2, so a request made with the plan's id, 1, would get no
  // such reply.
  school.reply('2/detail', { referSource: 'SPECIAL_HOMEWORK', type, ...lists })
  const state = new AnswerQuesVideoListPageState(task('homework'))
  state.open(screenLife().signal)
  await settle()
  state.task.play(state.detail.value?.videos ?? [], 0)
  expect(openedWith('/VideoPlayPage').resultDic.map(({ title }) => title)).toEqual(titles)
})

// Each pair of results is rename, then upload again. A plan's guide video can be renamed but not
// replaced; a homework's guide video allows neither unless `quote` is set.
test.each([
  [{ isPlan: true, isGuide: true, quote: false }, [true, false]],
  [{ isPlan: false, isGuide: false, quote: false }, [true, true]],
  [{ isPlan: false, isGuide: true, quote: false }, [false, false]],
  [{ isPlan: false, isGuide: true, quote: true }, [true, true]],
])('the links of an own video that has passed, at %o', (place, links) => {
  // The upload must belong to the current user for these rows to test the place alone.
  const own = { ...VideoModel({ reviewStatus: 'SUCCESS' }), uploadUserId: QorUser.instance.id }
  expect([getRenameUploadVisible(own, place), getReUploadVisible(own, place)]).toEqual(links)
})

const item = (name: string) => ({ videoId: `id-${name}`, title: name, filename: `${name}.mp4` })

test.each([
  ['homework', '2/4/save', [item('b'), item('a')]],
  [
    'holidayvideo',
    '1/4/videos/save',
    [
      { ...item('b'), oldVideoId: 'id-b', seq: null },
      { ...item('a'), oldVideoId: 'id-a', seq: '7' },
    ],
  ],
])('a %s saves a new order once, at %s', async (taskType, path, items) => {
  const { editor, question } = await openSections(taskType)
  school.reply('save')
  // Moving to the same place must send nothing. Of the two moves below, started together, just one
  // may be saved.
  await editor.reorder(question, 1, 1)
  await Promise.all([editor.reorder(question, 0, 1), editor.reorder(question, 0, 1)])
  expect(school.requests(path)).toEqual([items])
})

// A save sends the whole list, so a video lost in reading would be missing from it.
test('a question whose videos are not all readable offers no change, which would delete one', async () => {
  const whole = { totalSeq: 5, name: '第2题', vodVideos: [{ ...video('c'), uploadDt: '昨天' }] }
  // The second video's id is a list instead of a text, which makes the whole question drop out.
  // The odd `uploadDt` in the other question does no such harm.
  const partial = { totalSeq: 4, name: '第1题', vodVideos: [video('a'), { videoId: ['b'] }] }
  school.reply('detail', {
    exercisesContent: { sections: [{ seq: 1, questions: [partial, whole] }] },
  })
  const state = new AnswerQuesVideoWithSectionPageState(task('homework'))
  state.open(screenLife().signal)
  await settle()
  expect(state.sections.at(-1)?.questionModel.map(({ name }) => name)).toEqual(['第2题'])
})

// Follows one list through a refused title, a rename whose reload fails, and a deletion whose save
// fails.
test('a title in use is refused; a new one outlasts a failed reload and the next save', async () => {
  const { editor, question, first, second } = await openSections('homework')
  editor.renameVideoModel(question, first)
  chooseInDialog('b')
  expect(ZVToast.messages.at(-1)?.text).toBe('视频标题重复, 请重新输入')
  // The refusal has left the dialog open, so the next title goes into the same one.
  expect(stack()).toHaveLength(2)
  school.reply('rename')
  // The rename succeeds but the reload does not, so the new title can only come from the local
  // change.
  school.cut('detail')
  chooseInDialog(' c')
  await settle()
  void editor.deleteVideoModel(question, second)
  ZVConfirm.shown?.press('right')
  await settle()
  // The save has no reply and fails, yet its request shows the new title, with the leading space
  // kept, and only the remaining video.
  expect(school.requests('save')).toEqual([[{ ...item('a'), title: ' c' }]])
  expect(ZVToast.messages.at(-1)?.text).toBe('删除失败，请检查网络')
  expect(question.videos).toHaveLength(2)
})

test.each(['视频转换失败', '获取凭证失败，请检查网络', '视频上传失败，请重试'])(
  'nothing is saved after %s',
  async (message) => {
    const { editor, question, first } = await openSections('holidayvideo')
    // The message decides how far the replacement gets: without a compressed file it stops at
    // once, without a reply for the credentials it stops there, and otherwise the host refuses the
    // upload.
    vi.spyOn(VideoProcessor, 'compressVideo').mockResolvedValue(
      message.includes('转换') ? undefined : '/new.mp4',
    )
    if (message.includes('上传')) {
      school.reply('createupload', { uploadAuth: 'a', uploadAddress: 'b', videoId: 'c' })
      vi.spyOn(school.device.commonChannel, 'invoke').mockRejectedValue(new Error('refused'))
    }
    school.device.album.chosen = [{ name: 'new.mp4', kind: 'video' }]
    await editor.reUploadViewModel(question, first)
    await vi.waitFor(() => expect(ZVToast.messages.at(-1)?.text).toBe(message))
    await settle()
    expect(school.requests('save')).toEqual([])
    // The indicator must also go away when the work ends early.
    expect(ZVLoading.visible).toBe(false)
  },
)
