/*
 * Takes in marks, arbitration decisions and reports of problem answers, and lists what was
 * decided. The handlers that save marks share one path: find the paper, look up the stroke files
 * named in the entries, let a MarkingDesk save in its mode, and then flag the files as in use.
 * Reports are checked by reportOf before the desk gets them. The two paged lists filter the
 * paper's missions, sort them newest first and turn them into rows.
 */
import type { QorId, QorJsonMap } from '../../../src/json/qor_json'
import type { ExamPaper } from '../../exams/exam_paper'
import { MarkingDesk } from '../../exams/marking_desk'
import type { MarkingEntry } from '../../exams/marking_entry'
import type { Mission } from '../../exams/script'
import { Tally } from '../../exams/monitor/tally'
import { problemLabels, problemText } from '../../exams/problem_labels'
import { schoolTime } from '../../exams/school_time'
import { sum } from '../../school/sum'
import { bodyEndpoint, endpoint, type Endpoint } from '../../server/endpoint'
import { id, int, list, map, oneOf, optional, text } from '../../server/kinds'
import { page } from '../../server/page'
import { Refusal } from '../../server/refusal'
import type { ObjectStorage, StoredObject } from '../../storage/object_storage'
import { arbitrationEntry, classText, idList, idText, markingEntry } from './exam_kinds'

const problemReport = { markingMissionDetailId: id, messageLabel: text, comment: text }

/** What teachers hand in, and the lists of what was decided. */
export const resultEndpoints: Endpoint[] = [
  bodyEndpoint(
    'POST',
    'examcenter/teacher/marking/batch_save_marking_exception_info',
    {
      body: map({
        classId: classText,
        examPaperId: idText,
        markingInfos: list(markingEntry),
        exceptionInfos: list(map(problemReport)),
      }),
    },
    ({ state, user }, { examPaperId, markingInfos, exceptionInfos }) => {
      const paper = state.exams.paper(user, examPaperId)
      // Built before anything is saved, so one wrong label or overlong comment refuses the whole
      // request, marks included.
      const reports = exceptionInfos.map(({ markingMissionDetailId, messageLabel, comment }) =>
        reportOf(paper, markingMissionDetailId, messageLabel, comment),
      )
      const files = strokeFiles(state.storage, markingInfos)
      new MarkingDesk(paper, user, 'exam').save(markingInfos, { reports })
      // Comes after save on purpose: if the desk throws, the files are not flagged for marks that
      // were never accepted.
      keep(files)
    },
  ),
  bodyEndpoint(
    'POST',
    'examcenter/teacher/arbitration/batch_save_arbitration_info_unlock',
    { body: map({ missionInfos: list(arbitrationEntry), questionIds: list(id) }) },
    ({ state, user }, { missionInfos }) => {
      // The request names no exam, so the first mission leads to the paper, and all entries are
      // saved on that one. An empty list passes undefined to the lookup.
      const paper = state.exams.paperWith(user, missionInfos[0]?.arbitrationMissionDetailId)
      const files = strokeFiles(state.storage, missionInfos)
      new MarkingDesk(paper, user, 'arbitration').save(missionInfos)
      keep(files)
    },
  ),
  bodyEndpoint(
    'POST',
    'examcenter/teacher/marking/exceptionQuestion/deal_un_lock',
    {
      body: map({
        classId: classText,
        examPaperId: idText,
        markingInfos: list(markingEntry),
        groupQuestionIds: list(id),
        replacementMarkingMissionDetailId: optional(id),
      }),
    },
    ({ state, user }, { examPaperId, markingInfos, replacementMarkingMissionDetailId }) => {
      const paper = state.exams.paper(user, examPaperId)
      const files = strokeFiles(state.storage, markingInfos)
      // Despite its name this is a mission detail id, not a time. It is undefined when the request
      // leaves it out.
      const writtenAt = replacementMarkingMissionDetailId
      new MarkingDesk(paper, user, 'exception').save(markingInfos, { writtenAt })
      keep(files)
    },
  ),
  endpoint(
    'GET',
    'examcenter/teacher/marking/exceptionQuestion/labels',
    { query: { questionType: text } },
    (_call, { questionType }) => problemLabels(questionType),
  ),
  endpoint(
    'POST',
    'examcenter/teacher/marking/exceptionQuestion/submit',
    {
      query: {
        comment: text,
        messageLabel: text,
        markingMissionDetailIds: idList,
        examPaperId: id,
      },
    },
    ({ state, user }, { comment, messageLabel, markingMissionDetailIds, examPaperId }) => {
      const paper = state.exams.paper(user, examPaperId)
      // One label and one comment serve for every id. All reports exist before save is called, so
      // a refusal leaves none of them stored.
      const reports = markingMissionDetailIds.map((one) =>
        reportOf(paper, one, messageLabel, comment),
      )
      // The entry list is empty because only problems are handed in here, no marks.
      new MarkingDesk(paper, user, 'exam').save([], { reports })
    },
  ),
  endpoint(
    'POST',
    'examcenter/teacher/arbitration/exceptionQuestion/submit',
    { query: { comment: text, messageLabel: text, arbitrationId: idList } },
    ({ state, user }, { comment, messageLabel, arbitrationId }) => {
      // There is always a first id: idList splits an empty text into one empty part, and idText
      // refuses that.
      const paper = state.exams.paperWith(user, arbitrationId[0])
      const reports = arbitrationId.map((one) => reportOf(paper, one, messageLabel, comment))
      new MarkingDesk(paper, user, 'arbitration').save([], { reports })
    },
  ),
  endpoint(
    'GET',
    'examcenter/teacher/marking/exceptionQuestion/history',
    {
      query: {
        pageNum: int,
        pageSize: int,
        examPaperId: id,
        status: oneOf('SUBMITTED', 'DEALT'),
        classId: classText,
      },
    },
    ({ state, user }, { examPaperId, status, classId, ...range }) => {
      const paper = state.exams.paper(user, examPaperId)
      // DEALT asks for marked exception missions, SUBMITTED for those still open. mayWork then
      // leaves only the question groups that this user may handle.
      const found = paper
        .missions('exception', { classId })
        .filter(
          (mission) =>
            mission.isMarked === (status === 'DEALT') &&
            paper.mayWork(user, 'exception', mission.script.group),
        )
      // range holds what is left of the query, pageNum and pageSize.
      return page(newestFirst(found), range, problemRow)
    },
  ),
  bodyEndpoint(
    'POST',
    'examcenter/teacher/arbitration/arbitration_mission_detail',
    { body: map({ pageNum: int, pageSize: int, examPaperId: idText, questionIds: list(id) }) },
    ({ state, user }, { examPaperId, questionIds, ...range }) => {
      const paper = state.exams.paper(user, examPaperId)
      // The listed questions stand for one group, so the missions are chosen by group and not
      // question by question.
      const part = { group: paper.groupOf(questionIds) }
      const decided = paper.missions('arbitration', part).filter(({ isMarked }) => isMarked)
      return page(newestFirst(decided), range, arbitrationRow)
    },
  ),
  bodyEndpoint(
    'POST',
    'examcenter/teacher/markingprogress/question_marking_progress',
    { body: map({ examPaperId: idText, questionIds: list(id), classId: classText }) },
    ({ state, user }, { examPaperId, questionIds, classId }) => {
      const paper = state.exams.paper(user, examPaperId)
      const all = new Tally(paper.missions('exam', { group: paper.groupOf(questionIds), classId }))
      // Every marker of the paper gets a row, including those without a mission in this group or
      // class.
      return paper.plan.markers.map((teacher) => {
        const own = all.of(teacher)
        // The average is taken over these scores, not over the missions: 6, 7 and 8 give 21 / 3 =
        // 7. With no scores the divisor becomes 1, which avoids a division by zero.
        const scores = own.scores()
        return {
          tchName: teacher.name,
          markingedCount: own.done,
          missionCount: own.total,
          averageScore: sum(scores) / (scores.length || 1),
        }
      })
    },
  ),
]

