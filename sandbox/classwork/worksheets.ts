/*
 * Builds the worksheets that classworks are made from. Questions from the shared collections get a
 * new number and worth through `reprinted`, then rows say how they are grouped, scored and cut
 * into pictures, and `worksheet` fills in the rest. Between them the sheets cover shared pictures,
 * items without points, several pictures for one item, uncut scans and a sheet with nothing to
 * mark.
 */
import type { Question } from '../sheets/paper'
import { letter, translation } from '../sheets/questions/english_questions'
import {
  blank,
  blanks,
  calculations,
  equation,
  roadWorks,
  straightLine,
} from '../sheets/questions/math_questions'
import { reprinted, worksheet, type Worksheet } from './worksheet'

const section = (name: string, groupType = 'ANSWER') => ({ name, groupType })

const polygon = blank('', '正六边形的每个内角的度数为', 3, [
  ['120°', 3],
  ['60°', 0],
  ['720°', 0],
])

const statements = [
  ['(1)全等三角形的面积相等．', '对'],
  ['(2)有两边和一角分别相等的两个三角形全等．', '错'],
  ['(3)等边三角形有三条对称轴．', '对'],
] as const

/** Three items without points. */
const trueOrFalse = (seqName: string): Question => ({
  seqName,
  questionTypeCode: 'JUDGE',
  itemScores: [],
  prompt: ['判断下列说法是否正确．', ...statements.map(([text]) => text)],
  space: { lines: 3 },
  // The right word fills three of the four choices, so mistakes are the exception. Saying 对 to all
  // three statements scores 1, 0, 1 and puts the mistake at 1, the first wrong place. A mistake at
  // 0 is possible, so it has to be compared with undefined and not tested for truth.
  answer: (chance) => {
    const said = statements.map(([, right]) => chance.pick<string>(right, right, '对', '错'))
    const scores = said.map((word, at) => Number(word === statements[at]?.[1]))
    const mistake = scores.includes(0) ? scores.indexOf(0) : undefined
    return { lines: said.map((word, at) => `(${at + 1}) ${word}`), scores, mistake }
  },
})

function mixed(): Worksheet {
  // Sections used by several rows are made once, because they are grouped by object; a second call
  // with the same name would start another section.
  const [gaps, solving] = [section('一、填空题', 'FILLBLANK'), section('三、解答题')]
  const four = [...blanks, polygon].map((one, at) => reprinted(one, String(at + 1), 3))
  const gap = (at: number) => ({ section: gaps, printed: four.slice(at, at + 1) })
  // One item with one picture that shows the first two gaps. Both rows use it, so each question is
  // seen together with its neighbour.
  const together = [[four.slice(0, 2)]]
  const twoSteps = [reprinted(equation, '6(1)', 5), reprinted(roadWorks, '6(2)', 7)]
  // The rows are counted from 1, and the printed numbers have to agree with that. The fourth row
  // joins the mission of the third by naming its number. The true or false row must give its full
  // scores itself, since its question has no item scores. Question 6 is a single item worth 5 + 7
  // = 12, seen on two pictures.
  return worksheet('mixed', '初二数学课时作业', [
    { ...gap(0), cuttings: together },
    { ...gap(1), cuttings: together },
    gap(2),
    { ...gap(3), missionSeq: 3 },
    {
      section: section('二、判断题', 'JUDGE'),
      printed: [trueOrFalse('5')],
      fullScores: [null, null, null],
    },
    {
      section: solving,
      printed: twoSteps,
      fullScores: [12],
      cuttings: [twoSteps.map((one) => [one])],
    },
    { section: solving, printed: [reprinted(straightLine, '7', 4.5)] },
    { section: solving, printed: calculations.map((one, at) => reprinted(one, `8(${at + 1})`, 4)) },
  ])
}

/** One item and one picture for each answer. */
function plain(): Worksheet {
  const solving = section('一、解答题')
  const sources = [equation, ...calculations, roadWorks]
  // The comparison is with the source, because `reprinted` returns a new object.
  const rows = sources.map((one, at) => ({
    section: solving,
    printed: [reprinted(one, String(at + 1), one === roadWorks ? 8 : 5)],
  }))
  return worksheet('plain', '数学课时作业', rows)
}

/** One answer on three whole sheets. */
function uncut(): Worksheet {
  const round = [equation, ...calculations, straightLine, roadWorks]
  // The same questions are printed twice under numbers that run on. The full score of 50 below is
  // not derived from their five points each, so a change to `round` has to change it as well.
  const printed = [...round, ...round].map((one, at) => reprinted(one, String(at + 1), 5))
  return worksheet('uncut', '初二数学单元检测', [
    { section: section('全卷'), printed, fullScores: [50], cuttings: [['sheets']] },
  ])
}

function english(): Worksheet {
  const correction = [
    blank('6(1)', 'Tom go to school by bike yesterday.（判断正误）', 1, [
      ['F', 1],
      ['T', 0],
    ]),
    blank('6(2)', 'Correct the sentence:', 4, [
      ['Tom went to school by bike yesterday.', 4],
      ['Tom goes to school by bike yesterday.', 0],
    ]),
  ]
  // One object for all three words, which keeps them in one section.
  const completion = section('一、短文填空', 'TEXT_COMPLETION')
  const words = [
    ['Last Sunday Tom (go) to the park.', 'went', 'goes'],
    ['He saw many (child) there.', 'children', 'childs'],
    ['They were playing (happy).', 'happily', 'happy'],
  ].map(([prompt = '', right = '', wrong = ''], at) =>
    blank(String(at + 1), prompt, 2, [
      [right, 2],
      [wrong, 0],
    ]),
  )
  // Each word is a question of its own, but its picture shows all three. In the last row the first
  // item is only a verdict: "1" and "2" give the score "2.0" of 4 and the flag HALF_CORRECT.
  return worksheet('english', '初二英语课时作业', [
    ...words.map((word) => ({ section: completion, printed: [word], cuttings: [[words]] })),
    { section: section('二、书面表达', 'ECOMPOSITION'), printed: [reprinted(letter, '4', 10)] },
    { section: section('三、口头翻译', 'UNSUPPORTED'), printed: [reprinted(translation, '5', 6)] },
    { section: section('四、判断并改错'), printed: correction, fullScores: [null, 4] },
  ])
}

/**
 * Built once, when the module loads, so all importers share the same question and section objects.
 */
export const worksheets = {
  mixed: mixed(),
  plain: plain(),
  uncut: uncut(),
  english: english(),
  choices: worksheet('choices', '数学选择题专练', []),
}
