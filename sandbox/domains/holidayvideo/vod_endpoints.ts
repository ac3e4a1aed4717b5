/*
 * Passes uploads and playback on to the VideoStore. A teacher asks for an authorisation by video
 * id, and the playinfo route, open to callers without a login, takes a videoId with its playAuth
 * and returns the tracks the store gives for them.
 */
import { bodyEndpoint, endpoint, type Endpoint } from '../../server/endpoint'
import { flag, map, secret, text } from '../../server/kinds'
import { VideoStore } from '../../videos/video_store'

export const vodEndpoints: Endpoint[] = [
  endpoint(
    'GET',
    'holidayvideo/teacher/holidayvideo/playauth',
    { query: { videoId: text } },
    ({ state }, { videoId }) => state.part(VideoStore).authorise(videoId),
  ),
  endpoint(
    'PUT',
    'holidayvideo/common/aliyun/vod/createupload',
    { query: { filename: text, hideUploadUserName: flag, title: text } },
    ({ state, origin }, { title }) => state.part(VideoStore).createUpload(origin, title),
  ),
  // the service itself, which knows nothing of logins
  bodyEndpoint(
    'POST',
    'vod/playinfo',
    { open: true, body: map({ videoId: text, playAuth: secret }) },
    ({ state, origin }, { videoId, playAuth }) => ({
      tracks: state.part(VideoStore).tracks(origin, videoId, playAuth),
    }),
  ),
]
