import type { Question } from '../../sheets/paper'
import {
  calculations,
  equation,
  roadWorks,
  straightLine,
} from '../../sheets/questions/math_questions'

/** A question of an answer card that is marked on paper and then scanned. */
export interface CardQuestion {
  onSheet: Question
  objective?: Objective
  /** Of a member of an optional question: its group, and how many of it count. */
  optional?: { group: string; count: number }
}

export interface Objective {
  labels: string
  key: string
  /** For each right option of an incomplete answer, or else for such an answer as a whole. */
  singleScore?: number
  lessScore?: number
}

function choice(type: string, name: string, full: number, objective: Objective): CardQuestion {
  const { labels, key } = objective
  const boxes = labels.replaceAll(/./g, ' [$&]')
  const onSheet: Question = {
    seqName: '',
    questionTypeCode: type,
    itemScores: [full],
    prompt: [name + boxes],
    space: 'blank',
    answer: (chance) => {
      const written = chance.pick(key, key, labels.charAt(0))
      return { lines: [written], scores: [written === key ? full : 0] }
    },
  }
  return { onSheet, objective }
}

const labels = 'ABCD'

function optionalGroup(group: string, count: number, questions: Question[]): CardQuestion[] {
  return questions.map((onSheet) => ({ onSheet, optional: { group, count } }))
}

/** Every objective type, two written questions, and two optional ones: 1 of 3, and 2 of 3. */
export const cardQuestions: CardQuestion[] = [
  choice('SCHOICE', '单选题', 3, { labels, key: 'B' }),
  choice('MCHOICE', '多选题', 4, { labels, key: 'ACD', lessScore: 2 }),
  choice('JUDGE', '判断题', 2, { labels: 'TF', key: 'F' }),
  choice('INFO_MATCHING', '信息匹配', 4, { labels: 'ABCDEFG', key: 'CF' }),
  choice('CLOZE', '选词填空', 2, { labels, key: 'D' }),
  choice('READTHENANSWER', '阅读理解', 3, { labels, key: 'C' }),
  choice('CHUNK_CHOICE', '组合选择', 5, { labels: 'ABCDE', key: 'AB', singleScore: 2 }),
  { onSheet: equation },
  { onSheet: straightLine },
  ...optionalGroup('A', 1, [roadWorks, ...calculations]),
  ...optionalGroup('B', 2, [...calculations, equation]),
].map((one, at) => ({ ...one, onSheet: { ...one.onSheet, seqName: String(at + 1) } }))
