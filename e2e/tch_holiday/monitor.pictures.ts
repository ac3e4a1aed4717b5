/*
 * Brings the app to each state of the monitor pages that is to be pictured. Two builders open a
 * homework from its list or from a topic, choose tabs, wait until the rows stand still, and only
 * then run an entry's own last steps, if it has any.
 */
import { expect } from '@playwright/test'
import type { App } from '../pages/app'
import type { Pictures } from '../pictures/pictures'
import { chooseTabs, loaded, openMonitor, rowOf, startAtTopicMonitor } from './monitor_pages'

type Then = (app: App) => Promise<unknown>

function ordinary(name: string, tabs: string[], then?: Then): Pictures[string] {
  return async (app) => {
    await app.startAt('练习批改')
    await openMonitor(app, name)
    await chooseTabs(app, ...tabs)
    await loaded(app)
    await then?.(app)
  }
}

function topic(name: string, tabs: string[], then?: Then): Pictures[string] {
  return async (app) => {
    await startAtTopicMonitor(app, name)
    await chooseTabs(app, ...tabs)
    await loaded(app)
    await then?.(app)
  }
}

async function openClass(app: App): Promise<void> {
  await rowOf(app, '(3)班').click()
  await app.button('初二(3)班').waitFor()
  await app.text('姓名').waitFor()
  // The list of classes has cells too, so until its heading is gone `loaded` could take its rows
  // for those of the class.
  await expect(app.text('班级人数')).toBeHidden()
  await loaded(app)
}

const first = '专题一 分式方程及其应用'
const online = '方程与函数在线练习'

export const pictures: Pictures = {
  online: topic('专题五 整式的乘法', []),
  marking: ordinary('初二数学统一练习（四）', ['批改']),
  marking_info: ordinary(online, ['批改'], (app) => app.button('查看').first().click()),
  students: ordinary(online, ['答题'], async (app) => {
    await app.screen.getByRole('button', { name: '状态' }).click()
    // An offline student in the row at index 1 shows that the new order has arrived.
    await expect(app.screen.getByRole('row').nth(1)).toContainText('离线')
  }),
  class_picker: ordinary('初二数学统一练习（四）', ['答题'], (app) =>
    app.button('初二(1)班').click(),
  ),
  progress: topic(first, ['作答']),
  evaluations: ordinary('错题整理打卡', ['作业情况'], async (app) => {
    await openClass(app)
    await app.button('评价概况').click()
  }),
  video: topic(first, ['视频']),
  sittings: topic(first, ['视频'], async (app) => {
    await openClass(app)
    // The whole text has to match, so `3` finds a cell holding just that, not `(3)班`.
    await rowOf(app, '3').getByRole('button').click()
    await app.shows('操作系统/浏览器')
  }),
}
