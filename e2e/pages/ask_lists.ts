/*
 * Brings the app to the screens of questions and answers, and finds cards, students and question
 * texts on them. Some starts go through the tabs like a user; others log in and then jump to a
 * route with arguments built from the sandbox's topics. Pages that report through `callBack` are
 * opened by `openWithCallBack`, whose returned function a test calls after acting on the page.
 */
import type { Locator } from '@playwright/test'
import { topicRecord } from '../../sandbox/questions/topic_records'
import { Topics } from '../../sandbox/questions/topics'
import type { Sandbox } from '../../sandbox/start_sandbox'
import { kind } from '../../src/json/qor_model'
import type { RouteArguments } from '../../src/kit/navigation/qor_routes'
import { QorAskModel } from '../../src/modules/ask/model/qor_ask_model'
import type { App } from './app'

export const holidayTopic = '专题一 分式方程及其应用'

export function card(app: App, words: string): Locator {
  return app.screen.getByRole('article').filter({ hasText: words })
}

export function taskCard(app: App, name: string): Locator {
  return app.screen.locator('section').filter({ hasText: name })
}

export async function startAtTasks(app: App): Promise<void> {
  await app.startAt('练习批改')
  await app.button('我的答疑').click()
  await app.shows('只看今天')
}

/** From the list that `startAtTasks` shows. */
export async function tapTaskEntry(app: App, task: string, entry: string): Promise<void> {
  await taskCard(app, task).getByRole('button', { name: entry }).click()
}

export async function startAtQuestions(app: App): Promise<void> {
  await startAtTasks(app)
  await tapTaskEntry(app, holidayTopic, '答疑')
  // The list counts as loaded once this card is there, so the sandbox must hold a question with
  // these words.
  await card(app, '老师在吗').waitFor()
}

/** As the app reads it, without files: they can't be handed into the browser. */
export function topicNamed({ state, url }: Sandbox, words: string): QorAskModel {
  const topic = state.part(Topics).named(words)
  const record = topicRecord({ user: state.account('teacher'), origin: url }, topic)
  // `fileInfo` is emptied before the model is built, and `replyInfo` is replaced below, so a test
  // sees no files or replies from this topic.
  const content = { ...kind.map(record['content']), fileInfo: [] }
  // The spread makes a plain object of the model's own fields, which can be copied into the
  // browser.
  return { ...QorAskModel({ ...record, content, replyInfo: [] }) }
}

/** Opens a page that answers through "callBack". The function that comes back reads the answer. */
export async function openWithCallBack<N extends '/TchQuoteAskPage' | '/TchTogetherAskPage'>(
  app: App,
  name: N,
  args: Omit<RouteArguments[N], 'callBack'>,
): Promise<() => Promise<unknown>> {
  const inside = await app.inside()
  // A handle keeps the array itself in the page, where later answers still reach it; a plain
  // `evaluate` would return a copy that stays empty.
  const heard = await inside.evaluateHandle(
    ({ QorRouter }, route) => {
      const answers: unknown[] = []
      // Bound, because `push` called on its own would have no array. A call with one answer adds
      // one entry, so two calls give a list of two.
      const callBack = answers.push.bind(answers)
      // Not awaited, so the handle comes back without waiting for the router's result.
      void QorRouter.jumpToPageWithNavigator(route.name, { arguments: { ...route.args, callBack } })
      return answers
    },
    { name, args } as { name: '/TchQuoteAskPage'; args: object },
  )
  // Copies the answers gathered up to this call: an empty list means that the page hasn't answered
  // yet.
  return () => heard.jsonValue()
}

export async function startAtTogether(
  app: App,
  sandbox: Sandbox,
  words: string,
  isHoliday = false,
) {
  await app.start()
  const args = { originalTopic: topicNamed(sandbox, words), selectTopics: [], isHoliday }
  const answers = await openWithCallBack(app, '/TchTogetherAskPage', args)
  await app.screen.getByRole('article').first().waitFor()
  return answers
}

export async function startAtQuotes(app: App) {
  await app.start()
  const answers = await openWithCallBack(app, '/TchQuoteAskPage', {})
  await app.screen.getByRole('article').first().waitFor()
  return answers
}

export async function startAtNewGroup(app: App, sandbox: Sandbox): Promise<void> {
  await app.start()
  await app.openRoute('/AskChartCreate', { model: topicNamed(sandbox, '老师，第12题') })
  await app.shows('创建讨论组')
}

/**
 * Only checkboxes with a digit in their name count, which leaves out any without one.
 */
export const students = (app: App) => app.screen.getByRole('checkbox', { name: /\d/ })

export const question = (app: App) =>
  app.screen.frameLocator('iframe[title="题目"]').locator('main')
