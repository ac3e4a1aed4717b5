/*
 * Describes the server's answer about a class's positions: one list for the study monitors, and
 * one list for each subject's representatives.
 */
import { kind, qorModel, type QorRead } from '../../../json/qor_model'

export type UserBaseModel = QorRead<typeof UserBaseModel>
const UserBaseModel = qorModel({ id: kind.orElse(kind.id, 0), name: kind.text })

/** Who holds the positions of a class. */
export const ClassorgStuPositionDetailModel = qorModel({
  studyMonitors: kind.whole(UserBaseModel),
  subjectMonitors: kind.whole(
    qorModel({ subject: kind.text, subjectMonitors: kind.whole(UserBaseModel) }),
  ),
})
