/*
 * Describes how a video of a plan and its reviews are read from the server's answer, and turns
 * such a video into a plain record for the review screen. Live and deleted videos share the one
 * shape.
 */
import type { QorJsonMap } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** One review of a video. */
export const VideoReviewLog = qorModel({
  reviewUname: kind.text,
  reviewStatus: kind.text,
  reviewMsg: kind.text,
  createDatetime: kind.lenient.int,
})
export type VideoReviewLog = QorRead<typeof VideoReviewLog>

/** One video of a plan. */
export const VideoPlanInfoBO = qorModel({
  title: kind.text,
  videoId: kind.text,
  seq: kind.lenient.int,
  reviewStatus: kind.text,
  oriFileName: kind.text,
  durationMillisecond: kind.lenient.int,
  status: kind.lenient.text,
  uploadUname: kind.text,
  uploadDt: kind.lenient.int,
  reviewUname: kind.orElse(kind.text, null),
  questionId: kind.orElse(kind.lenient.text, null),
  questionName: kind.orElse(kind.text, null),
  deleteUname: kind.text,
  deleteDt: kind.lenient.int,
  /** Newest first. */
  reviewLogList: kind.list(VideoReviewLog),
})
export type VideoPlanInfoBO = QorRead<typeof VideoPlanInfoBO>

/** The video as the review screen gets it. */
export function toJson(video: VideoPlanInfoBO): QorJsonMap {
  // Naming the three fields here keeps them out of record; the video itself is unchanged. A field
  // added to the model goes along unless it is named too.
  const { deleteUname: _name, deleteDt: _time, reviewLogList: _logs, ...record } = video
  return record
}
