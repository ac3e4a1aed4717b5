import { sum } from '../school/sum'
import { Chance } from './chance'
import { rowCount, squareColumns, type Answer, type Frame, type Question } from './paper'

/** Everything that is to be seen on one side of a student's answer sheet. */
export interface SheetPage {
  school: string
  title: string
  student: { name: string; number: string; classorg: string }
  page: number
  pages: number
  /** The printed boxes, each with its questions. */
  boxes: SheetQuestion[][]
}

export interface SheetQuestion {
  frame: Frame
  /** The number and the full marks. */
  heading: string
  prompt: readonly string[]
  space: Question['space']
  /** What the student wrote here: lines, or the rows of a composition. */
  lines: string[]
}

/** Always the same for one student and question. */
export function answerOf(question: Question, writer: string): Answer {
  return question.answer(new Chance(`${writer} ${question.seqName}`))
}

/** A question as it stands in one of its frames. */
export function sheetQuestion(
  question: Question,
  frames: readonly Frame[],
  frame: Frame,
  answer: Answer,
): SheetQuestion {
  const { seqName, itemScores, prompt, space } = question
  const full = sum(itemScores)
  const before = frames.slice(0, frames.indexOf(frame))
  const rowsBefore = before.reduce((sum, earlier) => sum + rowCount(earlier), 0)
  const isFirst = before.length === 0
  return {
    frame,
    heading: isFirst ? `${seqName}．${full > 0 ? `(${full}分)` : ''}` : `(接第${seqName}题)`,
    prompt: isFirst ? prompt : [],
    space,
    lines:
      space === 'composition'
        ? compositionRows(answer.lines).slice(rowsBefore, rowsBefore + rowCount(frame))
        : answer.lines,
  }
}

/** A title in the middle, then paragraphs that begin with two empty squares. */
function compositionRows([title = '', ...paragraphs]: string[]): string[] {
  const before = ' '.repeat(Math.floor((squareColumns - title.length) / 2))
  return [before + title, ...paragraphs.flatMap((text) => rowsOf(`  ${text}`))]
}

function rowsOf(text: string): string[] {
  const rows: string[] = []
  // no row begins with a closing mark: it shares the last square
  const row = new RegExp(`.{1,${squareColumns}}[，。、；：？！”]{0,2}`, 'gu')
  for (const [squares] of text.matchAll(row)) rows.push(squares)
  return rows
}
