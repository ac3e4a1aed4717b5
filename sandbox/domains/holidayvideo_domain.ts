import { endpoint, type Endpoint } from '../server/endpoint'
import { flag, id, text } from '../server/kinds'
import { Refusal } from '../server/refusal'
import { vodEndpoints } from './holidayvideo/vod_endpoints'

class VideoDisabled extends Refusal {
  override readonly subCode = 'VIDEO_DISABLE'

  constructor() {
    super('FAILURE', '视频未发布，无法观看')
  }
}

export const holidayvideo: Endpoint[] = [
  ...vodEndpoints,
  endpoint(
    'GET',
    'holidayvideo/common/holidayvideo/isAuditor',
    {},
    ({ user }) => user.videoAuditor,
  ),
  endpoint(
    'GET',
    'holidayvideo/teacher/studentholidayvideo/video/vodVideoPlanVO',
    { query: { homeworkId: id, questionId: text, analysisSource: flag } },
    (_call, { questionId }) => {
      // only the explanation of a homework as a whole has been published
      if (questionId !== '0') throw new VideoDisabled()
      return [{ videoId: 'trial-1', title: '作业讲评', seq: 1, durationMillisecond: 180_000 }]
    },
  ),
]
