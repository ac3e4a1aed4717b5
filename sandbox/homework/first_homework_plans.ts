// What `teacher` finds, beside what the plans below say:
// - 分式方程课后练习: in 初二(3)班 the first two left out different questions, and the third's question 3
//   lies sideways. The six marked ones have ink.
// - 初二数学统一练习（四）: shared with `md_j02_math_1` and `md_j03_math_2`. `left` is what each has left of
//   every question, `teacher` first; at 0 she may assist the others.
// - 一次函数综合练习: pictures as phones make them, of all shapes; see `uprightPhones`.
// - 错题整理打卡: the personal questions of the third student are not generated.
// - 专题一: problem papers at questions 1 (three, the first an "UPLOAD_ERROR"), 2 and 4.
// - 专题五: a newcomer waits to be synchronised. 专题七: one student does not take part.
// - 专题八 has a web page for a video, 专题九 a live lesson, which only a native host opens.
// The last four students of 初二(4)班 have numbers of 20 digits, or none.

import {
  carelessStudents,
  newcomer,
  outsider,
  problemPapers,
  secondTries,
  systemMarks,
  uprightPhones,
  type Past,
} from './earlier_hand_ins'
import { exercises, type ExerciseQuestion } from './exercise'
import type { Homework } from './homework'
import type { HomeworkType, ModulePlan, ModuleType } from './homework_module'

export interface ModuleFacts extends Past {
  /** Without one, the homework's. */
  type?: ModuleType
  questions?: readonly ExerciseQuestion[]
  /** Its first and last day, counted from today. Without them, the homework's. */
  days?: Days
  markingStatus?: ModulePlan['markingStatus']
  allowsLate?: boolean
  isPersonal?: boolean
}

export type Days = readonly [first: number, last: number] | 'unpublished'

export interface HomeworkFacts extends Partial<
  Pick<Homework, 'source' | 'subjectCode' | 'allowsReopening' | 'studyType' | 'videoType'>
> {
  name: string
  type?: HomeworkType
  /** Without a word, the two classes of 初二 that `teacher` has. */
  given?: 'grade' | 'club' | 'third' | 'qinghe'
  days: Days
  unified?: { allowsAssist: boolean }
  modules: ModuleFacts[]
}

const { mixed, short, plain, upright, verdicts, english } = exercises
const all = Infinity
const video: ModuleFacts = { type: 'VIDEO', besides: outsider }
const finished = [{ questions: plain, marked: all }]

function unified(
  name: string,
  days: Days,
  module: ModuleFacts,
  allowsAssist = true,
): HomeworkFacts {
  return {
    name,
    days,
    given: 'grade',
    unified: { allowsAssist },
    modules: [{ questions: plain, ...module }],
  }
}

/** Of the present semester, newest first. */
export const ordinaryHomework: HomeworkFacts[] = [
  {
    name: '分式方程课后练习',
    days: [-1, 2],
    modules: [{ questions: mixed, marked: 6, besides: carelessStudents }],
  },
  { name: '每日三题', days: [-1, 1], modules: [{ questions: short, handedIn: 5 }] },
  unified('初二数学统一练习（四）', [-3, -1], {
    left: [
      [12, 20, 31],
      [2, 9, 14],
      [0, 6, 3],
      [0, 0, 0],
      [all, all, all],
    ],
  }),
  {
    name: '方程与函数在线练习',
    type: 'ONLINE',
    source: 'HOLIDAY_TASK',
    days: [-2, 3],
    modules: [{ questions: verdicts, marked: 8 }, video],
  },
  { name: '周末巩固练习', days: [-4, -1], modules: [{ questions: plain, handedIn: all }] },
  {
    name: '数学拓展：一题多解',
    given: 'club',
    days: [-2, 5],
    modules: [{ questions: short, handedIn: 7, marked: 2 }],
  },
  {
    name: '错题整理打卡',
    type: 'SCHEDULING',
    days: [-5, 2],
    modules: [{ marked: 12, besides: secondTries, isPersonal: true }, video],
  },
  {
    name: '数学阅读：《九章算术》选读',
    type: 'READING',
    days: [-5, 4],
    modules: [{ marked: 9, besides: secondTries }],
  },
  unified(
    '初二数学统一练习（三）',
    [-8, -5],
    {
      left: [
        [2, 5, 5],
        [0, 4, 0],
        [9, 9, 9],
      ],
      questions: short,
    },
    false,
  ),
  unified('初二数学统一练习（五）', [-1, 3], { markingStatus: 'DRAFT', handedIn: 11 }),
  unified('初二数学统一练习（六）', [-1, 6], { markingStatus: 'EDITING', handedIn: 4 }),
  unified('初二数学统一练习（二）', [-16, -13], {
    markingStatus: 'FINISHED',
    left: plain.map(() => []),
    besides: systemMarks,
  }),
  { name: '二次根式单元练习', days: 'unpublished', modules: [{ questions: plain }] },
  { name: '勾股定理预习单', days: [2, 6], modules: [{ questions: short }] },
  { name: '轴对称选择题专练', type: 'ONLINE', days: [-9, -7], modules: [{}] },
  {
    name: '因式分解补充练习',
    days: [-1, 7],
    allowsReopening: false,
    modules: [{ questions: short, handedIn: 0 }],
  },
  {
    name: '一次函数综合练习',
    days: [-6, 5],
    modules: [{ questions: upright, handedIn: 20, besides: uprightPhones }],
  },
  {
    name: '中考一轮复习：数与式',
    given: 'third',
    days: [-10, 1],
    modules: [{ questions: plain, marked: 15, besides: secondTries }],
  },
  {
    name: 'Unit 6 写作练习',
    subjectCode: 'ENGLISH',
    days: [-11, -8],
    modules: [{ questions: english, marked: 20 }],
  },
  {
    name: '中考一轮复习：方程与不等式',
    given: 'third',
    days: [-14, -12],
    modules: [{ questions: plain, marked: all, allowsLate: false }],
  },
  ...['分式的加减', '分式的乘除', '乘法公式'].map((topic, at): HomeworkFacts => ({
    name: `${topic}课后练习`,
    days: [-18 - 4 * at, -16 - 4 * at],
    modules: finished,
  })),
  {
    name: '一元一次方程课后练习',
    given: 'qinghe',
    days: [-2, 1],
    modules: [{ questions: short, marked: 10 }],
  },
]

