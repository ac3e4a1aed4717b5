import type { QorJsonMap } from '../json/qor_json'

// The records of exam marking, as the server sends them

export function questionRecord(questionId: number, more: QorJsonMap = {}): QorJsonMap {
  const counts = { markedCount: 0, unMarkedCount: 9, missionCount: 9 }
  const kind = { questionTypeCode: 'SOLVE', batchMode: true, appointScore: [], itemScores: [5] }
  return { questionId, seqName: String(questionId), ...kind, ...counts, ...more }
}

/** The answers of a mission have its id, and, after the first, a digit more. */
export function missionRecord(id: number, score?: number, questions = 1): QorJsonMap {
  const missionDetailIds = Array.from({ length: questions }, (_, at) => (at ? id * 10 + at : id))
  return { missionDetailIds, hasMarked: score !== undefined, score: score ?? null }
}

export function answerRecord(id: number, more: QorJsonMap = {}): QorJsonMap {
  return {
    markingMissionDetailId: id,
    questionId: 1,
    stuQuestionId: 100 + id,
    stuUserId: 200 + id,
    questionScore: 5,
    itemInfoList: [{ questionScore: 5, score: null }],
    stuAnswerImgUrl: `/files/${id}.jpg`,
    tchMarkingDataUrl: '',
    ...more,
  }
}
