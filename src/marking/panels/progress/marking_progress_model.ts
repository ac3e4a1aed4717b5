import { ZVFormatterUtils } from '../../../common/format/zv_formatter_utils'
import { QorCommonDefine } from '../../../common/qor_common_define'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'

/** How far one teacher has got with the current questions. */
export const MarkingProgressModel = kind.into(
  qorModel({
    tchName: kind.required(kind.text),
    markingedCount: kind.int,
    missionCount: kind.int,
    averageScore: kind.real,
  }),
  ({ tchName, markingedCount, missionCount, averageScore }) => ({
    tchName,
    average: markingedCount > 0 ? QorCommonDefine.decimal(averageScore) : '-',
    /** A share, or both numbers of a teacher without tasks. */
    progress:
      missionCount > 0
        ? ZVFormatterUtils.progress(markingedCount, missionCount)
        : `${markingedCount}/${missionCount}`,
  }),
)
export type MarkingProgressModel = QorRead<typeof MarkingProgressModel>
