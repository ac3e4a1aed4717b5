/*
 * Defines the mathematics questions with the answers students give, each with its marks written
 * beside it. A seeded chance picks among them and nothing is calculated, so lines, scores and the
 * place of the mistake must be kept consistent by hand. Scores follow the order of the scoring
 * items, and mistakes count lines from 0. Two questions bear the number 12, so one paper can hold
 * only one of them.
 */
import type { Answer, Question } from '../paper'
import { lineFigures, roadFigures, solutionFormulas } from './figures'

/**
 * Builds a question with one prompt line and one scoring item. The first of the answers has to be
 * the right one with the full marks; the others may score fully too, such as 22cm beside 22.
 */
export const blank = (
  seqName: string,
  prompt: string,
  full: number,
  answers: [text: string, score: number][],
): Question => ({
  seqName,
  questionTypeCode: 'FILLBLANK',
  itemScores: [full],
  prompt: [prompt],
  space: 'blank',
  answer: (chance) => {
    const [right = ['', 0], ...others] = answers
    // The right answer goes in twice to come up more often. An empty list yields an empty text
    // with 0 marks.
    const [text, score] = chance.pick(right, right, ...others)
    return { lines: [text], scores: [score], mistake: score === full ? undefined : 0 }
  },
})

/** Three blanks that are marked together. */
export const blanks: Question[] = [
  blank('9', '因式分解：x^3－4x＝', 3, [
    ['x(x＋2)(x－2)', 3],
    ['x(x^2－4)', 0],
    ['x(x－2)^2', 0],
    ['~{x(x^2－4)} x(x＋2)(x－2)', 3],
  ]),
  blank('10', '若分式 {x－3|x＋1} 的值为0，则x＝', 3, [
    ['3', 3],
    ['－1', 0],
    ['3或－1', 0],
    ['~{－1} 3', 3],
  ]),
  blank('11', '等腰三角形的两边长分别为4和9，则它的周长为', 3, [
    ['22', 3],
    ['17', 0],
    ['17或22', 0],
    ['22cm', 3],
  ]),
]

/**
 * The three answers below share this and differ just in what follows: the last factor squared, to
 * the first power or cubed.
 */
const steps = '原式＝x^2(x－2)－4(x－2)＝(x^2－4)(x－2)＝'

/** The answers fill their line, and differ at its very end. */
export const factors: Question = {
  ...blank('12', '因式分解：x^3－2x^2－4x＋8．', 4, [
    [`${steps}(x＋2)(x－2)^2`, 4],
    [`${steps}(x＋2)(x－2)`, 2],
    [`${steps}(x＋2)(x－2)^3`, 2],
  ]),
  space: 'line',
}

/** One scoring item. */
export const equation: Question = {
  seqName: '12',
  questionTypeCode: 'ANSWER',
  itemScores: [5],
  prompt: ['解方程：{2|x－1}＝{3|x＋2}．'],
  space: { lines: 6 },
  // The check at the end is worth a mark: the second answer reaches x＝7 without it, gets 4 of 5
  // and is marked at its last line, 4. A line struck out costs nothing, as in the fifth answer.
  answer: (chance) =>
    chance.pick<Answer>(
      {
        lines: [
          '解：方程两边同乘(x－1)(x＋2)，得',
          '2(x＋2)＝3(x－1)',
          '2x＋4＝3x－3',
          'x＝7',
          '检验：当x＝7时，(x－1)(x＋2)≠0',
          '∴ x＝7是原方程的解',
        ],
        scores: [5],
      },
      {
        lines: ['解：2(x＋2)＝3(x－1)', '2x＋4＝3x－3', '2x－3x＝－3－4', '－x＝－7', 'x＝7'],
        scores: [4],
        mistake: 4,
      },
      {
        lines: [
          '解：去分母，得 2(x＋2)＝3(x－1)',
          '2x＋4＝3x－1',
          'x＝5',
          '检验：x＝5时，(x－1)(x＋2)＝28≠0',
          '∴ x＝5是原方程的解',
        ],
        scores: [3],
        mistake: 1,
      },
      {
        lines: ['解：3(x＋2)＝2(x－1)', '3x＋6＝2x－2', 'x＝－8'],
        scores: [1],
        mistake: 0,
      },
      {
        lines: [
          '解：2(x＋2)＝3(x－1)',
          '~{2x＋2＝3x－1}',
          '2x＋4＝3x－3',
          '∴ x＝7',
          '经检验，x＝7是原方程的根',
        ],
        scores: [5],
      },
      { lines: ['解：2x＋2＝3x－1', 'x＝3'], scores: [0], mistake: 0 },
    ),
}