/** Their days count from the beginning of the present semester. */
export const lastSemestersHomework: HomeworkFacts[] = ['期末复习（二）', '期末复习（一）'].map(
  (name, at) => ({
    name,
    days: [-75 - 7 * at, -72 - 7 * at],
    modules: finished,
  }),
)

const materials: ModuleFacts = { type: 'MATERIALS' }
const practice: ModuleFacts = { type: 'EXERCISES', questions: short, marked: 10 }
const [open, ended, coming] = [
  [-12, 18],
  [-150, -110],
  [30, 60],
] as const

function topic(
  name: string,
  modules: ModuleFacts[],
  facts: Partial<HomeworkFacts> = {},
): HomeworkFacts {
  return { name, type: 'SCHEDULING', days: open, modules, ...facts }
}

export const holidayTasks: {
  name: string
  days: readonly [number, number]
  topics: HomeworkFacts[]
}[] = [
  {
    name: '初二年级假期巩固作业',
    days: open,
    topics: [
      topic('专题一 分式方程及其应用', [
        { type: 'SCHEDULING', marked: 10, besides: secondTries },
        { type: 'EXERCISES', questions: plain, besides: problemPapers },
        video,
        materials,
      ]),
      topic('专题二 一次函数', [
        {
          type: 'PRE_EXERCISES',
          questions: short,
          days: [-12, -6],
          marked: all,
          markingStatus: 'FINISHED',
          allowsLate: false,
        },
        { ...video, days: [-6, 18] },
        {
          type: 'AFTER_EXERCISES',
          questions: mixed,
          days: [-5, 18],
          marked: 4,
          besides: secondTries,
        },
      ]),
      topic('专题三 数学家的故事', [{ marked: 7, besides: secondTries }], { type: 'READING' }),
      topic('专题四 方程在线自测', [{ ...practice, questions: verdicts }], { type: 'ONLINE' }),
      topic('专题五 整式的乘法', [{ ...practice, besides: newcomer }, materials], {
        type: 'FREELY',
      }),
      topic(
        '专题六 年级综合练习',
        [
          {
            ...practice,
            marked: 0,
            left: [
              [5, 8, 8],
              [10, 10, 10],
            ],
          },
        ],
        {
          type: 'FREELY',
          given: 'grade',
          unified: { allowsAssist: true },
        },
      ),
      topic('专题七 每日计算打卡', [
        {
          type: 'SCHEDULING',
          marked: 20,
          days: [-12, -2],
          allowsLate: false,
          besides: secondTries,
        },
      ]),
      topic('专题八 英语书信写作', [{ ...practice, questions: english }, video], {
        subjectCode: 'ENGLISH',
        studyType: 'QUESTION_VIDEO',
      }),
      topic('专题九 全等三角形微课', [video, materials], { videoType: 'LIVE' }),
      topic('专题十 勾股定理预习', [practice, video], { days: [5, 18] }),
      topic('专题十一 平行四边形预习', [practice, video, materials], { days: 'unpublished' }),
    ],
  },
  {
    name: '初一升初二衔接作业',
    days: ended,
    topics: [topic('专题一 方程回顾', [{ ...practice, marked: all }, video], { days: ended })],
  },
  {
    name: '初二年级新学期预习作业',
    days: coming,
    topics: [topic('专题一 二次根式', [practice, video], { days: coming })],
  },
]
