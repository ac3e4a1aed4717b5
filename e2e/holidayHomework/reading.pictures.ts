/*
 * Brings reading homework and the search of holiday homework to the states to be pictured. Two
 * builders return functions that start the app, let the host open a page by its label and wait for
 * its content. One entry runs such a function first and goes on from there.
 */
import type { App } from '../pages/app'
import type { Pictures } from '../pictures/pictures'
import { cardOf, openReading, search } from './reading_pages'

/**
 * Waits for a length of 10 to 59 seconds: `00:12` matches, while `00:00`, shown before a length is
 * known, does not.
 */
function preview(label: string) {
  return async (app: App) => {
    await app.start()
    await app.hostOpens(label)
    await app.screen
      .getByText(/00:[1-5]\d/)
      .first()
      .waitFor()
  }
}

function found(label: string, last: string) {
  return async (app: App) => {
    await app.start()
    await app.hostOpens(label)
    await search(app, '')
    // Scrolling to this card decides which part of the results is in view.
    await cardOf(app, last).scrollIntoViewIfNeeded()
  }
}

export const pictures: Pictures = {
  reading: openReading,
  'waiting for the host': async (app) => {
    await app.start()
    await app.hostOpens('朗读作答（等待作业）')
    await app.shows('选题')
  },
  'reading changed': async (app) => {
    await preview('朗读预览（待批改）')(app)
    await app.button('修改作业').tap()
    await app.button('下一题').tap()
    await app.shows('上一题')
  },
  'article picker': async (app) => {
    await openReading(app)
    await app.button('选题').tap()
  },
  'preview sent back': preview('朗读预览（待修正）'),
  'preview marked': preview('朗读预览（已批改）'),
  search: found('搜索假期作业（已批改）', '专题一'),
  'search further down': found('搜索假期作业', '专题十一'),
}
