import { kind, qorModel, type QorKind, type QorRead } from '../../json/qor_model'

function parts(separator: string): QorKind<string[]> {
  return kind.into(kind.text, (text) => (text === '' ? [] : text.split(separator)))
}

/** One question of a student's card, as the server has it. */
export type EPQuestionRow = QorRead<typeof EPQuestionRow>
export const EPQuestionRow = qorModel({
  id: kind.id,
  questiontypeCode: kind.text,
  questionShowSeq: kind.int,
  answered: kind.flag,
  /** Shared by the members of an optional question; after its last "-": how many to choose. */
  choosingInfo: kind.text,
  isChose: kind.flag,
  /** Options, or scoring items. */
  itemCount: kind.int,
  questionItemShowNames: kind.whole(kind.text),
  /** The items' full scores, and the student's: "-1" where there is none. */
  itemScores: parts(','),
  stuItemScores: parts(','),
  totalScore: kind.required(kind.real),
  stuScore: kind.optional(kind.real),
  stuAnswerImgurl: kind.into(parts('@##@'), kind.addresses),
  stuAnswer: kind.lenient.text,
  /** The right options, counted from 1. */
  answers: parts(','),
  /** For a choice that is right but incomplete: as a whole, or for each option. */
  lessScore: kind.optional(kind.real),
  singleScore: kind.optional(kind.real),
})
