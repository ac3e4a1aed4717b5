/*
 * Joins the video endpoint lists into one domain array and adds a small route that tells whether
 * the user is a video auditor, read straight from the user.
 */
import { endpoint, type Endpoint } from '../server/endpoint'
import { lessonEndpoints } from './holidayvideo/lesson_endpoints'
import { noticeEndpoints } from './holidayvideo/notice_endpoints'
import { planEndpoints } from './holidayvideo/plan_endpoints'
import { vodEndpoints } from './holidayvideo/vod_endpoints'

export const holidayvideo: Endpoint[] = [
  ...vodEndpoints,
  ...planEndpoints,
  ...lessonEndpoints,
  ...noticeEndpoints,
  endpoint(
    'GET',
    'holidayvideo/common/holidayvideo/isAuditor',
    {},
    ({ user }) => user.videoAuditor,
  ),
]
