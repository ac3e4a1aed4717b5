import type { QorId } from '../json/qor_json'
import { body, query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

export type EPClassListParams = {
  exampaperId: string
  isScanMarking: boolean
  schoolId: string
  semester: string
  year: string
}

/** What is corrected of one question. */
export type EPUpdateEntry = {
  id: QorId
  answered: boolean
  updatedStuScore: number | null
  /** Of a member of an optional question. */
  isChose?: boolean
  /** Of an objective question: its letters, "AC". */
  updatedAnswer?: string
  /** Of a question that is scored item by item: "2.0,1.5". */
  itemScores?: string
}

const root = 'examcenter/teacher/answercardexceptiondeal'

/** Abnormal answer cards: scanned sheets whose choices or scores a teacher has to correct. */
export class EPNet {
  static get_teacher_answercardexceptiondeal_classlist(params: EPClassListParams): ZVNetSender {
    return query('GET', `${root}/classlist`, params)
  }

  static get_teacher_answercardexceptiondeal_stulist(
    classId: QorId,
    exampaperId: string,
  ): ZVNetSender {
    return query('GET', `${root}/stulist`, { classId, exampaperId })
  }

  /** Without entries it changes nothing, and is the way to read the card. */
  static put_teacher_answercardexceptiondeal_stuquestions_update(
    stuExampaperId: QorId,
    entries: EPUpdateEntry[],
  ): ZVNetSender {
    return body('PUT', `${root}/stuquestions/update?stuExampaperId=${stuExampaperId}`, entries)
  }
}
