import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { VHPlaylist } from '../../video/playlist/vh_video_info_item'

/** Where the watching stopped. */
const LastPlayInfoDTO = qorModel({ videoId: kind.text, lastPlayPointSec: kind.int })

/** A video homework. */
export const VHInfoModel = qorModel({
  homeworkId: kind.orElse(kind.id, 0),
  holidayvideoId: kind.orElse(kind.id, 0),
  /** Only with "SUCCESS" a video starts by itself. */
  videoStatus: kind.required(kind.text),
  lastPlayInfo: kind.named('lastPlayInfos', kind.list(LastPlayInfoDTO)),
  originalVideoInfo: kind.named('videoInfo', VHPlaylist),
})
export type VHInfoModel = QorRead<typeof VHInfoModel>
