import type { QorId } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import { Refusal } from '../server/refusal'
import type { ExamPaper } from './exam_paper'
import { MarkingRefusal } from './marking_refusal'
import type { Mission } from './script'
import { isStaff } from './task_record'

/** The exams of all schools, newest first. */
export class Exams {
  readonly papers: readonly ExamPaper[]

  constructor(papers: readonly ExamPaper[]) {
    this.papers = papers.toSorted((one, other) => other.plan.startTime - one.plan.startTime)
  }

  /** The exams that concern the user: of the present school, or where the user helps as a guest. */
  of(user: Account): ExamPaper[] {
    return this.papers.filter((paper) => concerns(paper, user))
  }

  paper(user: Account, id: QorId): ExamPaper {
    const found = this.of(user).find(({ plan }) => plan.id === id)
    if (!found) throw new Refusal('EXAM_PAPER_NOT_FOUND', '考试不存在')
    return found
  }

  /** For the data and the tests, whoever asks. */
  titled(title: string): ExamPaper {
    const found = this.papers.find(({ plan }) => plan.sheet.title === title)
    if (!found) throw new Error(`no exam ${title}`)
    return found
  }

  /** Some requests name only the answers, not the exam. */
  paperWith(user: Account, missionDetailId: QorId | undefined): ExamPaper {
    const found = this.of(user).find(
      (paper) => missionDetailId !== undefined && paper.detail(missionDetailId),
    )
    if (!found) throw new MarkingRefusal('MARKING_MISSION_NOT_PRESENT')
    return found
  }

  /** The missions that the user has on the screen, or loaded ahead. */
  openMissions(user: Account): Mission[] {
    const modes = ['exam', 'arbitration', 'exception'] as const
    return this.of(user)
      .flatMap((paper) => modes.flatMap((mode) => paper.missions(mode)))
      .filter((mission) => mission.isLentTo(user))
  }
}

function concerns({ plan }: ExamPaper, user: Account): boolean {
  const isGuest = !isStaff(user) && user.jobs.every(({ school }) => school !== plan.school)
  if (plan.school !== user.job.school && !isGuest) return false
  const people = [
    ...plan.markers,
    ...plan.questionLeaders.keys(),
    plan.subjectLeader,
    plan.reviewer,
  ]
  return isStaff(user) || people.includes(user)
}
