/*
 * Turns missions and their answers into the JSON records that a marking client reads. A mission
 * belongs to a script, the work of one student on a question group, and has one detail for each
 * answer. The full record of an answer is put together from its pictures, its item scores, the
 * traces of earlier marking and the history of the mission, while lists get a shorter record for
 * each mission. Nothing is changed here; all values are derived from the objects passed in.
 */
import type { QorId, QorJsonMap } from '../../src/json/qor_json'
import { sum } from '../school/sum'
import type { Question } from '../sheets/paper'
import type { Sheets } from '../sheets/sheets'
import type { ExamPaper } from './exam_paper'
import type { Marking } from './mission'
import { problemText } from './problem_labels'
import type { Mission, MissionDetail, Script } from './script'

/** Where the pictures come from. */
export interface SheetView {
  sheets: Sheets
  /** The platform's address as the client knows it. */
  origin: string
}

/**
 * Joins several picture addresses into one text field.
 */
const separator = '@##@'

/**
 * An answer as it is marked. `isWhole`: the pictures show the whole question group, which has one
 * board, and not only this answer.
 */
export function answerRecord(
  view: SheetView,
  paper: ExamPaper,
  detail: MissionDetail,
  isWhole: boolean,
): QorJsonMap {
  const { mission, answer, marking } = detail
  const { script, mode } = mission
  const { question } = answer
  // The same detail id goes out under another name in arbitration.
  const idKey = mode === 'arbitration' ? 'missionDetailId' : 'markingMissionDetailId'
  const pictures = picturesOf(view, paper, script, isWhole ? script.group.questions : [question])
  // The spreads at the end add fields only where they apply: stuScore is absent, not zero, until
  // there is a marking. The original picture is the first address without its query.
  return {
    [idKey]: detail.id,
    markingMissionId: mission.details[0]?.id ?? 0,
    questionId: question.id,
    questionScore: fullScore(question.onSheet),
    seqName: question.onSheet.seqName,
    totalSequence: question.sequence,
    cutQuestion: question.onSheet.space === 'blank',
    cutSeq: 0,
    doubleMark: script.missions.length > 1,
    itemInfoList: itemRecords(detail),
    itemShowNames: itemNames(question.onSheet),
    stuUserId: script.student.id,
    stuQuestionId: answer.id,
    stuExamPaperId: script.student.id,
    stuAnswer: '',
    stuAnswerFlag: answer.tag,
    stuAnswerImgUrl: pictures.join(separator),
    stuOriginImgUrl: pictures[0]?.split('?')[0] ?? '',
    stuExampaperImgUrl: view.sheets
      .addresses(view.origin, script.student, paper.plan.sheet)
      .join(separator),
    status: mission.isMarked ? 'MARKED' : 'UNMARKED',
    tchMarkingImgUrl: '',
    ...(marking ? { stuScore: marking.total } : {}),
    ...tracesOf(view, paper, script, marking, pictures.length),
    ...historyOf(mission),
  }
}

/** The missions of a list, each with its answers. */
export function missionRecord(mission: Mission): QorJsonMap {
  const { details, script, isMarked, marker } = mission
  const [first] = details
  // A mission with one answer shows that answer's score, one with several shows the mission's
  // total. Both appear only once it is marked and has a marker.
  const isSingle = details.length === 1
  return {
    assisted: mission.isAssisted,
    doubleMarking: script.missions.length > 1,
    hasMarked: isMarked,
    missionDetailIds: details.map(({ id }) => id),
    showStuName: false,
    stuUserId: script.student.id,
    ...(isMarked && marker
      ? {
          firstMarkedTime: mission.markedAt,
          score: isSingle ? (first?.marking?.total ?? 0) : mission.total,
        }
      : {}),
  }
}

export function fullScore({ itemScores }: Question): number {
  return sum(itemScores)
}

function picturesOf(
  { sheets, origin }: SheetView,
  { plan }: ExamPaper,
  { student, writtenAt }: Script,
  questions: Script['group']['questions'],
): string[] {
  // If the script has a writtenAt question, its picture alone is shown, whichever questions were
  // asked for.
  const shown = writtenAt ? [writtenAt] : questions
  const onSheet = shown.map((question) => question.onSheet)
  return sheets.answerImages(origin, student, plan.sheet, onSheet)
}

