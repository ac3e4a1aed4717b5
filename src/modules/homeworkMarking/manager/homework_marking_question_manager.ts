import { makeAutoObservable } from 'mobx'
import { sumScores } from '../../../common/format/exact_numbers'
import type { QorId } from '../../../json/qor_json'
import { nextOpen } from '../../../marking/flow/next_open'
import { done, type QorAnswer } from '../../../net/ask'
import type { QuestionModel, StuInfoModel } from '../models/homework_detail_model'
import type {
  HomeworkAnswerPlace,
  HomeworkMarkingStuQuestionInfoModel,
} from '../models/homework_marking_stu_question_info_model'
import type { HomeworkMarkingSetting } from '../settings/homework_marking_setting'
import { HomeworkMarkingSettingDB } from '../settings/homework_marking_setting_db'
import type { HomeworkMarkingRequests, HomeworkMarkingWork } from './homework_marking_requests'

export interface MarkedQuestion extends QuestionModel {
  /** None by student. */
  markingSetting: HomeworkMarkingSetting | undefined
}

/** Several may have one name, or no questions. */
export interface MarkedSection {
  readonly name: string
  readonly questions: readonly MarkedQuestion[]
}

export interface MarkedStudent extends StuInfoModel {
  markingSetting: HomeworkMarkingSetting
  /** No answer is left to mark. An online rate, which belongs to `marked`, may not be known yet. */
  isDone: boolean
}

/** Where marking begins. */
export interface HomeworkMarkingStart {
  questionSeq: number | undefined
  stuList: readonly StuInfoModel[]
  stuId: QorId | undefined
}

interface Loaded {
  sections: MarkedSection[]
  students: MarkedStudent[]
}

/** The questions of a homework and, by student, its students: which is current, and their settings. */
export class HomeworkMarkingQuestionManager {
  readonly work: HomeworkMarkingWork
  sections: MarkedSection[] = []
  currentQuestionSeq = -1
  stuList: MarkedStudent[] = []
  currentStuIndex = -1
  private readonly requests: HomeworkMarkingRequests

  constructor(work: HomeworkMarkingWork, requests: HomeworkMarkingRequests) {
    this.work = work
    this.requests = requests
    makeAutoObservable<HomeworkMarkingQuestionManager, 'requests'>(this, {
      work: false,
      requests: false,
    })
  }

  /** Changes nothing: `initManager` takes the value. */
  async loadDataFromAPI(stuList: readonly StuInfoModel[]): Promise<QorAnswer<Loaded>> {
    const reply = await this.requests.sections()
    if (reply.status !== 'done') return reply
    const { homeworkId } = this.work
    const db = HomeworkMarkingSettingDB.instance
    const withSetting = async (question: QuestionModel) => ({
      ...question,
      markingSetting: this.isByPerson
        ? undefined
        : await db.querySettingWithQuestion(homeworkId, question.totalSeq),
    })
    const sections = reply.value.map(async ({ name, questions }) => ({
      name,
      questions: await Promise.all(questions.map(withSetting)),
    }))
    const students = await this.withSettings(this.isByPerson ? stuList : [])
    return done({ sections: await Promise.all(sections), students })
  }

  private withSettings(students: readonly StuInfoModel[]): Promise<MarkedStudent[]> {
    const { homeworkId } = this.work
    const db = HomeworkMarkingSettingDB.instance
    const withSetting = async (student: StuInfoModel) => ({
      ...student,
      isDone: student.marked,
      markingSetting: await db.querySettingWithStudent(homeworkId, student.stuId),
    })
    return Promise.all(students.map(withSetting))
  }

  initManager({ sections, students }: Loaded, { questionSeq, stuId }: HomeworkMarkingStart): void {
    this.sections = sections
    const { questions } = this
    const given = questions.find(({ totalSeq }) => totalSeq === questionSeq)
    const open = questions.find(isStillToMark)
    const first = this.work.markingMode === 'exception' ? (open ?? given) : (given ?? open)
    this.currentQuestionSeq = (first ?? questions[0])?.totalSeq ?? -1
    this.takeStudents(students, stuId)
  }

  private takeStudents(students: MarkedStudent[], stuId: QorId | undefined): void {
    this.stuList = students
    this.currentStuIndex = Math.max(
      0,
      students.findIndex((student) => student.stuId === stuId),
    )
  }

  /** Section after section. */
  get questions(): MarkedQuestion[] {
    return this.sections.flatMap(({ questions }) => questions)
  }

  get isByPerson(): boolean {
    return this.work.markingMode === 'byPerson'
  }

  getCurrentQuestion(): MarkedQuestion | undefined {
    return this.questions[this.currentQuestionIndex]
  }

