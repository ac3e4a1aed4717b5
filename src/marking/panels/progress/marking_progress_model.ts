import type { QorJsonMap } from '../../../json/qor_json'
import { qorNoNullValue, qorRequiredValue } from '../../../json/qor_no_null_value'
import { ZVFormatterUtils } from '../../../common/format/zv_formatter_utils'
import { QorCommonDefine } from '../../../common/qor_common_define'

/** How far one teacher has got with the current questions. */
export class MarkingProgressModel {
  readonly tchName: string
  private readonly markingedCount: number
  private readonly missionCount: number
  private readonly averageScore: number

  private constructor(map: QorJsonMap) {
    this.tchName = qorRequiredValue(map['tchName'], 'text')
    this.markingedCount = qorNoNullValue(map['markingedCount'], 'int')
    this.missionCount = qorNoNullValue(map['missionCount'], 'int')
    this.averageScore = qorNoNullValue(map['averageScore'], 'real')
  }

  static initWithMap(map: QorJsonMap): MarkingProgressModel {
    return new MarkingProgressModel(map)
  }

  get average(): string {
    return this.markingedCount > 0 ? QorCommonDefine.decimal(this.averageScore) : '-'
  }

  /** A share, or both numbers of a teacher without tasks. */
  get progress(): string {
    const { markingedCount, missionCount } = this
    return missionCount > 0
      ? ZVFormatterUtils.calculatePercentage(markingedCount, missionCount)
      : `${markingedCount}/${missionCount}`
  }
}