function itemRecords({ answer, marking }: MissionDetail): QorJsonMap[] {
  // Scores pair up with items by index, and an item not yet marked has null.
  return answer.question.onSheet.itemScores.map((questionScore, at) => ({
    questionItemId: itemId(answer.question.id, at),
    stuQuestionItemId: itemId(answer.id, at),
    questionScore,
    score: marking?.itemScores[at] ?? null,
    stuAnswer: '',
    stuAnswerImgUrl: '',
  }))
}

/**
 * Each parent id has room for four items: id 7 gives 28 to 31, and id 8 starts at 32. More than
 * four items would run into the next id. The bigint branch is needed because JavaScript refuses to
 * mix bigint and number in arithmetic.
 */
function itemId(id: QorId, at: number): QorId {
  return typeof id === 'bigint' ? id * 4n + BigInt(at) : id * 4 + at
}

/**
 * Question 12 with two items gives "12(1)" and "12(2)"; a question with a single item gets no
 * names.
 */
function itemNames({ seqName, itemScores }: Question): string[] {
  return itemScores.length > 1 ? itemScores.map((_, at) => `${seqName}(${at + 1})`) : []
}

/** The strokes and click marks of the last marking. Every picture has its section for new marks. */
function tracesOf(
  { sheets, origin }: SheetView,
  { plan }: ExamPaper,
  { student, group }: Script,
  marking: Marking | undefined,
  pictures: number,
): QorJsonMap {
  const sections = Array.from({ length: pictures }, (_, imgIndex) => ({ imgIndex, scores: [] }))
  const clickInfo = marking?.clickInfo ?? { sections }
  // Without an earlier marking to show, the marking's own data is returned, or empty strokes and
  // blank sections if there is no marking.
  if (!marking?.earlier) return { tchMarkingDataUrl: marking?.markingDataUrl ?? '', clickInfo }
  const questions = group.questions.map(({ onSheet }) => onSheet)
  // Earlier strokes are drawn for the whole question group. The earlier click marks replace the
  // marking's own only if the kind is "clicks".
  const earlier = sheets.earlierMarking(origin, student, plan.sheet, questions)
  return {
    tchMarkingDataUrl: earlier.markingDataUrl,
    clickInfo: marking.earlier === 'clicks' ? earlier.clickInfo : clickInfo,
  }
}

/** Who has worked on the answer before, and why it has come back. */
function historyOf({ mode, script, marker, sentBack, isReported }: Mission): QorJsonMap {
  const { problem } = script
  // Several missions can share a script and thus its problem. It is shown only in exception mode
  // or on the mission that reported it, so other markers do not see it as theirs.
  const isProblem = problem !== undefined && (mode === 'exception' || isReported)
  // For work that was sent back, the marker named there comes before the mission's own.
  const teacher = sentBack?.marker ?? marker
  return {
    comment: sentBack?.comment ?? (mode === 'exception' ? (problem?.comment ?? '') : ''),
    exception: isProblem,
    ...(isProblem
      ? {
          exceptionIds: problem.mission.details.map(({ id }) => id),
          exceptionLabelCode: problem.label,
          exceptionMessage: problemText(problem.label),
          submitUser: problem.submitter.name,
          submitUserId: problem.submitter.id,
        }
      : {}),
    ...(mode === 'exam' && teacher
      ? { markingTeacherId: teacher.id, markingTeacherName: teacher.name }
      : {}),
    ...(mode === 'arbitration'
      ? {
          backArbitratorName: sentBack?.marker.name ?? null,
          teacherMarkingInfos: script.missions.map(markerRecord),
        }
      : {}),
  }
}

/**
 * One marker's result for the arbitrator. The item scores of all answers run on in one flat list,
 * and unmarked answers add nothing to it.
 */
function markerRecord({ marker, details, total }: Mission): QorJsonMap {
  return {
    markingTeacherId: marker?.id ?? 0,
    teacherName: marker?.name ?? '',
    score: total,
    itemScores: details.flatMap(({ marking }) => marking?.itemScores ?? []),
  }
}
