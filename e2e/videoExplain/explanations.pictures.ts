import { openHolidayMarking } from '../pages/holiday_lists'
import type { Pictures } from '../pictures/pictures'
import {
  openAnnouncements,
  openLibrary,
  openResources,
  option,
  search,
  videoRows,
} from './explanation_pages'

export const pictures: Pictures = {
  explanations: openLibrary,
  filter: async (app) => {
    await openLibrary(app)
    await app.button('筛选').click()
    await option(app, '初二').check()
    await option(app, '(3)班').check()
  },
  search: async (app) => {
    await openLibrary(app)
    await app.screen.getByRole('tab', { name: '练习', exact: true }).click()
    await app.button('搜索').click()
    await search(app, '')
    await app.text('暂无内容').waitFor({ state: 'detached' })
    await videoRows(app).last().waitFor()
  },
  resources: async (app) => {
    await openHolidayMarking(app)
    await openResources(app)
  },
  resources_end: async (app) => {
    await openHolidayMarking(app)
    await openResources(app)
    await app.text('暂未发布').scrollIntoViewIfNeeded()
  },
  announcements: openAnnouncements,
  announcement_form: async (app) => {
    await openAnnouncements(app)
    await app.button('编辑').first().click()
    await app.button('删除图片2').waitFor()
  },
}
