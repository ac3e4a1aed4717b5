/*
 * Defines two English questions together with the answers students give to them, from which a
 * seeded chance draws. The translation's marks are computed from the drawn sentences, whereas the
 * letter's are fixed beside each middle part. Whoever edits a middle part has to keep its marks in
 * step by hand.
 */
import type { Answer, Question } from '../paper'
import { letterFigures } from './figures'

/** Sentence by sentence, the right one first. */
const sentences = [
  [
    'I have learned English for six years.',
    'I learned English for six years.',
    'I have learn English six years.',
  ],
  [
    'She walks to school every day.',
    'She walk to school everyday.',
    'She is walk to school every day.',
  ],
  [
    'What were you doing at this time yesterday?',
    'What did you doing this time yesterday?',
    'What are you doing at this time yesterday?',
  ],
] as const

/** Only whole sentences count: 0, 2, 4 or 6. */
export const translation: Question = {
  seqName: '16',
  questionTypeCode: 'TRANSLATION',
  itemScores: [6],
  prompt: [
    '把下列句子译成英语，每句2分．①我学英语已经六年了．',
    '②她每天步行去学校．③昨天这个时候你在做什么？',
  ],
  space: { lines: 3 },
  answer: (chance) => {
    // The right sentence is passed twice and each wrong one once, which tilts the draw towards it.
    // The three sentences are drawn independently.
    const written = sentences.map(([right, ...wrong]) =>
      chance.pick<string>(right, right, ...wrong),
    )
    const isRight = written.map((sentence, at) => sentence === sentences[at]?.[0])
    // Finds the first wrong line, counted from 0; -1 means that there is none. Right, wrong, right
    // gives a score of 4 and mistake 1.
    const mistake = isRight.indexOf(false)
    return {
      lines: written.map((sentence, at) => `${at + 1}. ${sentence}`),
      scores: [2 * isRight.filter(Boolean).length],
      mistake: mistake < 0 ? undefined : mistake,
    }
  },
}

export const letter: Question = {
  seqName: '18',
  questionTypeCode: 'ECOMPOSITION',
  itemScores: [10],
  prompt: ['假如你是李华，给笔友Tom写一封回信，介绍你的周末生活．(60词左右)'],
  figures: letterFigures,
  space: { lines: 8 },
  answer: (chance) => {
    const opening = chance.pick(
      'Thank you for your letter. I am glad to tell you about my weekend.',
      'How are you? You asked me about my weekends in your last letter.',
      "I'm very happy to hear from you. Let me tell you something about my weekend.",
    )
    // The marks hang on this part alone; opening and end don't change them. The full 10 isn't
    // among them.
    const middle = chance.pick<Answer>(
      {
        lines: [
          'On Saturday morning I usually do my homework and help my mother clean the rooms. In the afternoon I play basketball with my friends. It is good for my health.',
        ],
        scores: [9],
      },
      {
        lines: [
          'I often goes to the park with my family on Saturday. We flies kites and have a picnic. Sunday I must to do many homework, so I am very tired.',
        ],
        scores: [5],
      },
      {
        lines: [
          'Last weekend I went to the museum with my classmates. We saw many old things and learned a lot about history. After that, we ate noodles near the river.',
        ],
        scores: [8],
      },
      {
        lines: ['I like weekend. I play computer games. I sleep. I eat. It is very happy.'],
        scores: [3],
      },
    )
    const end = chance.pick(
      'What do you do on weekends? Please write to me soon.',
      'I hope you can come to China and spend a weekend with me.',
    )
    // The body becomes one paragraph, indented by two blanks. No mistake is given, even for a weak
    // letter.
    return {
      lines: ['Dear Tom,', `  ${opening} ${middle.lines.join(' ')} ${end}`, '  Yours,  Li Hua'],
      scores: middle.scores,
    }
  },
}
