/*
 * Builds the page for the type "trial" from the call alone: the user, the token, the query and the
 * sandbox's state. Its buttons carry a handler's name and data, and nothing happens until one is
 * pressed in a page that has the bridge.
 */
import { SchoolFiles } from '../files/school_files'
import { trialFiles } from '../files/trial_files'
import { html } from './html'
import { foreignHost, originAt } from './origins'
import { bridgeButton, buttons, card, facts, heading, loginButtons } from './page_parts'
import { clipAddress } from '../videos/clips'
import { VideoLessons } from '../videos/video_lessons'
import type { PageCall, WebPage } from './web_page'

/** Shows the login and the values that it was given, and has a button for all that a page can ask. */
export const trialPage: WebPage = {
  types: ['trial'],
  // Of the token only the first four characters are shown.
  content: (call) => [
    heading('Lumora网', `${call.user.job.school.name} · ${call.user.name}`),
    card(
      '登录信息',
      facts([
        ['账号', call.user.username],
        ['令牌', `${call.token.slice(0, 4)}••••`],
      ]),
    ),
    card('页面参数', facts([...call.query])),
    card('附件', buttons(fileButtons(call))),
    card('视频', buttons(videoButtons(call))),
    card('登录状态', buttons(...loginButtons, bridgeButton('系统维护', 'nativeSystemUpdateing'))),
    card(
      '离开',
      buttons(
        bridgeButton('关闭网页', 'nativeCloseCurrentWeb'),
        html`<a href="${originAt(foreignHost, call.origin)}/">外部网站</a>`,
      ),
    ),
  ],
}

/**
 * The file name is what follows the last slash of the path.
 */
function fileButtons({ state, origin }: PageCall) {
  const files = state.part(SchoolFiles)
  return Object.entries(trialFiles).map(([path, { label }]) =>
    bridgeButton(label, 'nativeOpenFile', {
      filePath: files.address(origin, path),
      fileName: path.slice(path.lastIndexOf('/') + 1),
    }),
  )
}

/**
 * The last two buttons differ only in the questionId that the second one adds.
 */
function videoButtons({ state, origin, user }: PageCall) {
  const source = clipAddress(state.storage, origin, 'pythagoras')
  // Needs a lesson with at least two videos, since the second is the one played.
  const lesson = state
    .part(VideoLessons)
    .of(user)
    .find(({ videos }) => videos.length > 1)
  // Without such a lesson the page still appears, with an empty video id and homework 0.
  const videoId = lesson?.videos[1]?.video.videoId ?? ''
  const question = { homeworkId: lesson?.homework.id ?? 0, seqName: '第1题', videoId }
  return [
    bridgeButton('播放视频', 'nativeVideoPlay', { source, videoId: 1 }),
    bridgeButton('题目讲解', 'nativeVideoIdPlay', question),
    bridgeButton('未发布的讲解', 'nativeVideoIdPlay', { ...question, questionId: '2' }),
  ]
}
