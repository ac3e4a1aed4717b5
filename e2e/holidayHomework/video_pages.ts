/*
 * Steps that browser tests of holiday homework videos share: finding a video's card and its
 * buttons, looking a plan up in the sandbox's state, and opening the list, editing and audit
 * pages. Editing and audit resolve only after something on the opened page has appeared.
 */
import type { Locator } from '@playwright/test'
import type { Sandbox } from '../../sandbox/start_sandbox'
import { VideoPlans } from '../../sandbox/videos/video_plans'
import type { App } from '../pages/app'
import { startAtTasks, tapTaskEntry } from '../pages/ask_lists'

export const byQuestion = '专题五 整式的乘法'
export const videosAlone = '专题七 每日计算打卡'

/** The row or card of a video. */
export function card(app: App, text: string): Locator {
  // `hasText` also matches part of a text, so a name contained in another one finds both cards.
  return app.screen.getByRole('article').filter({ hasText: text })
}

export function link(app: App, video: string, name: string): Locator {
  return card(app, video).getByRole('button', { name, exact: true })
}

export function planNamed({ state }: Sandbox, name: string) {
  const plan = state.part(VideoPlans).all.find(({ facts }) => facts.name === name)
  if (!plan) throw new Error(`There is no plan ${name}.`)
  return plan
}

export async function openAnswerVideoList(app: App, task: string): Promise<void> {
  await startAtTasks(app)
  await tapTaskEntry(app, task, '视频')
}

/** The answer videos with editing switched on. Needs the app's sources. */
export async function openEditing(app: App, sandbox: Sandbox): Promise<void> {
  // Looked up before the app starts, so a missing plan fails here with its name and not as a
  // timeout.
  const { id, homework } = planNamed(sandbox, byQuestion).facts
  const task = { name: byQuestion, task_type: 'holidayvideo' }
  await app.start()
  // A plan without homework gets '0' as its second id.
  const ids = [id, homework?.id ?? 0].map(String)
  await app.openTrial('holidayHomework/editing_trial.tsx', { ...task, ids })
  await link(app, '知识框架梳理', '重命名').waitFor()
}

/**
 * Without `plan` it stops at the choice of plans.
 */
export async function openAudit(app: App, plan?: string): Promise<void> {
  await app.startAt('个人中心', 'operator')
  await app.button('视频审核').click()
  await app.screen.getByRole('button', { name: byQuestion }).waitFor()
  if (!plan) return
  await app.screen.getByRole('button', { name: plan }).click()
  await app.screen.getByRole('article').first().waitFor()
}
