import { endpoint, type Endpoint } from '../server/endpoint'

export const holidayvideo: Endpoint[] = [
  endpoint(
    'GET',
    'holidayvideo/common/holidayvideo/isAuditor',
    {},
    ({ user }) => user.videoAuditor,
  ),
]
