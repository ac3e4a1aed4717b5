import { QorUser } from '../../../../model/qor_user'
import type { VideoModel } from '../../../ask/model/video_model'

/** Where a video stands. */
export interface VideoPlace {
  isPlan: boolean
  /** Of a homework: its guide videos are open to editing. */
  quote: boolean
  isGuide: boolean
}

/** Whether the user may rename and delete the video, in a list that can be edited. */
export function getRenameUploadVisible(video: VideoModel, place: VideoPlace): boolean {
  const isOwn = video.uploadUserId === QorUser.instance.id
  return isOwn && (place.isPlan || !place.isGuide || place.quote)
}

/** In a plan, a video that has passed its review keeps its file. */
export function getReUploadVisible(video: VideoModel, place: VideoPlace): boolean {
  const isFixed = place.isPlan && video.reviewStatus === 'SUCCESS'
  return !isFixed && getRenameUploadVisible(video, place)
}
