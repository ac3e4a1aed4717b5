import { makeAutoObservable, observableRef } from 'mobx'
import type { QorId } from '../../../../json/qor_json'
import { nextOpen } from '../../../../marking/flow/next_open'
import type { ClassworkMarkingAnswer } from '../../models/classwork_marking_answer'
import type { ClassworkMarkingArguments } from '../../models/classwork_marking_arguments'
import {
  type ClassworkMarkingDetailQuestion,
  type ClassworkMarkingDetailTask,
  type ClassworkStudentQuestionsResult,
  isToMark,
} from '../../models/classwork_marking_detail'
import type { ClassworkStudentProgress } from '../../models/classwork_marking_overview'
import {
  type ClassworkQuestionSection,
  isSupported,
  markingGroups,
} from '../../models/classwork_question_section'
import {
  type ClassworkMarkingItemRef,
  type ClassworkQuestion,
  imagesOf,
  itemsOf,
} from './classwork_marking_item'
import type { SubmittedQuestionMarking } from './classwork_markings'

/**
 * Where the teacher is: at which student, group of questions and item, and what is known of them.
 * A move forgets what belongs to the place that was left, so that no name stands over another's
 * answer.
 */
export class ClassworkPlace {
  readonly entry: ClassworkMarkingArguments
  /** By question those of the class, by student the student's own. */
  sections: readonly ClassworkQuestionSection[] = []
  /** Among all questions of the sections: the first of the current group. */
  questionIndex = 0
  itemIndex = 0

  // By question
  tasks: readonly ClassworkMarkingDetailTask[] = []
  taskIndex = 0
  answers: readonly ClassworkMarkingAnswer[] = []

  // By student
  students: readonly ClassworkStudentProgress[]
  studentIndex: number
  questions: readonly ClassworkMarkingDetailQuestion[] = []
  /** Students who can't be marked now. Only the teacher goes back to them. */
  readonly passedOver = new Set<QorId>()
  /** Where a submit leads. This place stays in sight until everything there has come. */
  coming: ClassworkPlace | undefined = undefined
  private currentStudentReMark: boolean

  constructor(entry: ClassworkMarkingArguments) {
    const { students, student, question, reMark = false } = entry
    this.entry = entry
    this.students = students
    this.studentIndex = Math.max(
      0,
      students.findIndex(({ stuId }) => stuId === student?.stuId),
    )
    this.currentStudentReMark = reMark
    if (this.byQuestion) this.sections = entry.sections
    this.selectGroupOf(question?.totalSeq)
    makeAutoObservable(this, {
      entry: false,
      sections: observableRef,
      tasks: observableRef,
      answers: observableRef,
      students: observableRef,
      questions: observableRef,
      coming: false,
    })
  }

  get byQuestion(): boolean {
    return this.entry.mode === 'byQuestion'
  }

  // Groups

  get groups(): ReturnType<typeof markingGroups> {
    return this.sections.flatMap(markingGroups)
  }

  get groupPosition(): number {
    const question = this.groups.flat()[this.questionIndex]
    return Math.max(0, this.positionOf(question?.totalSeq))
  }

  get currentGroup(): ReturnType<typeof markingGroups>[number] {
    return this.groups[this.groupPosition] ?? []
  }

  get currentGroupTotalSeqs(): number[] {
    return this.currentGroup.map(({ totalSeq }) => totalSeq)
  }

  // The student

  get task(): ClassworkMarkingDetailTask | undefined {
    return this.tasks[this.taskIndex]
  }

  get student(): { stuId: QorId; stuName: string } {
    const student = this.byQuestion ? this.task : this.students[this.studentIndex]
    return student ?? { stuId: 0, stuName: '' }
  }

  /** The server has a result for everything on the screen. The list may be older than the answers. */
  get isMarked(): boolean {
    if (this.byQuestion && this.isMarkable) return this.savedScores.every(Boolean)
    if (this.byQuestion) return this.task?.hasMarked === true
    return this.currentGroup.length > 0 && this.currentGroup.every((one) => this.isDone(one))
  }

