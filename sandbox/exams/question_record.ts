/*
 * Turns the question groups of a marking desk into one flat list of question records. The desk's
 * mode decides which groups appear and how they are counted: ownCounts sets the user's share of an
 * exam beside everyone's, while sharedCounts treats the work of the other modes as one common
 * pile. Counts are made once per group and repeated on each of its questions, so adding them up
 * over the records would count a group several times.
 */
import type { QorId, QorJsonMap } from '../../src/json/qor_json'
import type { Sheets } from '../sheets/sheets'
import { fullScore } from './answer_record'
import type { QuestionGroup } from './exam_plan'
import type { Part } from './exam_paper'
import type { MarkingDesk } from './marking_desk'

/** The questions that are open to the user, with how far their marking has got. */
export function questionRecords(
  sheets: Sheets,
  desk: MarkingDesk,
  classId: QorId | undefined,
): QorJsonMap[] {
  const { paper, user, mode } = desk
  // In exam mode each group is listed, even one in which the user has nothing to mark. The other
  // modes ask mayWork for each group.
  const groups = paper.plan.groups.filter(
    (group) => mode === 'exam' || paper.mayWork(user, mode, group),
  )
  return groups.flatMap((group) => {
    const part = { group, classId }
    const counts = mode === 'exam' ? ownCounts(desk, part) : sharedCounts(desk, part)
    const { questions } = group
    const onSheet = questions.map((question) => question.onSheet)
    // The boxes are found for the whole group, so its questions share one picture count, and a
    // group of two questions is never small enough for batchMode.
    const imgCount = sheets.boxes(paper.plan.sheet, onSheet).length
    const isSmall = imgCount === 1 && questions.length === 1
    return questions.map(({ id, onSheet: question, sequence, appointedScores }, at) => ({
      questionId: id,
      examPaperId: paper.plan.id,
      questionTypeCode: question.questionTypeCode,
      seqName: question.seqName,
      totalSeq: sequence,
      score: fullScore(question),
      itemScores: [...question.itemScores],
      appointScore: appointedScores,
      groupId: questions.length > 1 ? group.id : null,
      imgCount,
      // several students fit on the screen, with one score for each
      batchMode:
        isSmall &&
        question.itemScores.length === 1 &&
        !question.questionTypeCode.endsWith('COMPOSITION'),
      doubleMarking: group.arbitrationLimit !== undefined,
      assist: isAssistOpen(desk, group),
      cutQuestion: question.space === 'blank',
      cutSeq: 0,
      content: '',
      mixed: false,
      questionPId: 0,
      questionSeqInSection: at + 1,
      sectionId: group.id,
      sectionSeq: paper.plan.groups.indexOf(group) + 1,
      ...counts,
    }))
  })
}

/** Whether there is work of others that the user may take over. */
export function isAssistOpen(desk: MarkingDesk, group: QuestionGroup): boolean {
  // The mode is tested first, so outside an exam the desk isn't asked for assistable work at all.
  return desk.mode === 'exam' && desk.assistable({ group }).length > 0
}

/**
 * Counts missions, not answers: a script with two markers adds two to the totals. With 5 finished,
 * 3 waiting and 2 not uploaded, missionCount is 8 and taskCount is 10.
 */
function ownCounts(desk: MarkingDesk, part: Part): QorJsonMap {
  const finished = desk.finished(part)
  const waiting = desk.waiting(part).length
  const missions = desk.paper.missions('exam', part)
  // These missions are added on top of the others in taskCount and totalTaskCount, so the sums
  // hold only while desk.waiting and paper.missions leave them out.
  const notUploaded = desk.paper
    .allScripts(part)
    .filter(({ group }) => !group.isUploaded)
    .flatMap((script) => script.missions)
  // Work that isn't uploaded is matched by its assignee, and by identity, so desk.user must be the
  // same Account object that the missions hold.
  const unUploadCount = notUploaded.filter(({ assignee }) => assignee === desk.user).length
  return {
    markedCount: finished.length,
    unMarkedCount: waiting,
    missionCount: finished.length + waiting,
    taskCount: finished.length + waiting + unUploadCount,
    unUploadCount,
    assistedCount: finished.filter(({ isAssisted }) => isAssisted).length,
    totalCount: missions.length,
    totalUnMarkedCount: missions.filter(({ isWaiting }) => isWaiting).length,
    totalTaskCount: missions.length + notUploaded.length,
    uploadCount: missions.length,
    dealtCount: 0,
  }
}

/** Arbitrations and problem papers belong to nobody until somebody has decided. */
function sharedCounts(desk: MarkingDesk, part: Part): QorJsonMap {
  // With no personal share, the total figures repeat the user's own: 4 done and 2 waiting give 6
  // for both taskCount and totalCount.
  const done = desk.finished(part).length
  const waiting = desk.waiting(part).length
  return {
    markedCount: done,
    dealtCount: done,
    unMarkedCount: waiting,
    taskCount: done + waiting,
    totalCount: done + waiting,
    totalUnMarkedCount: waiting,
  }
}
