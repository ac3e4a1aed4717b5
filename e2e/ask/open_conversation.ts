/*
 * Leads a test into a conversation and gives it the parts to work with there. One way in is a
 * button of the host and starts the app itself; the other opens the route directly and needs an
 * app that is already running. Both return only when the thread is visible, so pictures can be
 * attached right after.
 */
import { createCanvas } from '@napi-rs/canvas'
import { topicRecord } from '../../sandbox/questions/topic_records'
import { Topics } from '../../sandbox/questions/topics'
import type { Sandbox } from '../../sandbox/start_sandbox'
import { QorAskModel } from '../../src/modules/ask/model/qor_ask_model'
import type { App } from '../pages/app'

export const thread = (app: App) => app.screen.getByRole('log')
export const field = (app: App) => app.screen.getByLabel('回复内容')

/** By its button on the host's page. */
export async function openConversation(app: App, label: string): Promise<void> {
  await app.start()
  await app.hostOpens(label)
  await thread(app).waitFor()
}

/** By the beginning of its question, once the app has started. */
export async function openHolidayTopic(app: App, { state, url }: Sandbox, words: string) {
  const topic = state.part(Topics).named(words)
  const record = topicRecord({ user: state.account('teacher'), origin: url }, topic)
  // Content and replies are left out, so whatever the page shows of them cannot come from the
  // route's arguments.
  const model = { ...QorAskModel({ ...record, content: null, replyInfo: [] }) }
  const homeworkId = topic.plan.homework?.id ?? 0
  const args = { homeworkId, topicId: topic.id, studyType: 'QUESTION_VIDEO', model }
  await app.openRoute('/HolidayAskDetailPage', args)
  await app.shows(model.publishUser.name)
  await thread(app).waitFor()
}

/** Picks plain pictures of these names from the album. */
export async function attachPictures(app: App, ...names: string[]): Promise<void> {
  const canvas = createCanvas(400, 300)
  // Object.assign returns the context itself, which is why fillRect can follow in the same
  // expression.
  Object.assign(canvas.getContext('2d'), { fillStyle: '#8cbaff' }).fillRect(0, 0, 400, 300)
  const buffer = canvas.toBuffer('image/jpeg')
  // The wait has to begin before the click, or the event could pass unnoticed.
  const chooser = app.page.waitForEvent('filechooser')
  await app.button('相册').click()
  await (await chooser).setFiles(names.map((name) => ({ name, buffer, mimeType: 'image/jpeg' })))
  // Each attached picture has a delete button, so for three names the wait is for the one at index
  // 2.
  await app
    .button('删除')
    .nth(names.length - 1)
    .waitFor()
}
