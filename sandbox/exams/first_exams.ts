// `teacher` has 45 exams of this semester to mark on the screen, and three on paper. She leads
// 初二数学…月考, which is marked class by class; 初二英语 Unit 8 单元检测, where no class is open yet and the
// machine can mark three question types; 初三数学区联考, whose scores the education bureau holds back;
// and the joint exam. The 联考 has nobody who could decide about a problem paper, and its last question is
// written up to the edge of a narrow crop. `manager` sees every exam of the school.

import { type Account, onDuty } from '../school/account'
import type { FirstSchool } from '../school/first_school'
import type { Classorg } from '../school/school'
import { semesterStart } from '../school/school_years'
import type { Paper, Question } from '../sheets/paper'
import {
  blanks,
  calculations,
  equation,
  factors,
  roadWorks,
  straightLine,
} from '../sheets/questions/math_questions'
import type { Sheets } from '../sheets/sheets'
import { EarlierWork } from './earlier_work'
import { classOf, groupsOf, ordinaryExam, wholeClass } from './exam_builder'
import { ExamPaper } from './exam_paper'
import type { ClassStatus, ExamClass, ExamPlan } from './exam_plan'
import { IdSource } from './id_source'
import { jointExam } from './joint_exam'
import { literacyExam, type LiteracyStaff } from './literacy_exam'
import { englishQuestions } from './machine/english_questions'
import { schoolMorning, schoolMonth } from './school_time'
import type { Script } from './script'

const day = 24 * 3600_000
const onlineExams = 45
/** Its place among them. */
const publishedUnionExam = 16
/** Eight questions with choices stand before them on every sheet. */
const firstWritten = 9
const questions = [...blanks, equation, straightLine, ...calculations, roadWorks]
const series = ['初二数学周测', '初三数学周测', '初二数学课堂小测', '初三数学课堂小测']

/** The exams with which every start begins: one with every kind of work, and those of a semester. */
export class FirstExams {
  readonly papers: ExamPaper[] = []
  private readonly people: FirstSchool
  private readonly sheets: Sheets
  private readonly now = Date.now()
  private readonly begin = semesterStart(this.now)

  constructor(people: FirstSchool, sheets: Sheets) {
    this.people = people
    this.sheets = sheets
    this.addLiteracyExam()
    this.addMonthlyExams()
    this.addUnionExam()
    this.addEnglishExam()
    this.addDistrictExam()
    this.addJointExam()
    for (let back = this.papers.length; back < onlineExams; back++) this.addTest(back)
    for (const [at, title] of [
      '初二数学书写规范测评',
      '初二数学基础过关',
      '初三数学一诊模拟',
    ].entries()) {
      this.addOnPaper(title, 3 + at * 9)
    }
  }

  private addLiteracyExam(): void {
    const staff: LiteracyStaff = {
      teachers: [
        this.people.account('teacher'),
        this.people.account('md_j02_math_1'),
        this.people.account('md_j02_english_2'),
      ],
      leader: this.people.account('md_j02_chinese_2'),
      reviewer: this.people.account('md_j02_physics_2'),
    }
    const classorgs = ['(2)班', '(3)班', '(4)班'].map((name) => this.classorg('J02', name))
    this.papers.push(literacyExam(this.sheets, classorgs, staff, this.timeOf(0)))
  }

  private addJointExam(): void {
    const classorgs = this.people.classorgs.filter(({ gradeCode }) => gradeCode === 'J02')
    const startTime = this.timeOf(this.papers.length)
    this.papers.push(
      jointExam(this.sheets, classorgs, (name) => this.people.account(name), startTime),
    )
  }