  /** Everything on the screen has an answer for which a result can be saved. */
  get isMarkable(): boolean {
    const items = this.currentMarkingItems
    return items.length > 0 && items.every(({ answer }) => answer && answer.missionId > 0)
  }

  studentQuestion(seq: number): ClassworkMarkingDetailQuestion | undefined {
    return this.questions.find(({ totalSeq }) => totalSeq === seq)
  }

  /** "3/42": students by question, questions by student. */
  get titleProgress(): string {
    if (!this.byQuestion) {
      return `${this.groups.slice(0, this.groupPosition + 1).flat().length}/${this.questions.length}`
    }
    // the count is as old as the screen
    const total = this.tasks.length || (this.currentGroup[0]?.totalCount ?? 0)
    return total === 0 ? '0/0' : `${this.taskIndex + 1}/${total}`
  }

  // Items

  get currentMarkingItems(): ClassworkMarkingItemRef[] {
    return this.currentGroup.flatMap((question, at) =>
      itemsOf(question, this.answerTo(question, at)),
    )
  }

  /** The results of what is on the screen are saved under these. */
  get missionIds(): QorId[] {
    return this.currentMarkingItems.flatMap(({ answer }) => answer?.missionId ?? [])
  }

  get currentMarkingItem(): ClassworkMarkingItemRef | undefined {
    return this.currentMarkingItems[this.itemIndex]
  }

  /** One for each item, as its answer has come. Empty: none. */
  get savedScores(): string[] {
    return this.currentMarkingItems.map(
      ({ answer, itemIndex }) => answer?.itemScores[itemIndex] ?? '',
    )
  }

  get currentQuestionType(): string {
    return this.currentMarkingItem?.question.questionType ?? ''
  }

  get currentAnswerImages(): readonly string[] {
    return this.currentMarkingItem ? imagesOf(this.currentMarkingItem) : []
  }

  // What follows

  /**
   * Where a submit leads, among the students, or by student among the groups: to the neighbour after
   * a correction, else to the next without results. -1: there is none.
   */
  positionAfterSubmit(isCorrection: boolean): number {
    const { byQuestion, taskIndex, groupPosition } = this
    const position = byQuestion ? taskIndex : groupPosition
    const waiting = byQuestion
      ? this.waitingTasks
      : this.groups.map((group) => group.some((one) => isSupported(one) && !this.isDone(one)))
    return waiting.findIndex((waits, at) => at > position && (waits || isCorrection))
  }

  /** Another student who waits, the later ones first. -1: there is none. */
  get nextStudentIndex(): number {
    const { byQuestion, taskIndex, students, studentIndex, passedOver } = this
    const current = byQuestion ? taskIndex : studentIndex
    const waiting = byQuestion
      ? this.waitingTasks
      : students.map(({ stuId, marked }) => !marked && !passedOver.has(stuId))
    return nextOpen(waiting, current, Boolean)
  }

  // Moves

  selectItem(index: number): void {
    this.itemIndex = index
  }

  /** The first group, if none holds that question. */
  selectGroupOf(totalSeq: number | undefined): void {
    const position = Math.max(0, this.positionOf(totalSeq))
    this.questionIndex = this.groups.slice(0, position).flat().length
    this.takeTasks([])
  }

  selectTask(index: number): void {
    this.taskIndex = index
    this.itemIndex = 0
    this.answers = []
  }

  selectStudent(students: readonly ClassworkStudentProgress[], index: number): void {
    this.students = students
    this.studentIndex = index
    this.currentStudentReMark = false
    this.takeQuestions({ sections: [], questions: [], paper: [] })
  }

  /** `move` is done out of sight. */
  prepare(move: (coming: ClassworkPlace) => void): void {
    const coming = new ClassworkPlace(this.entry)
    coming.become(this)
    move(coming)
    this.coming = coming
  }

