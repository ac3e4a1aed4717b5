import { makeAutoObservable, observableRef } from 'mobx'
import { kind } from '../json/qor_model'
import { ZVLoading } from '../kit/feedback/zv_loading'
import { ZVToast } from '../kit/feedback/zv_toast'
import { Once } from '../kit/life/once'
import type { ScreenState } from '../kit/life/use_screen_state'
import { QorRouter } from '../kit/navigation/qor_router'
import { holdsWork } from '../kit/life/unsent_work'
import { valueOf } from '../net/ask'
import { EPNet } from '../net/exception_paper_net'
import { write } from '../net/write'
import { confirmClosing, tellChooseCount } from './ep_alerts'
import { requestQuestions, requestStudents } from './ep_requests'
import type { EPClassModel } from './models/ep_class_model'
import type { EPStudentModel } from './models/ep_student_model'
import type { EPStudentQuestionModel } from './models/ep_student_question_model'

/** The cards that are left: of all classes, and of the class that is being worked on. */
export interface EPPlace {
  classes: readonly EPClassModel[]
  currentClass: EPClassModel
  students: readonly EPStudentModel[]
}

/** The card on the sheet. It is only ever replaced as a whole. */
export interface EPCard extends EPPlace {
  student: EPStudentModel
  /** At least one. */
  questions: readonly EPStudentQuestionModel[]
}

/** The correction of abnormal cards: question by question, then student by student. */
export class EPQuestionSheetState implements ScreenState {
  card: EPCard
  index = 0
  /** `saved`: the card stays only because the next one could not be read. */
  private status: 'untouched' | 'edited' | 'saved' = 'untouched'
  private signal: AbortSignal | undefined
  private readonly once = new Once()
  private readonly exampaperId: string
  private readonly onUpdate: (place: EPPlace) => void

  constructor(card: EPCard, exampaperId: string, onUpdate: (place: EPPlace) => void) {
    this.card = card
    this.exampaperId = exampaperId
    this.onUpdate = onUpdate
    makeAutoObservable<EPQuestionSheetState, 'signal' | 'onUpdate'>(
      this,
      { card: observableRef, signal: false, onUpdate: false },
      { autoBind: true },
    )
  }

  get currentQuestion(): EPStudentQuestionModel {
    return this.card.questions[this.index] as EPStudentQuestionModel
  }

  get isLast(): boolean {
    return this.index === this.card.questions.length - 1
  }

  open(signal: AbortSignal): void {
    this.signal = signal
    holdsWork(() => this.status === 'edited', signal)
  }

  /** Every change of a question goes through here. None counts while the card is being saved. */
  edit(change: () => void): void {
    if (this.once.isRunning) return
    change()
    this.status = 'edited'
  }

  previous(): void {
    this.index = Math.max(0, this.index - 1)
  }

  /** To the next question; after the last, saves the card and shows the next one. */
  async next(): Promise<void> {
    const { currentQuestion: question, signal } = this
    if (!question.isComplete) return
    if (question.kind === 'group' && !question.hasRightCount) {
      await tellChooseCount(question.chooseCount, signal)
    } else if (this.isLast) {
      await this.once.run(() => ZVLoading.during(this.submit(), { signal }))
    } else {
      this.index++
    }
  }

  async mayClose(): Promise<boolean> {
    return this.status !== 'edited' || confirmClosing(this.signal)
  }

  private async submit(): Promise<void> {
    const { student, questions } = this.card
    if (this.status !== 'saved') {
      const sender = EPNet.put_teacher_answercardexceptiondeal_stuquestions_update(
        student.stuExampaperId,
        questions.flatMap(({ entries }) => entries),
      )
      const options = { signal: this.signal, isRepeatable: true }
      if ((await write(sender, kind.nothing, options)).status !== 'done') return
      this.markSaved()
    }
    await this.goOn({ ...this.card, students: this.card.students.filter((one) => one !== student) })
  }

  /** To the first card from here on that has something to correct. A failed read changes nothing. */
  private async goOn(place: EPPlace): Promise<void> {
    const [student, ...others] = place.students
    if (!student) {
      await this.leaveClass(place)
      return
    }
    const questions = valueOf(await requestQuestions(student, this.signal))
    if (questions?.length === 0) await this.goOn({ ...place, students: others })
    else if (questions) this.show({ ...place, student, questions })
  }

  private async leaveClass(place: EPPlace): Promise<void> {
    const classes = place.classes.filter(({ classId }) => classId !== place.currentClass.classId)
    const [currentClass] = classes
    if (!currentClass) {
      ZVToast.show('异常卷已全部处理完毕')
      QorRouter.popToPage('/TabPage')
      return
    }
    const students = valueOf(
      await requestStudents(currentClass.classId, this.exampaperId, this.signal),
    )
    if (students) await this.goOn({ classes, currentClass, students })
  }

  private markSaved(): void {
    this.status = 'saved'
  }

  private show(card: EPCard): void {
    this.card = card
    this.index = 0
    this.status = 'untouched'
    this.onUpdate(card)
  }
}
