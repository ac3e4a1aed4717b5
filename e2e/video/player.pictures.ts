import { clipAddress } from '../../sandbox/videos/clips'
import type { App } from '../pages/app'
import type { Pictures } from '../pictures/pictures'
import { openAnswerVideos, Player, startAtVideoHomework } from '../pages/player'

/** The homework plays, and these buttons are pressed. */
const homework =
  (...buttons: string[]) =>
  async (app: App) => {
    const player = await startAtVideoHomework(app)
    await player.plays('fractions')
    await player.jumpTo(11)
    for (const button of buttons) await app.button(button).click()
  }

export const pictures: Pictures = {
  homework: homework(),
  notices: homework('全部公告'),
  speed_and_quality: homework('更多'),
  speeds: homework('全屏', '倍速'),
  playlist: homework('全屏', '列表'),
  to_choose: async (app) => {
    await startAtVideoHomework(app, '专题九 全等三角形微课')
    await app.shows('请选择要观看的视频')
  },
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
    await app.page.mouse.move(250, 300)
    await app.page.mouse.down()
    await app.shows('2.0x 快进中')
  },
}
