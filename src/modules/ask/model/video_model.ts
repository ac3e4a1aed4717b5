import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** One answer video. */
export const VideoModel = qorModel({
  title: kind.text,
  /** In the video-on-demand service. */
  videoId: kind.text,
  /** Its place as the server numbers it. A save sends it back as it came. */
  seq: kind.optional(kind.lenient.text),
  reviewStatus: kind.text,
  oriFileName: kind.text,
  durationMillisecond: kind.lenient.number,
  uploadUname: kind.text,
  uploadDt: kind.lenient.int,
  uploadUserId: kind.orElse(kind.id, 0),
  reviewMessage: kind.text,
})
export type VideoModel = QorRead<typeof VideoModel>

/** `showTitle`: what the player's list calls it, if not by its title. */
export type ListedVideo = VideoModel & { showTitle?: string }
