/*
 * Opens conversations of several kinds and leaves each in the state its picture is to show, such
 * as with unsent attachments or an open menu. Ordinary ones and groups open by their name, holiday
 * ones through `openHolidayTopic`, which needs the app started first.
 */
import type { Pictures } from '../pictures/pictures'
import { attachPictures, field, openConversation, openHolidayTopic } from './open_conversation'

export const pictures: Pictures = {
  conversation: async (app) => {
    await openConversation(app, '学生提问')
    await field(app).fill('把解代入最简公分母，写出“当 x＝7 时，(x－1)(x＋2)≠0”，再下结论。')
    await attachPictures(app, 'a.jpg', 'b.jpg')
  },
  'long conversation': async (app) => {
    await openConversation(app, '长对话')
    // Held this long, the button offers a choice of what to send, where a short tap sends a
    // thumbs-up at once.
    await app.button('点赞').click({ delay: 700 })
  },
  'conversation from its start': async (app) => {
    await openConversation(app, '长对话')
    // Goes up in steps, as the upper messages load only when the scrolling gets near them.
    await app.button('视频').scrollIntoViewIfNeeded()
    await app.text('先把你的过程拍给我看看。').scrollIntoViewIfNeeded()
    await app.button('查看原题').scrollIntoViewIfNeeded()
  },
  'discussion group': async (app) => {
    await openConversation(app, '增根讨论组')
    await app.button('更多').click()
  },
  'figure without a background': async (app) => {
    await openConversation(app, '数学思维小组')
    await app.button('图片').click()
    await app.button('向左旋转').waitFor()
  },
  'holiday conversation': async (app, sandbox) => {
    await app.start()
    await openHolidayTopic(app, sandbox, '假期作业第1题')
  },
  'holiday conversation, ended': async (app, sandbox) => {
    await app.start()
    await openHolidayTopic(app, sandbox, '移项为什么')
  },
}
