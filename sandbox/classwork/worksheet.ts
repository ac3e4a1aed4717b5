import type { Answer, Paper, Question } from '../sheets/paper'

/** The printed questions that one picture shows. `sheets`: every side of a scan is a picture. */
export type Cutting = readonly Question[] | 'sheets'

export interface Section {
  name: string
  /** "FILLBLANK" and "TEXT_COMPLETION" are marked as one group. */
  groupType: string
}

/** A question of a classwork that a teacher has to mark. */
export interface WorksheetQuestion {
  /** Within the whole worksheet, from 1. */
  seq: number
  section: Section
  type: string
  /** One for each item; null where it is right, half right or wrong. */
  fullScores: readonly (number | null)[]
  printed: readonly Question[]
  /** The pictures of each item. Items that have none are seen on those of the first. */
  cuttings: readonly (readonly Cutting[])[]
  /** Questions with the same number here are one mission. */
  missionSeq: number
}

export interface Worksheet {
  paper: Paper
  questions: readonly WorksheetQuestion[]
}

/** Some of it at least is worth points. */
export function isScored({ fullScores }: WorksheetQuestion): boolean {
  return fullScores.some((full) => full !== null)
}

/** What it was given. An item that is only right or wrong counts nothing. */
export function pointsOf({ fullScores }: WorksheetQuestion, itemScores: readonly string[]): number {
  return total(itemScores.filter((_, at) => fullScores[at] !== null))
}

/** Scores have one decimal at most. */
export function total(scores: readonly (number | string | null)[]): number {
  return scores.reduce<number>((sum, one) => sum + Math.round(Number(one) * 10), 0) / 10
}

/** The same question under another number and as one item, worth `full`. */
export function reprinted(source: Question, seqName: string, full: number): Question {
  const answer = (written: Answer): Answer => {
    const share = total(written.scores) / total(source.itemScores)
    return { ...written, scores: [Math.round(2 * share * full) / 2] }
  }
  return { ...source, seqName, itemScores: [full], answer: (lots) => answer(source.answer(lots)) }
}

type Row = Partial<WorksheetQuestion> & Pick<WorksheetQuestion, 'section' | 'printed'>

/** Unless a row says otherwise, each printed question is an item with a picture of its own. */
export function worksheet(id: string, title: string, rows: readonly Row[]): Worksheet {
  const questions = rows.map((row, at) => ({
    seq: at + 1,
    type: row.section.groupType,
    fullScores: row.printed.map(({ itemScores }) => total(itemScores)),
    cuttings: row.printed.map((one) => [[one]]),
    missionSeq: at + 1,
    ...row,
  }))
  const boxes = [...new Set(questions.map(({ section }) => section))].flatMap((section) => {
    const printed = questions.flatMap((one) => (one.section === section ? one.printed : []))
    return printed.every(({ space }) => space === 'blank') ? [printed] : printed.map((one) => [one])
  })
  return { paper: { id: `classwork-${id}`, title, boxes }, questions }
}