  getCurrentStu(): MarkedStudent | undefined {
    return this.stuList[this.currentStuIndex]
  }

  getCurrentSetting(): HomeworkMarkingSetting | undefined {
    return (this.getCurrentStu() ?? this.getCurrentQuestion())?.markingSetting
  }

  changeSetting(setting: HomeworkMarkingSetting): void {
    const owner = this.getCurrentStu() ?? this.getCurrentQuestion()
    if (!owner) return
    owner.markingSetting = setting
    if (this.isByPerson) HomeworkMarkingSettingDB.instance.updateSettingPerson(setting)
    else HomeworkMarkingSettingDB.instance.updateSetting(setting)
  }

  notifyCurrentQuestionSeq(totalSeq: number): void {
    this.currentQuestionSeq = totalSeq
  }

  notifyCurrentStu(index: number): void {
    this.currentStuIndex = index
  }

  /** The question or, by student, the student by which an answer was up. */
  choose({ totalSeq, stuId }: HomeworkAnswerPlace): void {
    if (this.isByPerson) this.notifyCurrentStu(this.stuList.findIndex((one) => one.stuId === stuId))
    else this.notifyCurrentQuestionSeq(totalSeq)
  }

  /** What can be chosen. By student, that is what the student has answered. */
  sectionsWith(answers: readonly HomeworkMarkingStuQuestionInfoModel[]): readonly MarkedSection[] {
    if (!this.isByPerson) return this.sections
    const answered = new Set(answers.map(({ record }) => record.totalSeq))
    return this.sections
      .map(({ name, questions }) => ({
        name,
        questions: questions.filter(({ totalSeq }) => answered.has(totalSeq)),
      }))
      .filter(({ questions }) => questions.length > 0)
  }

  /** The next that has answers to mark. Those before are not offered again. */
  get nextQuestion(): MarkedQuestion | undefined {
    return this.questions.slice(this.currentQuestionIndex + 1).find(isStillToMark)
  }

  /**
   * The next student with unmarked answers, from the start again if need be; after a correction
   * simply the next. Undefined: everybody is marked.
   */
  studentAfter(isCorrection: boolean): number | undefined {
    const { stuList, currentStuIndex: at } = this
    if (isCorrection && at + 1 < stuList.length) return at + 1
    const next = nextOpen(stuList, at, ({ isDone }) => !isDone)
    return next < 0 ? undefined : next
  }

  /**
   * By student: whether somebody has handed in, or handed in again, since the list was loaded. The
   * students are then those of now, the same one current.
   */
  async checkNewStudents(): Promise<QorAnswer<boolean>> {
    const { stuId } = this.getCurrentStu() ?? {}
    const reply = await this.requests.students()
    if (reply.status !== 'done') return reply
    // the reply may not show yet what was saved last
    const isOpen = (one: StuInfoModel) => !one.marked && one.stuId !== stuId
    if (!reply.value.some(isOpen)) return done(false)
    const students = await this.withSettings(reply.value)
    // nor what was added up here, which stays in the record
    for (const student of students) {
      const { marked, stuScore } =
        this.stuList.find((one) => one.stuId === student.stuId) ?? student
      if (marked) Object.assign(student, { marked, stuScore })
    }
    this.takeStudents(students, stuId)
    return done(true)
  }

  /** How many answers of the current question were marked for others. */
  get assistCount(): number {
    const { markedCount = 0, totalCount = 0 } = this.getCurrentQuestion() ?? {}
    return Math.max(0, markedCount - totalCount)
  }

  /** So many more answers to the current question have a result, or fewer. */
  countMarked(answers: number): void {
    const question = this.getCurrentQuestion()
    if (question) question.markedCount += answers
  }

  /** Whether the current student, with these answers, has any left to mark. */
  noteProgress(answers: readonly HomeworkMarkingStuQuestionInfoModel[]): void {
    const student = this.getCurrentStu()
    if (student) student.isDone = answers.every(({ savedScore }) => savedScore !== '')
  }

  /**
   * How far the current student is, from all their answers. The total has no verdicts, and an online
   * rate is the server's.
   */
  addUp(answers: readonly HomeworkMarkingStuQuestionInfoModel[], isOnlineHomework: boolean): void {
    this.noteProgress(answers)
    const student = this.getCurrentStu()
    if (!student || isOnlineHomework) return
    student.marked = student.isDone
    student.stuScore = Number(sumScores(answers.map((one) => one.fullScore && one.savedScore)))
  }

  private get currentQuestionIndex(): number {
    return this.questions.findIndex(({ totalSeq }) => totalSeq === this.currentQuestionSeq)
  }
}

function isStillToMark({ markedCount, totalCount }: QuestionModel): boolean {
  return markedCount < totalCount
}
