/*
 * Makes the files that go with a homework when they are first asked for, and keeps them as long as
 * this object lives. `of` returns the kept shelf or has `firstShelf` build one, which adds
 * documents to the state's `SchoolFiles` and takes pictures, a clip and a sound from the other
 * stores. A shelf holds functions from an origin to an address instead of finished addresses, so
 * one shelf serves requests under different origins.
 */
import { SchoolFiles } from '../files/school_files'
import type { FileContent, SchoolDocument } from '../files/school_document'
import type { SandboxState } from '../school/sandbox_state'
import { soundAddress } from '../storage/sounds'
import { clipAddress } from '../videos/clips'
import { VideoLessons } from '../videos/video_lessons'
import type { Homework } from './homework'

export type MaterialKind = 'personal' | 'analysis' | 'homework' | 'before' | 'after'

export interface Material {
  files: { name: string; address: (origin: string) => string; totalSec?: number }[]
  /** None until it is published. */
  opens: number | undefined
}

/**
 * A kind that is absent is not on the shelf at all, while a kind with an empty `files` is there
 * and has nothing in it.
 */
type Shelf = Partial<Record<MaterialKind, Material>>

/** What goes with the holiday homework that has a module of materials. */
export class Materials {
  /**
   * Keyed by the homework object itself, so a copy with the same id would get a shelf of its own.
   */
  private readonly shelves = new Map<Homework, Shelf>()
  private readonly state: SandboxState

  constructor(state: SandboxState) {
    this.state = state
  }

  of(homework: Homework): Shelf {
    const shelf = this.shelves.get(homework) ?? this.firstShelf(homework)
    // Keeping the shelf means that the documents are added once and that `opens` stays as the plan
    // had it at the first call. The empty shelf of a homework without materials is kept too.
    this.shelves.set(homework, shelf)
    return shelf
  }

  private firstShelf(homework: Homework): Shelf {
    const module = homework.modules.find(({ plan }) => plan.type === 'MATERIALS')
    if (!module) return {}
    // Without a period both times are undefined, which marks the files as unpublished.
    const { start: opens, end } = module.plan.period ?? {}
    const guide = guideTo(homework.name)
    const document = (name: string, content: FileContent = guide) =>
      this.file(homework, name, content)
    const archive = document('练习资料.zip', { entries: { '学习指南.pdf': guide } })
    const own = { opens, files: [document('学习指南.pdf'), archive] }
    // Topics with this word in their name get all five kinds, the others `homework` alone. The
    // reference answers open at the end of the period, the rest at its start, and `after` has no
    // opening time yet.
    if (!homework.name.includes('分式方程')) return { homework: own }
    return {
      personal: { opens, files: [document('个性化练习.docx')] },
      analysis: { opens: end, files: [document('参考答案.pdf')] },
      homework: { opens, files: [...own.files, ...this.media()] },
      before: { opens, files: [] },
      after: { opens: undefined, files: [document('拓展阅读.pdf')] },
    }
  }

  private file(homework: Homework, name: string, content: FileContent) {
    const files = this.state.part(SchoolFiles)
    // The id in the path keeps files of the same name apart when they belong to different
    // homework.
    const path = `HOLIDAY_TASK/${homework.id}/${name}`
    files.add(path, { content })
    return { name, address: (origin: string) => files.address(origin, path) }
  }

  private media(): Material['files'] {
    const { state } = this
    const { storage } = state
    const examples = [1, 2, 3].map((number) => {
      // The path is settled here, outside `address`, so that asking for the address again leads to
      // the same picture.
      const path = state.part(VideoLessons).example(state.account('teacher'), Date.now())
      return {
        name: `例题${number}.jpg`,
        address: (origin: string) => storage.address(origin, path),
      }
    })
    return [
      ...examples,
      {
        name: '分式方程的解法.mp4',
        address: (origin) => clipAddress(storage, origin, 'fractions'),
        totalSec: 30,
      },
      {
        name: '学习提示.mp3',
        address: (origin) => soundAddress(storage, origin, 'hints', 20),
        totalSec: 20,
      },
    ]
  }
}

function guideTo(topic: string): SchoolDocument {
  return {
    title: `${topic} 学习指南`,
    sections: [
      ['一、学习安排', '先阅读课本的相应章节，再观看微课，最后独立完成练习。'],
      ['二、订正要求', '做错的题目请在原题旁订正，写明错因，开学时带回学校。'],
    ],
  }
}
