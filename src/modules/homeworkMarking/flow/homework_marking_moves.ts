/*
 * Moves the teacher to another answer, question or student and tells with an outcome what has to
 * follow. The public methods decide where to go, and most of them end in `move`, which changes the
 * managers and returns the event together, or does neither while a submission is running. Loading
 * the new target is left to whoever receives the outcome.
 */
import type { SubmitFates } from '../../../marking/flow/submit_fates'
import type { HomeworkMarkingMissionManager } from '../manager/homework_marking_mission_manager'
import type { HomeworkMarkingQuestionManager } from '../manager/homework_marking_question_manager'
import type { HomeworkTchMissionInfoModel } from '../models/homework_tch_mission_info_model'
import type { HomeworkMarkingOutcome } from './homework_marking_outcome'

interface Needs {
  questions: HomeworkMarkingQuestionManager
  missions: HomeworkMarkingMissionManager
  fates: SubmitFates
}

/** The ways to other answers, questions and students. */
export class HomeworkMarkingMoves {
  private readonly needs: Needs

  constructor(needs: Needs) {
    this.needs = needs
  }

  /** The server has the result of the mission before `following`. */
  submitNextAction(following: HomeworkTchMissionInfoModel | undefined): HomeworkMarkingOutcome {
    // Without a following mission, the list decides between fetching more work and declaring the
    // missions done.
    const { list } = this.needs.missions
    if (following) return this.selectMission(list.missionList.indexOf(following))
    return list.hasMoreDue ? 'newWorkWanted' : 'missionsDone'
  }

  selectMission(index: number): HomeworkMarkingOutcome {
    return this.move('missionChosen', ({ missions }) => missions.list.notifyCurrentMission(index))
  }

  /** "下一份". Behind the last answer may be new work that could not be had before. */
  nextMission(): HomeworkMarkingOutcome {
    const { current, following, missionList } = this.needs.missions.list
    // An unmarked answer is passed over rather than followed in list order, so the search in
    // `passMission` applies.
    if (!current?.hasMarked) return this.passMission()
    if (following) return this.selectMission(missionList.indexOf(following))
    // The empty step changes nothing here; the call is made for the check on a running submission.
    return this.move('newWorkWanted', () => {})
  }

  /** "继续批改" */
  continueMarking(): HomeworkMarkingOutcome {
    return this.move('missionChosen', ({ missions }) => missions.list.locationFirstMission())
  }

  /** By student, the student stays. */
  selectQuestion(totalSeq: number): HomeworkMarkingOutcome {
    // The same number is handled by different managers: by student, the mission manager switches
    // within the student's answers; otherwise the question manager changes the question, which
    // means new work to load.
    return this.needs.questions.isByPerson
      ? this.move('missionChosen', ({ missions }) => missions.notifyCurrentQuestionSeq(totalSeq))
      : this.move('workChosen', ({ questions }) => questions.notifyCurrentQuestionSeq(totalSeq))
  }

  selectStudent(index: number): HomeworkMarkingOutcome {
    return this.move('workChosen', ({ questions }) => questions.notifyCurrentStu(index))
  }

  nextQuestionAction(): HomeworkMarkingOutcome {
    const { questions } = this.needs
    const { nextQuestion } = questions
    // Marking by person never moves on by question here, so the outcome is to leave, as it is
    // after the last question.
    if (questions.isByPerson || !nextQuestion) return 'leaveWanted'
    return this.selectQuestion(nextQuestion.totalSeq)
  }

  /** "留在本题" */
  stayCurrentMission(): HomeworkMarkingOutcome {
    const { list, isHandedOut } = this.needs.missions
    // Staying needs a step only when the list is handed out; otherwise the current answer is left
    // untouched.
    if (!isHandedOut) return undefined
    if (list.missionList.length === 0) return 'nothingWaits'
    // With no current mission the index is raised to the first: -1 becomes 0, while 3 stays 3. The
    // empty list was dealt with above, so index 0 exists.
    return this.selectMission(Math.max(0, list.currentMissionIndex))
  }

  /** Past an answer that can't be marked now. */
  private passMission(): HomeworkMarkingOutcome {
    const { missions, fates } = this.needs
    const { missionList, currentMissionIndex } = missions.list
    // The search starts from the current position and considers unmarked missions only. A negative
    // result means there is none to go to, which gives `workBarred`.
    const next = fates.nextPast(missionList, currentMissionIndex, ({ hasMarked }) => !hasMarked)
    return next < 0 ? this.move('workBarred', () => {}) : this.selectMission(next)
  }

  /** Not while a result is on its way: the teacher would never hear of its failure. */
  private move(
    event: 'missionChosen' | 'workChosen' | 'newWorkWanted' | 'workBarred',
    step: (needs: Needs) => void,
  ): HomeworkMarkingOutcome {
    // Returning before `step` keeps the managers unchanged, so callers can read undefined as no
    // move.
    if (this.needs.missions.activity.status === 'submitting') return undefined
    step(this.needs)
    return event
  }
}
