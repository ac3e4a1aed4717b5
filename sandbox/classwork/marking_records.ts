/*
 * Turns a classwork, its questions and what the students handed in into JSON maps. Answers are
 * looked up by question number, and one without a result counts as unmarked: its score and flag
 * become null rather than zero or wrong. Totals are worked out in tenths by the worksheet's
 * functions and written as text with one decimal. The records only read, except that showing an
 * answer also tells its mission that the user has seen it.
 */
import type { QorJsonMap } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import { gradeNames } from '../school/school'
import type { AnswerPictures } from './answer_pictures'
import type { Classwork } from './classwork'
import type { ClassworkClass } from './classwork_class'
import type { ClassworkAnswer, HandIn } from './hand_in'
import { asHtml, modelAnswer } from './question_text'
import { isScored, pointsOf, total, type WorksheetQuestion } from './worksheet'

/** What both overviews of a class begin with. */
export function overviewRecord({ plan }: Classwork, of: ClassworkClass): QorJsonMap {
  return {
    name: plan.name,
    className: of.classorg.name,
    gradeName: gradeNames[plan.gradeCode] ?? '',
    courseCode: plan.subjectCode,
    createMode: plan.createMode,
    endTime: plan.end,
    totalCount: of.classorg.students.length,
    submitCount: of.handIns.length,
    unCommitStuInfos: of.missingStudents.map(({ id, name }) => ({ stuId: id, stuName: name })),
  }
}

/** `more`: what is said of each question besides what it is. */
export function sectionRecords(
  { plan: { worksheet } }: Classwork,
  more: (question: WorksheetQuestion) => QorJsonMap,
): QorJsonMap[] {
  // Sections are told apart as objects, not by name, so the questions of one section have to share
  // a single section object. They come in the order in which the questions first use them.
  return [...new Set(worksheet.questions.map(({ section }) => section))].map((section) => ({
    ...section,
    questions: worksheet.questions
      .filter((question) => question.section === section)
      .map((question) => ({ ...questionRecord(question), ...more(question) })),
  }))
}

/**
 * Items that are only right or wrong have null as their full score and add nothing to the total:
 * [null, 4] gives the score "4.0" and the item scores null and "4.0". Without any points the score
 * itself is null, not "0.0".
 */
function questionRecord(question: WorksheetQuestion): QorJsonMap {
  const { seq, type, fullScores } = question
  return {
    totalSeq: seq,
    name: String(seq),
    questionName: String(seq),
    questionType: type,
    questionScore: isScored(question) ? total(fullScores).toFixed(1) : null,
    questionItemScores: fullScores.map((full) => full?.toFixed(1) ?? null),
  }
}

export function progressRecord({ handIns }: ClassworkClass, seq: number): QorJsonMap {
  // A student without an answer to this question drops out here, so the total counts answers and
  // not hand-ins.
  const answers = handIns.flatMap((handIn) => handIn.answerTo(seq) ?? [])
  return { totalCount: answers.length, markedCount: answers.filter((one) => one.result).length }
}

/**
 * A half right answer counts as an error too, but an unmarked one does not.
 */
export function studentRecords({ handIns }: ClassworkClass, way: HandIn['way']): QorJsonMap[] {
  return handIns
    .filter((handIn) => handIn.way === way)
    .map(({ student, isMarked, answers }) => ({
      stuId: student.id,
      stuName: student.name,
      marked: isMarked,
      errorCount: answers.filter(({ result }) => result && result.correctFlag !== 'CORRECT').length,
    }))
}

/** One student's answers to a group of questions. None: the student has answered none of them. */
export function taskRecords(handIn: HandIn, seqs: readonly number[]): QorJsonMap[] {
  const answers = seqs.flatMap((seq) => handIn.answerTo(seq) ?? [])
  // Without this return an empty group would pass both checks below, since 0 equals 0 and `every`
  // holds for an empty list, and would appear as marked with "0.0".
  if (answers.length === 0) return []
  const results = answers.flatMap(({ result }) => result ?? [])
  const hasMarked = results.length === answers.length
  // One question without points is enough to leave the whole group without a score.
  const hasScore = hasMarked && answers.every(({ question }) => isScored(question))
  // The set keeps each flag once, so `other` is there only if the answers differ. CORRECT and
  // ERROR together become HALF_CORRECT, while CORRECT twice stays CORRECT.
  const [flag = null, other] = new Set(results.map(({ correctFlag }) => correctFlag))
  const task = {
    stuUserId: handIn.student.id,
    stuName: handIn.student.name,
    submitType: handIn.way,
    missionDetailIds: answers.map(({ id }) => id),
    hasMarked,
    score: hasScore ? total(answers.map(scoreOf)).toFixed(1) : null,
    correctFlag: !hasMarked ? null : other ? 'HALF_CORRECT' : flag,
  }
  return [task]
}

function scoreOf({ question, result }: ClassworkAnswer): number {
  return pointsOf(question, result?.itemScores ?? [])
}

/** From now on the user knows its result. */
export function shownAnswer(
  answer: ClassworkAnswer,
  user: Account,
  pictures: AnswerPictures,
): QorJsonMap {
  const { question, mission, result } = answer
  const { handIn } = mission
  const items = pictures.ofItems(answer)
  mission.showTo(user)
  return {
    totalSeq: question.seq,
    stuUserId: handIn.student.id,
    stuName: handIn.student.name,
    submitType: handIn.way,
    markingMissionId: mission.id,
    modifyTime: handIn.modifyTime,
    stuAnswerImgUrl: items.map((urls) => urls.join('@##@')),
    originImgUrl: items.flat(),
    paperOriginUrl: pictures.sheets(handIn).join('@##@'),
    tchMarkingDataUrl: pictures.ink(mission),
    stuItemScores: result?.itemScores ?? [],
    stuScore: result && isScored(question) ? scoreOf(answer).toFixed(1) : null,
    correctFlag: result?.correctFlag ?? null,
  }
}

/** The question as it was set. "content" and "answer" are HTML. */
export function previewRecord(question: WorksheetQuestion): QorJsonMap {
  const { printed, section } = question
  // A blank's prompt is joined into one line that ends in an underlined gap of four wide spaces;
  // other prompts keep their lines.
  const prompts = printed.map(({ prompt, space }) =>
    space === 'blank' ? [`${prompt.join('')} <u>${'&emsp;'.repeat(4)}</u>`] : prompt,
  )
  return {
    ...questionRecord(question),
    sectionName: section.name,
    content: asHtml(numbered(prompts)) + printed.map(({ figures = '' }) => figures).join(''),
    answer: asHtml(numbered(printed.map(modelAnswer))),
  }
}

function numbered(parts: (readonly string[])[]): string[] {
  // Numbers appear only if there are several parts, and only on the first line of each. An empty
  // part still yields one line, so the numbers of prompts and answers keep matching.
  return parts.flatMap(([first = '', ...rest], at) => [
    parts.length > 1 ? `(${at + 1}) ${first}` : first,
    ...rest,
  ])
}
