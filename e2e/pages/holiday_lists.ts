/*
 * Takes a test through the holiday task: to its topics under marking, or to the task in the user
 * centre, and on into one topic's card. Helpers that take a topic expect its list on the screen
 * already, and `scrollToHomework` loads more of that list until the card shows.
 */
import type { App } from './app'
import { holidayTopic } from './ask_lists'
import { scrollToHomework } from './homework_list'
import { tapUntil } from './touch'

export const openTask = '初二年级假期巩固作业'

export async function openHolidayMarking(app: App): Promise<void> {
  await app.startAt('练习批改')
  await app.button(openTask).click()
  // The list counts as loaded once this topic shows, so the task must contain it.
  await app.text('专题一 分式方程及其应用').waitFor()
  await app.hasArrived()
}

/** From the list that `openHolidayMarking` shows. */
export async function tapTopicEntry(app: App, topic: string, entry: string): Promise<void> {
  const card = await scrollToHomework(app, topic)
  await card.getByRole('button', { name: entry }).click()
}

export async function openHolidayTasks(app: App): Promise<void> {
  await app.startAt('个人中心')
  await app.button('假期作业').click()
  await app.button(openTask).waitFor()
}

export async function searchTopics(app: App, word: string): Promise<void> {
  await app.button('输入专题名称').click()
  await app.screen.getByRole('searchbox').fill(word)
  await app.screen.getByRole('searchbox').press('Enter')
}

/** In a list of topics: an entry of a card and, where a dialog asks for it, the module. */
export async function chooseOfTopic(
  app: App,
  topic: string,
  entry: string,
  module?: string,
): Promise<void> {
  await (await scrollToHomework(app, topic)).getByRole('button', { name: entry }).click()
  // Without `module` the entry's tap is the last step, and a dialog it opens stays open.
  if (module) await app.alert(topic).getByRole('button', { name: module }).click()
}

export async function startAtAiCheck(app: App): Promise<void> {
  await openHolidayMarking(app)
  await chooseOfTopic(app, '专题一 分式方程及其应用', '批改', '打卡任务')
  await app.button('AI检查').click()
  await app.button('详情').first().waitFor()
}

/** From the topics of the holiday task. */
export async function openResources(app: App, topic = holidayTopic): Promise<void> {
  const card = await scrollToHomework(app, topic)
  // Repeats the tap, because a button may ignore one that follows too soon after another.
  await tapUntil(card.getByRole('button', { name: '下载资料' }), app.text('打卡任务资料'))
}
