import type { HomeworkModule } from './homework_module'
import type { StudentWork } from './student_work'

/** The machine's checks of punch-in photos: a job for each hand-in that was sent to it. */
export class AiChecks {
  /** How many of a hundred are done. */
  private readonly jobs = new Map<string, number>()
  private readonly seen = new Set<HomeworkModule>()

  /** Before the start, the first two hand-ins of each class were checked. */
  recallEarlier(module: HomeworkModule): void {
    if (this.seen.has(module)) return
    this.seen.add(module)
    for (const { classorg } of module.plan.classes) {
      const works = module.works.filter((one) => one.classorg === classorg && one.isHandedIn)
      for (const work of works.slice(0, 2)) this.jobs.set(keyOf(work), 100)
    }
  }

  statusOf(work: StudentWork): 'MARKING' | 'SUCCESS' | null {
    const percent = work.isHandedIn ? this.jobs.get(keyOf(work)) : undefined
    if (percent === undefined) return null
    return percent < 100 ? 'MARKING' : 'SUCCESS'
  }

  start(work: StudentWork): void {
    if (!this.jobs.has(keyOf(work))) this.jobs.set(keyOf(work), 0)
  }

  advance(percent: number): void {
    for (const [key, before] of this.jobs) this.jobs.set(key, before + percent)
  }
}

function keyOf({ id, handIns }: StudentWork): string {
  return `${id}-${handIns}`
}
