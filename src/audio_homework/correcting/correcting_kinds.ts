/*
 * Describes to `CorrectingState` how readings and punch-ins differ: the model that reads the
 * reply, and the requests that load and save. The state calls `save` after the upload, so the
 * drafts then hold the addresses of new files.
 */
import { QorJson } from '../../json/qor_json'
import { AHNet } from '../../net/ah_net'
import { PIHNet } from '../../net/pih_net'
import { AHCorrectModel } from '../ah_correct_model'
import type { CorrectingKind } from './correcting_state'
import { PIHModel } from './pih_model'

export const reading: CorrectingKind<AHCorrectModel> = {
  read: AHCorrectModel,
  load: ({ homeworkId }, stuId) =>
    AHNet.get_teacher_holiday_marking_stuReadingInfo(QorJson.id(homeworkId), stuId),
  save: (draft) => AHNet.post_teacher_holiday_marking_saveReadingMarkingInfo(draft.toJson()),
}

export const punchIn: CorrectingKind<PIHModel> = {
  read: PIHModel,
  load: ({ homeworkId, marking_type }, stuId) =>
    PIHNet.get_teacher_holiday_marking_stuScheduleInfo(QorJson.id(homeworkId), stuId, marking_type),
  // Only a punch-in sends pictures, so their addresses are added here.
  save: (draft) =>
    PIHNet.post_teacher_holiday_marking_saveScheduleMarkingInfo({
      tchMarkingImgUrl: draft.images.map(({ url }) => url),
      ...draft.toJson(),
    }),
  images: ({ markImgUrl }) => markImgUrl,
}
