/*
 * Brings the lists of answer videos and the pages of the audit to the states to be pictured. Two
 * helpers hold the shared beginnings: one stops at the sections of a task, the other at a playing
 * video, and some entries add a click to them. The entry for renaming opens the editing page and
 * is wrapped in `fromSources`.
 */
import type { App } from '../pages/app'
import { Player } from '../pages/player'
import { fromSources, type Pictures } from '../pictures/pictures'
import {
  byQuestion,
  card,
  link,
  openAnswerVideoList,
  openAudit,
  openEditing,
  videosAlone,
} from './video_pages'

async function sections(app: App): Promise<void> {
  await openAnswerVideoList(app, byQuestion)
  await app.shows('导学视频')
}

async function review(app: App): Promise<void> {
  await openAudit(app, byQuestion)
  await card(app, '审题与思路').click()
  // Waits for the video itself, so that the picture does not catch an empty player.
  await new Player(app).plays('fractions')
}

export const pictures: Pictures = {
  answer_videos: sections,
  answer_videos_picker: async (app) => {
    await sections(app)
    await app.button('全部题目').click()
  },
  answer_videos_flat: async (app) => {
    await openAnswerVideoList(app, videosAlone)
    await app.shows('速算技巧')
  },
  answer_videos_rename: fromSources(async (app, sandbox) => {
    await openEditing(app, sandbox)
    await link(app, '知识框架梳理', '重命名').click()
  }),
  // Without a plan `openAudit` stays at the list; given one, it goes on to that plan's videos.
  plans: (app) => openAudit(app),
  filter: async (app) => {
    await openAudit(app)
    await app.button('筛选').click()
    await app.shows('全部学科')
  },
  plan: (app) => openAudit(app, byQuestion),
  records: async (app) => {
    await openAudit(app, byQuestion)
    await link(app, '规范解答示范', '更多').click()
  },
  deleted: async (app) => {
    await openAudit(app, byQuestion)
    await app.button('已删除').click()
    await app.shows('知识框架（旧版）')
  },
  review,
  opinion: async (app) => {
    await review(app)
    await app.button('不通过').click()
  },
}
