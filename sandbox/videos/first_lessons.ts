/*
 * Holds what the video lessons of the homework start with: videos, notices and whether the lesson
 * is still being prepared. `lessonFacts` looks them up by the homework's exact name.
 */
import type { ClipName } from './clips'

export interface LessonFacts {
  videos: { clip: ClipName; title?: string; isCommon?: true; questionId?: string }[]
  /** Newest first. */
  notices?: { hoursAgo: number; content: string; pictures?: number }[]
  isBeingPrepared?: true
}

/** By the name of the homework. */
const firstLessons: Record<string, LessonFacts> = {
  '专题一 分式方程及其应用': {
    videos: [
      { clip: 'fractions', questionId: '1' },
      { clip: 'long', isCommon: true },
      { clip: 'roots', questionId: '1' },
      { clip: 'journeys', questionId: '3' },
      { clip: 'damaged', isCommon: true },
    ],
    notices: [
      {
        hoursAgo: 3,
        content: '请先看完前三个视频再做练习。解分式方程一定要验根，书写格式见下图。',
        pictures: 2,
      },
      { hoursAgo: 30, content: '', pictures: 1 },
      { hoursAgo: 75, content: '本周五晚七点集中答疑，请提前整理好自己的问题。' },
    ],
  },
  分式方程课后练习: {
    videos: [],
    notices: [{ hoursAgo: 5, content: '第3题的讲解视频已经上传，订正之前请先看一遍。' }],
  },
  '专题二 一次函数': { videos: [{ clip: 'functions' }] },
  '专题八 英语书信写作': { videos: [{ clip: 'letters' }] },
  '专题九 全等三角形微课': {
    videos: [{ clip: 'triangles' }, { clip: 'pythagoras', title: '直角三角形全等的判定' }],
    isBeingPrepared: true,
  },
  '专题十 勾股定理预习': { videos: [{ clip: 'pythagoras' }] },
}

export function lessonFacts(name: string): LessonFacts {
  // A homework that isn't listed gets one video titled after it, and no notices. An entry with an
  // empty `videos` list is still found, so it doesn't get this default; renaming a homework
  // without its key here would.
  return firstLessons[name] ?? { videos: [{ clip: 'fractions', title: `${name} 导学` }] }
}
