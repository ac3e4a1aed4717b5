import type { SubmitFates } from '../../../../marking/flow/submit_fates'
import type { ClassworkActivity } from './classwork_activity'
import type { ClassworkLocalState } from './classwork_local_state'
import type { ClassworkOutcome } from './classwork_outcome'
import type { ClassworkPlace } from './classwork_place'

interface Needs {
  place: ClassworkPlace
  activity: ClassworkActivity
  local: ClassworkLocalState
  fates: SubmitFates
}

/** The ways to another student or another group. None is open while results are on their way. */
export class ClassworkMoves {
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  canMove(delta: 1 | -1): boolean {
    const { place, fates } = this.needs
    return this.hasNeighbour(delta) || (delta > 0 && fates.isRefused(place.missionIds))
  }

  /**
   * By question to the neighbouring student, marked or not; by student to the neighbouring group.
   * Behind the last, a result that was refused holds nobody up.
   */
  move(delta: 1 | -1): ClassworkOutcome {
    const { place, activity } = this.needs
    const { byQuestion, taskIndex, groups, groupPosition } = place
    if (!this.canMove(delta) || activity.status === 'submitting') return undefined
    if (!this.hasNeighbour(delta)) return byQuestion ? 'passWanted' : 'studentDone'
    if (byQuestion) return this.selectTask(taskIndex + delta)
    return this.selectQuestion(groups[groupPosition + delta]?.[0]?.totalSeq ?? 0)
  }

  afterSubmit(isCorrection = false): ClassworkOutcome {
    const { place } = this.needs
    const position = place.positionAfterSubmit(isCorrection)
    if (position < 0) return place.byQuestion ? 'tasksDone' : 'studentDone'
    place.prepare((coming) => {
      if (place.byQuestion) coming.selectTask(position)
      else coming.selectGroupOf(place.groups[position]?.[0]?.totalSeq)
    })
    return 'nextOffered'
  }

  /** To another student, until the teacher comes back to this one. */
  passOver(): ClassworkOutcome {
    const { place } = this.needs
    const { byQuestion, student, students, nextStudentIndex } = place
    place.passedOver.add(student.stuId)
    if (nextStudentIndex < 0) return byQuestion ? 'questionDone' : undefined
    if (byQuestion) return this.selectTask(nextStudentIndex, 'taskOffered')
    if (!this.leave()) return undefined
    place.selectStudent(students, nextStudentIndex)
    return 'workChosen'
  }

  selectTask(index: number, event: ClassworkOutcome = 'taskChosen'): ClassworkOutcome {
    const { place } = this.needs
    if (!this.leave()) return undefined
    place.selectTask(index)
    return event
  }

  selectQuestion(totalSeq: number): ClassworkOutcome {
    const { place } = this.needs
    if (!this.leave()) return undefined
    place.selectGroupOf(totalSeq)
    return place.byQuestion ? 'workChosen' : 'groupChosen'
  }

  private hasNeighbour(delta: 1 | -1): boolean {
    const { byQuestion, tasks, taskIndex, groups, groupPosition } = this.needs.place
    return (byQuestion ? tasks[taskIndex + delta] : groups[groupPosition + delta]) !== undefined
  }

  /** Whether the place may be left. */
  private leave(): boolean {
    const { activity, local } = this.needs
    local.persistLocalState()
    return activity.leave()
  }
}
