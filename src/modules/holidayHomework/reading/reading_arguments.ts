import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import type { AHInfoModel } from './ah_info_model'

/** A homework that the caller has fetched: `resultDic` is the server's reply. */
export const FetchedReading = qorModel({
  homeworkId: kind.lenient.text,
  navTitle: kind.text,
  resultDic: kind.map,
})
export type FetchedReading = QorRead<typeof FetchedReading>

/** The preview's homework, to be changed. */
export interface ChangedReading {
  isChange: true
  navTitle: string
  infoModel: AHInfoModel
}

/** With none, the host app sends the homework later. */
export type AnswerArguments = FetchedReading | ChangedReading | undefined