  /** Student, questions and answers change together. */
  become(other: ClassworkPlace): void {
    const { sections, questionIndex, itemIndex, students, studentIndex, questions } = other
    const { tasks, taskIndex, answers, passedOver, currentStudentReMark } = other
    Object.assign(this, { sections, questionIndex, itemIndex, students, studentIndex, questions })
    Object.assign(this, { tasks, taskIndex, answers, passedOver, currentStudentReMark })
  }

  // What the server has said

  /** Marking goes on at this student, or else at the next who waits. If nobody does, the last is up. */
  takeTasks(tasks: readonly ClassworkMarkingDetailTask[], stuId: QorId = 0): void {
    this.tasks = tasks
    const waiting = this.waitingTasks
    const own = tasks.findIndex((task) => task.stuId === stuId)
    const pending = waiting[own] ? own : nextOpen(waiting, own, Boolean)
    this.selectTask(pending < 0 ? Math.max(0, tasks.length - 1) : pending)
  }

  takeAnswers(answers: readonly ClassworkMarkingAnswer[]): void {
    this.answers = answers
  }

  /** Without `totalSeq`, marking starts at the first question that waits, or else at the last. */
  takeQuestions({ sections, questions }: ClassworkStudentQuestionsResult, totalSeq?: number): void {
    const pending = questions.find(isToMark) ?? questions.at(-1)
    this.sections = sections
    this.questions = questions
    this.selectGroupOf(totalSeq ?? (this.currentStudentReMark ? undefined : pending?.totalSeq))
  }

  /** What is on the screen shows its results without another request. */
  takeSubmitted(submitted: readonly SubmittedQuestionMarking[]): void {
    const recordOf = (answer: ClassworkMarkingAnswer) =>
      submitted.find((one) => one.answer === answer)?.record
    const saved = (answer: ClassworkMarkingAnswer): ClassworkMarkingAnswer => {
      const record = recordOf(answer)
      if (!record) return answer
      return { ...answer, itemScores: record.itemScores, tchMarkingDataUrl: record.markingDataUrl }
    }
    this.answers = this.answers.map(saved)
    this.tasks = this.tasks.map((one) => (one === this.task ? { ...one, hasMarked: true } : one))
    this.questions = this.questions.map((one) => {
      const correctFlag = recordOf(one.answer)?.correctFlag
      return correctFlag ? { ...one, marked: true, correctFlag, answer: saved(one.answer) } : one
    })
  }

  private get waitingTasks(): boolean[] {
    return this.tasks.map(({ stuId, hasMarked }) => !hasMarked && !this.passedOver.has(stuId))
  }

  private isDone({ totalSeq }: ClassworkQuestion): boolean {
    return this.studentQuestion(totalSeq)?.marked === true
  }

  private positionOf(seq: number | undefined): number {
    return this.groups.findIndex((group) => group.some(({ totalSeq }) => totalSeq === seq))
  }

  /**
   * By its number, or else by its place in the group, unless that answer belongs to another question
   * there. Some schools number the answers of each group from 1, or all alike.
   */
  private answerTo(question: ClassworkQuestion, at: number): ClassworkMarkingAnswer | undefined {
    if (!this.byQuestion) return this.studentQuestion(question.totalSeq)?.answer
    const { answers, currentGroupTotalSeqs: seqs } = this
    const numbered = (seq: number) => {
      const [found, another] = answers.filter(({ totalSeq }) => totalSeq === seq)
      return another ? undefined : found
    }
    const fromOne = seqs.map((_, index) => index + 1)
    const numbers = [seqs, fromOne].find((all) => all.every(numbered)) ?? seqs
    const placed = answers[at]
    const isOthers = numbers.some((seq) => numbered(seq) === placed)
    return numbered(numbers[at] ?? 0) ?? (isOthers ? undefined : placed)
  }
}
