// `operator` audits the holidays' plans and twelve of videos alone. A video that has passed takes
// only notes; only its uploader renames, replaces or deletes it.

import type { ClipName } from './clips'

export interface VideoFacts {
  title: string
  clip: ClipName
  /** The number of the question that it explains. Absent: a guide video. */
  question?: number
  /** Absent: `teacher`. */
  by?: string
  /** Oldest first. Without any it waits. */
  reviews?: [status: 'SUCCESS' | 'FAILURE' | 'APPEND', message: string][]
  isDeleted?: true
}

const passed: Pick<VideoFacts, 'reviews'> = { reviews: [['SUCCESS', '']] }
const by = 'md_j02_math_1'

/** By the name of the homework, besides the videos of its lesson. */
export const homeworkVideos: Record<string, VideoFacts[]> = {
  '专题五 整式的乘法': [
    { title: '本专题学习指导', clip: 'long', ...passed },
    { title: '知识框架梳理', clip: 'functions' },
    { title: '审题与思路', clip: 'fractions', question: 1 },
    {
      title: '常见错误分析',
      clip: 'roots',
      question: 1,
      reviews: [['FAILURE', '第二步板书有笔误，请修改后重传']],
    },
    { title: '变式训练', clip: 'journeys', question: 1 },
    {
      title: '规范解答示范',
      clip: 'fractions',
      question: 2,
      reviews: [
        ['FAILURE', '声音太小，后半段听不清'],
        ['SUCCESS', ''],
        ['APPEND', '讲解清楚，建议推荐给全年级'],
      ],
    },
    { title: '检验的写法', clip: 'roots', question: 2, by, ...passed },
    { title: '另一种解法', clip: 'triangles', question: 2, by },
    { title: '课堂实录', clip: 'damaged', question: 2 },
    { title: '找等量关系', clip: 'journeys', question: 3, ...passed },
    { title: '列表分析法', clip: 'functions', question: 3, ...passed },
    { title: '拓展：多人合作的工程问题', clip: 'pythagoras', question: 3, by },
    {
      title: '审题与思路（试录）',
      clip: 'fractions',
      question: 1,
      reviews: [['FAILURE', '画面模糊']],
      isDeleted: true,
    },
    { title: '知识框架（旧版）', clip: 'functions', isDeleted: true },
  ],
  '专题七 每日计算打卡': [
    { title: '打卡要求与书写规范', clip: 'fractions', ...passed },
    { title: '第一周易错题讲评', clip: 'roots', by, reviews: [['SUCCESS', '重点突出']] },
    { title: '第二周易错题讲评', clip: 'journeys', reviews: [['FAILURE', '结尾不完整']] },
    { title: '速算技巧', clip: 'functions' },
  ],
  '专题三 数学家的故事': [{ title: '赵爽与弦图', clip: 'pythagoras', ...passed }],
  分式方程课后练习: [
    { title: '解分式方程的步骤', clip: 'fractions', question: 3, ...passed },
    { title: '为什么要验根', clip: 'roots', question: 3, ...passed },
    { title: '工程问题', clip: 'journeys', question: 5, by, ...passed },
  ],
}

/** Plans of videos alone, which other grades are preparing. */
export const videoSeries = (
  [
    ['J03', 'MATH', 'functions', ['二次函数的图象', '圆的切线', '相似三角形', '锐角三角函数']],
    ['J03', 'ENGLISH', 'letters', ['中考书信写作', '完形填空精讲', '宾语从句']],
    ['J01', 'MATH', 'journeys', ['有理数的运算', '行程问题', '线段与角']],
    ['J01', 'CHINESE', 'letters', ['《西游记》导读', '古诗词诵读']],
  ] as const
).flatMap(([gradeCode, subjectCode, clip, names]) =>
  names.map((name, at) => {
    const common = { clip, by: `md_${gradeCode}_${subjectCode}_1`.toLowerCase() }
    const videos: VideoFacts[] = [
      { title: `${name}（上）`, ...common, ...passed },
      { title: `${name}（下）`, ...common, ...(at % 2 === 1 && passed) },
    ]
    return { name: `${name}微课`, gradeCode, subjectCode, videos }
  }),
)
