import { makeAutoObservable } from 'mobx'
import { sumScores } from '../../common/format/exact_numbers'
import { withFraction } from '../../common/format/with_fraction'
import { kind, qorModel } from '../../json/qor_model'
import type { EPUpdateEntry } from '../../net/exception_paper_net'
import { isObjective, normalizeStudentChoices, scoreOfChoices } from './ep_choices'
import { EPQuestionRow } from './ep_question_row'

/** One step of a card's correction. What the teacher enters is kept in it. */
export type EPStudentQuestionModel = EPChoiceQuestion | EPScoredQuestion | EPOptionalGroup

/** A score as it is being typed: "1." is on its way to 1.5. */
export class EPScore {
  text: string
  readonly totalScore: number
  readonly showName: string

  constructor(score: number | undefined, totalScore: number, showName = '') {
    this.text = String(score ?? '')
    this.totalScore = totalScore
    this.showName = showName
    makeAutoObservable(this)
  }

  get stuScore(): number | undefined {
    return kind.lenient.number(this.text)
  }
}

/** An objective question: its score follows from the choices. */
export class EPChoiceQuestion {
  readonly kind = 'choice'
  readonly isComplete = true
  readonly row: EPQuestionRow
  /** None: not answered. */
  choices: string[]
  /** Before a tap no score is sent: the server works it out. */
  private isCorrected = false

  constructor(row: EPQuestionRow) {
    this.row = row
    this.choices = normalizeStudentChoices(row.stuAnswer, row)
    makeAutoObservable(this, { row: false })
  }

  get stuScore(): number {
    return scoreOfChoices(this.choices, this.row)
  }

  get entries(): EPUpdateEntry[] {
    const updatedAnswer = this.choices.join('')
    const updatedStuScore = this.isCorrected ? this.stuScore : null
    return [{ answered: updatedAnswer !== '', updatedAnswer, updatedStuScore, id: this.row.id }]
  }

  /** Without a label: the student has not answered. */
  toggle(label?: string): void {
    const others = this.choices.filter((one) => one !== label)
    const chosen = label && !this.choices.includes(label) ? [...others, label] : others
    this.choices = label ? normalizeStudentChoices(chosen.join(''), this.row) : []
    this.isCorrected = true
  }
}

/** A subjective question: one score, or one for each item when an item's is missing. */
export class EPScoredQuestion {
  readonly kind = 'scored'
  readonly row: EPQuestionRow
  readonly isSplit: boolean
  readonly scores: EPScore[]

  constructor(row: EPQuestionRow) {
    const { itemCount, itemScores, stuItemScores, questionItemShowNames: names } = row
    const given = stuItemScores.map(Number)
    const part = (name: string, at: number) =>
      new EPScore(given[at] === -1 ? undefined : given[at], Number(itemScores[at] ?? 0), name)
    this.row = row
    this.isSplit = itemCount > 1 && given.includes(-1) && names.length > 0
    this.scores = this.isSplit ? names.map(part) : [new EPScore(undefined, row.totalScore)]
  }

  get isComplete(): boolean {
    return this.scores.every(isGiven)
  }

  get entries(): EPUpdateEntry[] {
    const { answered, id } = this.row
    const scores = this.scores.map(({ stuScore = 0 }) => stuScore)
    const items = this.isSplit ? { itemScores: scores.map(withFraction).join(',') } : {}
    return [{ answered, updatedStuScore: Number(sumScores(scores)), ...items, id }]
  }
}

export class EPMember {
  readonly row: EPQuestionRow
  readonly score: EPScore
  isChose: boolean

  constructor(row: EPQuestionRow) {
    this.row = row
    this.score = new EPScore(row.stuScore, row.totalScore)
    this.isChose = row.isChose
    makeAutoObservable(this, { row: false })
  }
}

/** An optional question: `chooseCount` of its members count. */
export class EPOptionalGroup {
  readonly kind = 'group'
  readonly members: EPMember[]
  readonly chooseCount: number

  constructor(rows: readonly EPQuestionRow[], choosingInfo: string) {
    this.members = rows.map((row) => new EPMember(row))
    this.chooseCount = kind.lenient.int(choosingInfo.split('-').at(-1))
  }

  get hasRightCount(): boolean {
    return this.chosen.length === this.chooseCount
  }

  /** With a wrong number chosen, one score is enough to be told of it. */
  get isComplete(): boolean {
    return this.hasRightCount ? this.chosen.every(isGiven) : this.chosen.some(isGiven)
  }

  /** There is no choice, and nothing is missing. */
  get isSettled(): boolean {
    const { members, chooseCount } = this
    return members.length === chooseCount && members.every(({ score }) => isGiven(score))
  }

  get entries(): EPUpdateEntry[] {
    return this.members.map(({ row: { answered, id }, isChose, score }) => {
      return { answered, isChose, id, updatedStuScore: score.stuScore ?? null }
    })
  }

  private get chosen(): EPScore[] {
    return this.members.filter(({ isChose }) => isChose).map(({ score }) => score)
  }
}

function isGiven({ stuScore }: EPScore): boolean {
  return stuScore !== undefined
}

/** What there is to correct on a card. A group stands where its first member does. */
export const EPQuestions = kind.into(
  qorModel({ stuQuestions: kind.whole(EPQuestionRow) }),
  ({ stuQuestions: rows }) =>
    rows.flatMap((row): EPStudentQuestionModel[] => {
      if (row.choosingInfo === '') {
        if (row.stuScore !== undefined) return []
        return [isObjective(row) ? new EPChoiceQuestion(row) : new EPScoredQuestion(row)]
      }
      const members = rows.filter(({ choosingInfo }) => choosingInfo === row.choosingInfo)
      if (members[0] !== row) return []
      const group = new EPOptionalGroup(members, row.choosingInfo)
      return group.isSettled ? [] : [group]
    }),
)

export function imagesOf(question: EPStudentQuestionModel): string[] {
  const parts = question.kind === 'group' ? question.members : [question]
  return parts.flatMap(({ row }) => row.stuAnswerImgurl)
}

export function titleOf(question: EPStudentQuestionModel): string {
  if (question.kind !== 'group') {
    const { questionItemShowNames: names, questionShowSeq } = question.row
    return `（第${names.length === 1 ? names[0] : questionShowSeq}题）`
  }
  const seqs = question.members.map(({ row }) => row.questionShowSeq)
  return `（第${seqs[0]}~${seqs.at(-1)}题 ${numeral(seqs.length)}选${numeral(question.chooseCount)}）`
}

function numeral(count: number): string {
  return '一二三四五六七八九十'[count - 1] ?? String(count)
}
