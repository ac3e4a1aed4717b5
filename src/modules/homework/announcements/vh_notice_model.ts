import { TimeUtils } from '../../../common/format/time_utils'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** An attachment of a notice. It is shown as a picture, whatever its type. */
export const VHMediaModel = qorModel({ url: kind.required(kind.text) })

export const VHNoticeModel = qorModel({
  noticeContent: kind.text,
  createDatetime: kind.into(kind.required(kind.int), (time) =>
    TimeUtils.formatDateTimeStamp(time, 'MM.dd HH:mm'),
  ),
  noticeMediaInfo: kind.list(VHMediaModel),
})
export type VHNoticeModel = QorRead<typeof VHNoticeModel>
