/*
 * Describes an announcement as the teacher's list delivers it, and the pair of ids that selects
 * the list.
 */
import type { QorId } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { VHMediaModel } from './vh_notice_model'

/** The video homework under which announcements stand. */
export interface NoticeBoard {
  holiday_video_id: QorId
  homework_id: QorId
}

export type VideoNoticeModel = QorRead<typeof VideoNoticeModel>
/**
 * createDatetime stays a number for the cell to format, and imageUrls holds the bare addresses
 * from noticeMediaInfo.
 */
export const VideoNoticeModel = qorModel({
  id: kind.orElse(kind.id, 0),
  canModify: kind.flag,
  noticeContent: kind.text,
  createDatetime: kind.required(kind.int),
  imageUrls: kind.named('noticeMediaInfo', kind.whole(kind.into(VHMediaModel, ({ url }) => url))),
})
