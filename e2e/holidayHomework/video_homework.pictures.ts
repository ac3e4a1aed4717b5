/*
 * Pictures the page of a video homework. All entries but one use a helper that jumps to second 11
 * and then presses the given buttons in turn, such as 全屏 and then 倍速, since the second button may
 * need the first.
 */
import type { App } from '../pages/app'
import { startAtVideoHomework } from '../pages/player'
import type { Pictures } from '../pictures/pictures'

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
}