/** Two scoring items. */
export const straightLine: Question = {
  seqName: '13',
  questionTypeCode: 'ANSWER',
  itemScores: [2, 2.5],
  prompt: [
    '已知直线y＝kx＋b经过点A(0，3)和B(4，0)，O为坐标原点．',
    '(1)求直线的解析式；(2)求点O到直线AB的距离．',
  ],
  figures: lineFigures,
  space: { lines: 6 },
  answer: (chance) => {
    const first = chance.pick<Answer>(
      {
        lines: ['(1)把A、B代入，得 b＝3，4k＋b＝0', '∴ k＝－{3|4}   ∴ y＝－{3|4}x＋3'],
        scores: [2],
      },
      {
        lines: ['(1)∵ 过A(0，3)  ∴ b＝3', '4k＋3＝0，k＝{3|4}   ∴ y＝{3|4}x＋3'],
        scores: [1],
        mistake: 1,
      },
      { lines: ['(1)解：设y＝kx＋3，把B(4，0)代入', 'k＝－{3|4}，y＝－{3|4}x＋3'], scores: [2] },
    )
    // A mistake here already counts from the start of the joined answer, as each first part has
    // two lines: 3 means the second line of this part, 3×4＝{1|2}×5h. A first part of another
    // length would shift it.
    const second = chance.pick<Answer>(
      {
        lines: [
          '(2)在Rt△AOB中，AB＝√{3^2＋4^2}＝5',
          'S＝{1|2}×3×4＝6，设距离为h',
          '{1|2}×5×h＝6',
          '∴ h＝{12|5}',
        ],
        scores: [2.5],
      },
      {
        lines: ['(2)AB＝√{3^2＋4^2}＝5', '3×4＝{1|2}×5h', 'h＝{24|5}'],
        scores: [1],
        mistake: 3,
      },
      { lines: ['(2)AB＝3＋4＝7', 'h＝12÷7＝{12|7}'], scores: [0], mistake: 2 },
      { lines: ['(2)AB＝5，OA·OB＝AB·h', 'h＝{3×4|5}＝2.4'], scores: [2.5] },
    )
    // If both parts have a mistake, the earlier one is told.
    const mistake = first.mistake ?? second.mistake
    return {
      lines: [...first.lines, ...second.lines],
      scores: [...first.scores, ...second.scores],
      mistake,
    }
  },
}

