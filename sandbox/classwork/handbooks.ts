/*
 * Builds the path and content of a review handbook from a classwork's worksheet. `createMode`
 * decides which part of the wish counts: a general one needs `userType`, a personalized one at
 * least one part, and everything else is refused. Both kinds share `section`, which is told by a
 * function whether to print prompts or model answers.
 */
import type { SchoolDocument } from '../files/school_document'
import { Refusal } from '../server/refusal'
import type { Question } from '../sheets/paper'
import { blanks, straightLine } from '../sheets/questions/math_questions'
import type { Classwork } from './classwork'
import { asPlainText, modelAnswer } from './question_text'

const extra = [...blanks, straightLine]
const asked = (question: Question) => question.prompt
/**
 * The keys are also the allowed parts, and a key that starts with `extra` draws on the extra
 * questions instead of the worksheet's own.
 */
const headings = {
  extraContents: '举一反三题目',
  extraAnswers: '举一反三解析',
  wrongs: '原题',
  explains: '原题解析',
}

export type HandbookPart = keyof typeof headings

export interface HandbookWish {
  userType: 'student' | 'teacher' | undefined
  personalParts: HandbookPart[] | undefined
}

/** A general handbook is a PDF file, a personalized one a Word file. */
export function handbookOf(
  { plan }: Classwork,
  { userType, personalParts }: HandbookWish,
): { path: string; content: SchoolDocument } {
  const own = plan.worksheet.questions.flatMap(({ printed }) => printed)
  if (plan.createMode === 'RECOMMEND_GENERAL' && userType) {
    const answers = userType === 'teacher' ? [section('参考答案', own, modelAnswer)] : []
    const sections = [section('典例精练', own, asked), ...answers]
    return { path: `handbooks/${plan.id}/${userType}.pdf`, content: { title: plan.name, sections } }
  }
  if (plan.createMode === 'RECOMMEND_PERSONAL' && personalParts?.length) {
    // Sections keep the order of the wish, and so does the file name: `wrongs` and `explains` give
    // `wrongs-explains.docx`.
    const sections = personalParts.map((part) =>
      section(
        headings[part],
        part.startsWith('extra') ? extra : own,
        part === 'extraAnswers' || part === 'explains' ? modelAnswer : asked,
      ),
    )
    const path = `handbooks/${plan.id}/${personalParts.join('-')}.docx`
    return { path, content: { title: plan.name, sections } }
  }
  throw new Refusal('HANDBOOK_NOT_FOUND', '该作业没有这种复习手册')
}

function section(
  heading: string,
  questions: readonly Question[],
  textOf: (question: Question) => readonly string[],
): [string, ...string[]] {
  // Only a question's first line gets its number, counted from 1 in each section.
  const lines = questions.flatMap((question, at) =>
    textOf(question).map((line, row) => (row === 0 ? `${at + 1}．` : '') + asPlainText(line)),
  )
  return [heading, ...lines]
}
