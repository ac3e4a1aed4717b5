/*
 * Brings the app into the state a picture is to show and stops there, with menus left open and the
 * pointer left hovering. The board's entries go through BoardScreen, while the two wrapped in
 * `fromSources` open a trial page of the editor instead. Every entry starts the app itself, so
 * none depends on another.
 */
import { fromSources, type Pictures } from '../pictures/pictures'
import { BoardScreen } from './board_screen'

export const pictures: Pictures = {
  recording: async (app) => {
    const board = await BoardScreen.start(app, '录制试题讲解')
    await board.startRecording()
    await board.draw({ x: 100, y: 300 }, { x: 160, y: 420 }, { x: 200, y: 330 })
    // The red pen is only waited for and not chosen, as a choice would close the menu.
    await board.openMenu('画笔', app.button('红色'))
  },
  naming: async (app) => {
    const board = await BoardScreen.start(app, '录制答疑视频')
    await board.startRecording()
    await board.stopAt(2)
    await app.shows('视频已录制完成')
  },
  annotation: async (app) => {
    const board = await BoardScreen.start(app, '涂鸦')
    await board.choose('图片', '学生图片')
    await app.button('图片1').click()
    await board.openMenu('图片', app.button('相册'))
  },
  lines: async (app) => {
    const board = await BoardScreen.start(app, '涂鸦')
    await board.openMenu('直线', app.button('虚线'))
  },
  conversation: async (app) => {
    await (await BoardScreen.start(app, '涂鸦')).choose('图片', '对话图片')
  },
  editor: fromSources(async (app) => {
    await app.start()
    await app.openTrial('ask/editor_trial.tsx', 'editor')
    await app.screen.locator('.advanced-cropper-simple-handler--west-north').hover()
  }),
  style: fromSources(async (app) => {
    await app.start()
    await app.openTrial('ask/editor_trial.tsx', 'style')
  }),
}
