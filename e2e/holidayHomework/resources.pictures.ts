/*
 * Opens a topic's materials from the holiday marking, once as they first show and once scrolled to
 * the unpublished part.
 */
import { openHolidayMarking, openResources } from '../pages/holiday_lists'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  open: async (app) => {
    await openHolidayMarking(app)
    await openResources(app)
  },
  end: async (app) => {
    await openHolidayMarking(app)
    await openResources(app)
    await app.text('暂未发布').scrollIntoViewIfNeeded()
  },
}
