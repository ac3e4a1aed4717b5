// What `teacher` finds. The worksheet "mixed" has blanks worth 3 (1 to 4: 1 and 2 share a picture,
// 3 and 4 a mission), three right-or-wrong items (5), two pictures (6, worth 12), 7 worth 4.5, and
// two items with a picture each (8). In 课时作业（三） the marked hand-ins have ink. 分式典例精练 is the
// general handbook (PDF), 期中错题巩固手册 the personalized one (Word).

import type { ClassworkClass } from './classwork_class'
import type { worksheets } from './worksheets'

/** What happened in one class before the sandbox started. */
export interface ClassPast {
  /** The first so many students have handed in. Without a count, all but three. */
  handedIn?: number
  /** The first so many of them on a tablet. Without a count, all if the task allows it. */
  onPad?: number
  /** The last so many of them are marked. Without a count, none while the class is open. */
  marked?: number
  /** The student at this place, from 0, has no answer to this question. */
  missing?: { place: number; seq: number }
  stage?: ClassworkClass['stage']
  problemPapers?: number
}

export interface ClassworkFacts {
  name: string
  worksheet?: keyof typeof worksheets
  /**
   * Classes of 初二 by their numbers, or `teacher`'s class in 初三 or at her other school, or her
   * students in three groups. Absent: her own two, (3)班 and (4)班.
   */
  given?: readonly number[] | 'third' | 'qinghe' | 'groups'
  /** `teacher` leads it. */
  leads?: true
  padSupport?: true
  subjectCode?: string
  createMode?: string
  aiSeqs?: readonly number[]
  /** Class by class; the last holds for the rest. */
  past: readonly ClassPast[]
}

const published: ClassPast[] = [{ stage: 'published' }]

/** Newest first, a day apart. */
export const presentClasswork: ClassworkFacts[] = [
  {
    name: '第十五章 分式 课时作业（三）',
    worksheet: 'mixed',
    given: [2, 3, 4],
    leads: true,
    padSupport: true,
    aiSeqs: [1, 2],
    past: [
      { handedIn: 0 },
      { handedIn: 12, onPad: 4, marked: 3 },
      { handedIn: 5, onPad: 0, missing: { place: 1, seq: 2 } },
    ],
  },
  { name: '分式运算随堂练', worksheet: 'mixed', past: [{ handedIn: 2 }] },
  { name: '周末作业（第十六周）', given: [1, 2, 3, 4], leads: true, padSupport: true, past: [{}] },
  {
    name: '整式的乘法 单元作业',
    given: [1, 2, 3, 4],
    leads: true,
    past: [{ stage: 'published' }, { stage: 'finished' }, { marked: 29 }, { marked: 9 }],
  },
  {
    name: '因式分解分层作业',
    given: 'groups',
    leads: true,
    padSupport: true,
    past: [{ marked: 4 }],
  },
  { name: '轴对称单元检测（整卷批改）', worksheet: 'uncut', past: [{ handedIn: 20 }] },
  {
    name: 'Unit 8 短文填空与写作',
    worksheet: 'english',
    subjectCode: 'ENGLISH',
    leads: true,
    past: [{ handedIn: 6, marked: 1 }],
  },
  { name: '全等三角形选择题专练', worksheet: 'choices', past: [{}] },
  { name: '最短路径问题 课时作业', past: [{ marked: 20, problemPapers: 2 }, { marked: 31 }] },
  { name: '等腰三角形分层作业', given: 'groups', past: [{ stage: 'finished' }, { marked: 12 }] },
  { name: '一元二次方程复习作业', given: 'third', createMode: 'IMPORTED', past: [{ marked: 10 }] },
  ...[
    '乘法公式 课时作业',
    '幂的运算 课时作业',
    '等边三角形 课时作业',
    '线段的垂直平分线 课时作业',
    '期中复习作业（二）',
    '期中复习作业（一）',
    '角的平分线 课时作业',
    '三角形全等的判定 课时作业',
    '多边形及其内角和 课时作业',
    '与三角形有关的线段 课时作业',
  ].map((name) => ({ name, past: published })),
  {
    name: '分式典例精练',
    createMode: 'RECOMMEND_GENERAL',
    leads: true,
    past: [{ handedIn: 8, marked: 2 }],
  },
  {
    name: '期中错题巩固手册',
    createMode: 'RECOMMEND_PERSONAL',
    padSupport: true,
    past: [{ handedIn: 10, marked: 4 }],
  },
  { name: '一元一次方程 课时作业', given: 'qinghe', past: [{ marked: 5 }] },
]

export const lastSemestersClasswork: ClassworkFacts[] = [
  { name: '不等式与不等式组 单元作业', past: published },
  { name: '二元一次方程组 课时作业', past: published },
]
