/*
 * Brings the players into the states to be pictured: a damaged video with its message, and the
 * general player while it is held down to run faster.
 */
import { clipAddress } from '../../sandbox/videos/clips'
import { openAnswerVideos, Player } from '../pages/player'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  damaged: async (app, sandbox) => {
    await app.start()
    await openAnswerVideos(app, sandbox, ['damaged', 'roots', 'journeys'])
    await app.shows('该视频正在处理中，暂不能播放，请稍后再试')
  },
  general: async (app, { state, url }) => {
    await app.start()
    const videoUrl = clipAddress(state.storage, url, 'triangles')
    await app.openRoute('/QorViedoPage', { videoUrl, navTitle: '第12题讲解' })
    await new Player(app).plays('triangles')
    await app.hasArrived()
    await app.page.mouse.move(250, 300)
    // The button is never released here, since the double speed lasts only as long as the press.
    await app.page.mouse.down()
    await app.shows('2.0x 快进中')
  },
}