  /** Each class stands somewhere else. The demo account leads the first exam, not the second. */
  private addMonthlyExams(): void {
    const second = this.classes('J02', {
      '(1)班': 'SCOREPUBLISHED',
      '(2)班': 'FINISHED',
      '(3)班': 'MARKINGPROCESS',
      '(4)班': 'MARKINGPROCESS',
    })
    const third = this.classes('J03', {
      '(1)班': 'MARKINGPROCESS',
      '(2)班': 'MARKINGSETTING',
      '(3)班': 'FINISHED',
    })
    const late = this.classorg('J03', '(4)班')
    third.push({ ...classOf(late, [], 'MARKINGSETTING'), notScanned: late.students.length })
    const month = schoolMonth(this.timeOf(1))
    const facts = { examType: 'MONTHLY' }
    this.add(`初二数学${month}月月考`, 1, second, questions, {
      ...facts,
      subjectLeader: this.people.account('teacher'),
      combinedExams: [`初二${month}月月考总分`],
      helper: this.people.account('md_j02_math_1'),
    })
    this.add(`初三数学${month}月月考`, 2, third, questions.slice(2), {
      ...facts,
      subjectLeader: this.people.account('md_j03_math_2'),
    })
  }

  /** Several schools share it, and nobody here decides about problem papers. */
  private addUnionExam(): void {
    const classes = this.classes('J02', {
      '(1)班': 'MARKINGPROCESS',
      '(2)班': 'MARKINGPROCESS',
      '(3)班': 'MARKINGPROCESS',
      '(4)班': 'MARKINGPROCESS',
    })
    const facts = { isUnion: true, examType: 'MIDTERM', distributeWay: 'BY_QUESTION' } as const
    this.add('初二数学期中联考', 3, classes, [...questions.slice(3, 6), factors], facts)
  }

  /** The machine can mark it, and marking has begun in no class. */
  private addEnglishExam(): void {
    const classes = ['(1)班', '(2)班', '(3)班', '(4)班'].map((name, at) => {
      const classorg = this.classorg('J02', name)
      const notScanned = [0, 2, 0, classorg.students.length][at] ?? 0
      const scanned = classorg.students.slice(notScanned)
      return { ...classOf(classorg, scanned, 'MARKINGSETTING'), notScanned }
    })
    this.add('初二英语 Unit 8 单元检测', this.papers.length, classes, englishQuestions, {
      subjectCodes: ['ENGLISH'],
      subjectName: '英语',
      subjectLeader: this.people.account('teacher'),
      machineTypes: ['FILLBLANK', 'SHORTANSWER', 'ECOMPOSITION'],
    })
  }

  /** It is over, but the education bureau has not released its scores. */
  private addDistrictExam(): void {
    const classes = this.classes('J03', { '(1)班': 'FINISHED', '(2)班': 'FINISHED' })
    for (const one of classes) one.publishedTo = []
    this.add('初三数学区联考', this.papers.length, classes, questions.slice(3, 6), {
      isUnion: true,
      distributeWay: 'BY_QUESTION',
      subjectLeader: this.people.account('teacher'),
    })
  }

  private addTest(back: number): void {
    const name = series[back % series.length] ?? ''
    const status = back < 9 ? 'MARKINGPROCESS' : back < 13 ? 'FINISHED' : 'SCOREPUBLISHED'
    const round = Math.ceil((onlineExams - back) / series.length)
    // those whose scores are added up were written by one class
    const classes = name.startsWith('初二')
      ? this.classes('J02', { [round % 2 === 0 ? '(3)班' : '(4)班']: status })
      : this.classes('J03', { '(1)班': status })
    const isUnion = back === publishedUnionExam
    const title = isUnion ? '初二数学区域联考' : `${name}（${round}）`
    const combinedExams = round <= 6 ? [`${name.slice(0, 2)}阶段总评（${round}）`] : []
    const chosen = [0, 3, 5].map((step) => questions[(back + step) % questions.length] ?? equation)
    this.add(title, back, classes, chosen, {
      subjectLeader: this.people.account('teacher'),
      isUnion,
      combinedExams,
    })
  }