function strokeFiles(storage: ObjectStorage, entries: readonly MarkingEntry[]): StoredObject[] {
  return storage.named(entries.flatMap(({ markingDataUrl }) => markingDataUrl.split('@##@')))
}

function keep(files: readonly StoredObject[]): void {
  // Sets the flag on the stored objects themselves, so repeating it changes nothing.
  for (const file of files) file.inUse = true
}

function reportOf(paper: ExamPaper, missionDetailId: QorId, messageLabel: string, comment: string) {
  const { subjectLeader, questionLeaders, reviewer } = paper.plan
  // Someone has to be there to deal with the report. A subject leader, a reviewer or a single
  // question leader is enough; only when all three are lacking is it refused.
  if (!subjectLeader && !reviewer && questionLeaders.size === 0) {
    throw new Refusal('NO_LEADER', '本题未设置学科组长或题组长')
  }
  const label = Number(messageLabel)
  // A label is valid if problemText has a text for it. The report carries the number, and
  // problemRow looks the text up again for display.
  if (problemText(label) === '') throw new Refusal('LABEL_WRONG', '请选择问题卷原因')
  // length counts UTF-16 units, so 20 pass and 21 are refused, and many emoji count as two.
  if (comment.length > 20) throw new Refusal('COMMENT_TOO_LONG', '备注最多20字')
  return { missionDetailId, label, comment }
}

function newestFirst(missions: Mission[]): Mission[] {
  // toSorted returns a copy, so the list passed in keeps its order. Missions with equal times stay
  // in the order they came.
  return missions.toSorted((one, other) => other.markedAt - one.markedAt)
}

function problemRow({ isMarked, marker, markedAt, script }: Mission): QorJsonMap {
  const numbers = script.group.questions.map(({ onSheet }) => onSheet.seqName)
  // Questions 12, 13 and 14 read 12~14, and a single question 12 reads just 12. The defaults turn
  // a group without questions into an empty text.
  const [first = '', last = ''] = [numbers[0], numbers.at(-1)]
  // dealUser and dealTime are left out altogether until the mission is marked. dealTime is passed
  // on as stored, unlike markingDate in arbitrationRow, which goes through schoolTime.
  return {
    seqStr: first === last ? first : `${first}~${last}`,
    submitUser: script.problem?.submitter.name ?? '',
    exceptionLabel: problemText(script.problem?.label ?? 0),
    ...(isMarked && marker ? { dealUser: marker.name, dealTime: markedAt } : {}),
  }
}

function arbitrationRow({ marker, markedAt, total, script }: Mission): QorJsonMap {
  // The row names the first question of the group, while the score is the total of the whole
  // mission.
  const [question] = script.group.questions
  return {
    arbitratorName: marker?.name ?? '',
    markingDate: schoolTime(markedAt),
    seqName: question?.onSheet.seqName ?? '',
    score: total,
    stuUserId: script.student.id,
    questionNo: question?.sequence ?? 0,
  }
}