/** Two questions that are marked together. */
export const calculations: Question[] = [
  {
    seqName: '14',
    questionTypeCode: 'ANSWER',
    itemScores: [4],
    prompt: ['计算：√{12}＋(π－3)^0－|－√{3}|．'],
    space: { lines: 3 },
    // The value is 2√{3}＋1－√{3}＝√{3}＋1. The answers with 2 marks slip on one term, taking the
    // zeroth power as 0 or adding the absolute value, and go on correctly from there.
    answer: (chance) =>
      chance.pick<Answer>(
        { lines: ['解：原式＝2√{3}＋1－√{3}', '＝√{3}＋1'], scores: [4] },
        { lines: ['＝2√{3}＋0－√{3}', '＝√{3}'], scores: [2], mistake: 0 },
        { lines: ['解：原式＝2√{3}＋1＋√{3}', '＝3√{3}＋1'], scores: [2], mistake: 0 },
        { lines: ['原式＝2√{3}＋1－√{3}＝√{3}＋1'], scores: [4] },
        { lines: ['＝√{12}＋π－3－3'], scores: [0], mistake: 0 },
      ),
  },
  {
    seqName: '15',
    questionTypeCode: 'ANSWER',
    itemScores: [4],
    prompt: ['先化简，再求值：(1－{1|x＋1})÷{x|x^2－1}，其中x＝3．'],
    figures: solutionFormulas,
    space: { lines: 4 },
    answer: (chance) =>
      chance.pick<Answer>(
        {
          lines: ['解：原式＝{x|x＋1}×{(x＋1)(x－1)|x}', '＝x－1', '当x＝3时，原式＝3－1＝2'],
          scores: [4],
        },
        {
          lines: ['解：原式＝{x|x＋1}×{x|(x＋1)(x－1)}', '当x＝3时，原式＝{9|32}'],
          scores: [1],
          mistake: 0,
        },
        {
          lines: ['＝{x＋1－1|x＋1}·{(x＋1)(x－1)|x}', '＝x－1', '把x＝3代入，x－1＝~{3} 2'],
          scores: [4],
        },
        { lines: ['解：原式＝x－1', '＝3－1＝2'], scores: [3], mistake: 0 },
        { lines: ['解：原式＝{x|x＋1}×{x^2－1|x}', '＝x＋1', '＝4'], scores: [2], mistake: 1 },
      ),
  },
]

export const roadWorks: Question = {
  seqName: '17',
  questionTypeCode: 'ANSWER',
  itemScores: [8],
  prompt: [
    '甲队修路400米与乙队修路320米所用的天数相同，甲队每天比乙队多修20米．',
    '求乙队每天修路多少米．',
  ],
  figures: roadFigures,
  space: { lines: 6 },
  // From {400|x＋20}＝{320|x} follow 80x＝6400 and x＝80. The second answer writes 640 for 320×20,
  // hence x＝8 and mistake 3. In the fourth x stands for the other team, so 100－20＝80. The last
  // does without an equation and still gets full marks: 80 metres more at 20 a day make 4 days.
  answer: (chance) =>
    chance.pick<Answer>(
      {
        lines: [
          '解：设乙队每天修路x米，则甲队每天修路(x＋20)米．',
          '由题意得 {400|x＋20}＝{320|x}',
          '400x＝320x＋6400',
          '80x＝6400，x＝80',
          '经检验，x＝80是原方程的解，且符合题意．',
          '答：乙队每天修路80米．',
        ],
        scores: [8],
      },
      {
        lines: [
          '解：设乙队每天修x米．',
          '{400|x＋20}＝{320|x}',
          '400x＝320(x＋20)',
          '400x＝320x＋640',
          '80x＝640，x＝8',
          '答：乙队每天修8米．',
        ],
        scores: [4],
        mistake: 3,
      },
      {
        lines: [
          '设乙队每天修路x米，甲队每天修(x－20)米',
          '{400|x－20}＝{320|x}',
          '400x＝320x－6400',
          'x＝－80',
          '答：乙队每天修路80米',
        ],
        scores: [2],
        mistake: 0,
      },
      {
        lines: [
          '解：设甲队每天修路x米，则乙队每天修路(x－20)米．',
          '{400|x}＝{320|x－20}',
          '400(x－20)＝320x',
          '80x＝8000，x＝100',
          '∴ 乙队：100－20＝80(米)',
          '答：乙队每天修路80米．',
        ],
        scores: [7],
        mistake: 3,
      },
      {
        lines: ['400－320＝80', '80÷20＝4(天)', '320÷4＝80(米)', '答：乙队每天修80米．'],
        scores: [8],
      },
    ),
}