  private addOnPaper(title: string, back: number): void {
    const grade = title.startsWith('初二') ? 'J02' : 'J03'
    const classes = this.classes(grade, { '(1)班': 'MARKINGPROCESS', '(2)班': 'MARKINGPROCESS' })
    this.add(title, back, classes, [equation], {
      isScanned: false,
      subjectLeader: this.people.account('teacher'),
    })
  }

  /** `back`: how many exams lie between this one and today. */
  private add(
    title: string,
    back: number,
    classes: ExamClass[],
    asked: readonly Question[],
    { helper, ...facts }: Partial<ExamPlan> & { helper?: Account },
  ): void {
    const id = 52_001 + this.papers.length
    const ids = new IdSource(id * 1_000_000)
    const numbered = asked.map((question, at) => ({
      ...question,
      seqName: String(at + firstWritten),
    }))
    const sheet: Paper = { id: String(id), title, boxes: numbered.map((question) => [question]) }
    this.sheets.add(sheet)
    const groups = groupsOf(sheet, ids)
    for (const group of groups) group.isUploaded = facts.isScanned !== false
    const startTime = this.timeOf(back)
    const teachers = new Map(
      classes.map(({ classorg }) => [classorg.id, this.mathTeacher(classorg)]),
    )
    const markers = [...new Set(teachers.values())]
    const plan = ordinaryExam({ id, sheet, classes, groups, startTime, ...facts }, markers)
    const work = new EarlierWork(this.sheets, startTime + day)
    const paper = new ExamPaper(plan, {
      ids,
      markersOf: (_group, { at, classId }) => {
        const isByClass = plan.distributeWay === 'BY_CLASS'
        const marker = isByClass ? teachers.get(classId) : markers[at % markers.length]
        return marker ? [marker] : []
      },
      begin: (scripts) => {
        markSome(work, scripts)
        if (helper) reportSome(work, scripts, helper)
      },
    })
    this.papers.push(paper)
  }

  /** Every other day, or closer together while the semester is young. */
  private timeOf(back: number): number {
    const step = Math.min(2 * day, (this.now - this.begin) / (onlineExams + 1))
    const morning = schoolMorning(this.now - (back + 1) * step)
    return Math.min(this.now, Math.max(this.begin, morning))
  }

  private classes(gradeCode: string, statuses: Record<string, ClassStatus>): ExamClass[] {
    return Object.entries(statuses).map(([name, status]) =>
      wholeClass(this.classorg(gradeCode, name), status),
    )
  }

  private classorg(gradeCode: string, name: string): Classorg {
    const found = this.people.classorgs.find(
      (one) => one.gradeCode === gradeCode && one.name === name,
    )
    if (!found) throw new Error(`no class ${gradeCode} ${name}`)
    return found
  }

  private mathTeacher(classorg: Classorg): Account {
    const [found] = onDuty(
      this.people.accounts,
      classorg,
      (duty) => duty.subjectCode === 'MATH' && duty.position === 'COURSETEACHER',
    )
    if (!found) throw new Error(`nobody teaches maths in ${classorg.gradeCode} ${classorg.name}`)
    return found
  }
}

/** Finished classes are marked to the end, the others in part. */
function markSome(work: EarlierWork, scripts: Script[]): void {
  for (const { missions, examClass, student, isOpen } of scripts) {
    const isFinished = examClass.status !== 'MARKINGPROCESS'
    const place = examClass.students.indexOf(student)
    if (!isOpen || !(isFinished || place < examClass.students.length / 6)) continue
    for (const mission of missions) work.mark(mission, mission.assignee)
  }
}

/** A colleague who helped has found a problem paper in each class that is being marked. */
function reportSome(work: EarlierWork, scripts: Script[], helper: Account): void {
  for (const examClass of new Set(scripts.map((script) => script.examClass))) {
    const found = scripts.find(({ student }) => student === examClass.students.at(-1))
    const [mission] = found?.missions ?? []
    if (mission && examClass.status === 'MARKINGPROCESS') work.report(mission, helper, 3)
  }
}
