/*
 * Turns the plans of ordinary, last semester's and holiday homework into homework with classes,
 * periods and modules, all dated from the moment of the start. The constructor does everything in
 * one pass: it runs the plans through add, which finds the classes and their teachers and makes
 * the modules. Each module gets a callback that plays its past. Ids follow from the order of the
 * plans, so that order matters.
 */
import { schoolMorning } from '../exams/school_time'
import { type Account, onDuty } from '../school/account'
import type { FirstSchool } from '../school/first_school'
import type { Classorg } from '../school/school'
import { semesterStart } from '../school/school_years'
import { EarlierHandIns } from './earlier_hand_ins'
import {
  holidayTasks,
  lastSemestersHomework,
  ordinaryHomework,
  type Days,
  type HomeworkFacts,
} from './first_homework_plans'
import type { HolidayTask, Homework } from './homework'
import {
  HomeworkModule,
  idsPerModule,
  type HomeworkClass,
  type ModulePlan,
} from './homework_module'

const hour = 3600_000
const day = 24 * hour

/** The homework with which every start begins. Its students' work is made when it is looked at. */
export class FirstHomework {
  readonly homework: Homework[] = []
  readonly holidayTasks: HolidayTask[] = []
  private readonly school: FirstSchool
  /**
   * Read once, so that periods and histories refer to the same moment, even when a history is
   * played later.
   */
  private readonly now = Date.now()
  /**
   * Raised before each plan, which keeps idsPerModule numbers for each module. The plan's id also
   * seeds the chance in EarlierHandIns, so a module inserted before others changes their made-up
   * past too.
   */
  private moduleId = 1846302517750000000n

  constructor(school: FirstSchool) {
    this.school = school
    const semester = semesterStart(this.now)
    for (const facts of ordinaryHomework) {
      // on a semester's first day too, they all belong to it
      const createdAt = Math.max(semester, this.now - (this.homework.length + 1) * day)
      // The third homework is dated three days back, or at the semester's start if that is later.
      this.add(facts, this.now, createdAt)
    }
    // Here the days of a plan count from the semester's start instead of from today.
    for (const facts of lastSemestersHomework) this.add(facts, semester, semester - 90 * day)
    for (const { name, days, topics } of holidayTasks) {
      const task = {
        id: 1846302517743000001n + BigInt(this.holidayTasks.length),
        name,
        school: this.school.account('teacher').job.school,
        gradeCode: 'J02',
        ...periodOf(days, this.now),
      }
      this.holidayTasks.push(task)
      // The task goes along with each topic and makes HOLIDAY_TASK its source unless the facts
      // name another.
      for (const facts of topics) this.add(facts, this.now, task.start, task)
    }
  }

  private add(
    facts: HomeworkFacts,
    today: number,
    createdAt: number,
    holidayTask?: HolidayTask,
  ): void {
    const { name, type = 'FREELY', subjectCode = 'MATH', allowsReopening = true } = facts
    const classes = this.classes(facts.given, subjectCode)
    const [first] = classes
    // School and grade are taken from the first class below, so an empty list has to stop here.
    if (!first) throw new Error(`${name} is given to nobody`)
    const unified = facts.unified && {
      ...facts.unified,
      markers: ['teacher', 'md_j02_math_1', 'md_j03_math_2'].map((one) => this.school.account(one)),
    }
    const modules = facts.modules.map((own) => {
      // A module's own days go before those of the homework. An unpublished one gets no period,
      // and without a period no past is played.
      const days: Days = own.days ?? facts.days
      const plan: ModulePlan = {
        id: (this.moduleId += idsPerModule),
        type: own.type ?? type,
        classes,
        period: days === 'unpublished' ? undefined : periodOf(days, today),
        questions: own.questions ?? [],
        allowsLate: own.allowsLate ?? true,
        isPersonal: own.isPersonal ?? false,
        markingStatus: own.markingStatus ?? 'MARKING',
        unified,
      }
      // The facts of the module serve as its Past. The real start is passed and not `today`, so
      // last semester's modules can play through to their end.
      return new HomeworkModule(plan, (module) => new EarlierHandIns(module, this.now).play(own))
    })
    this.homework.push({
      id: 1846302517742000001n + BigInt(this.homework.length),
      name,
      type,
      source: facts.source ?? (holidayTask ? 'HOLIDAY_TASK' : 'TEACHER'),
      holidayTask,
      studyType: facts.studyType ?? 'VIDEO',
      videoType: facts.videoType ?? 'VOD',
      school: first.classorg.school,
      gradeCode: first.classorg.gradeCode,
      subjectCode,
      classes,
      createdAt,
      allowsReopening,
      modules,
    })
  }

  private classes(given: HomeworkFacts['given'], subjectCode: string): HomeworkClass[] {
    const teacher = this.school.account('teacher')
    // Goes through all jobs of the teacher, whereas a whole grade is limited to the school of the
    // teacher's `job`.
    const own = (gradeCode: string) =>
      teacher.jobs
        .flatMap(({ duties }) => duties)
        .filter((duty) => duty.position === 'COURSETEACHER' && duty.gradeCode === gradeCode)
        .map(({ classorg }) => classorg)
    if (given === 'club') return club(own('J02')).map((classorg) => ({ classorg, teacher }))
    const classorgs =
      given === 'grade'
        ? this.school.classorgs.filter(
            (one) => one.school === teacher.job.school && one.gradeCode === 'J02',
          )
        : own(given === 'third' ? 'J03' : given === 'qinghe' ? 'J01' : 'J02')
    // A whole grade can include classes that this teacher does not teach, so the teacher is looked
    // up for each class.
    return classorgs.map((classorg) => ({
      classorg,
      teacher: this.teacherOf(classorg, subjectCode),
    }))
  }

  private teacherOf(classorg: Classorg, subjectCode: string): Account {
    const [found] = onDuty(
      this.school.accounts,
      classorg,
      (duty) => duty.subjectCode === subjectCode,
    )
    if (!found) throw new Error(`nobody teaches ${subjectCode} in ${classorg.id}`)
    return found
  }
}

/** From half past eight on its first day to ten at night on its last. */
function periodOf([first, last]: readonly [number, number], today: number) {
  const morning = schoolMorning(today)
  // Half past eight plus 13.5 hours is ten at night: [-3, 0] starts three days ago and ends this
  // evening.
  return { start: morning + first * day, end: morning + last * day + 13.5 * hour }
}

/** 48 students of several classes who are taught together. */
function club(classorgs: Classorg[]): Classorg[] {
  // Two classes of at least 24 students give the 48.
  const students = classorgs.flatMap((one) => one.students.slice(0, 24))
  const name = '数学思维拓展班（周三选修）'
  // A copy of the first class lends its school and grade, and the class itself stays unchanged.
  // Without classes the result is empty, and add then throws.
  return classorgs
    .slice(0, 1)
    .map((one) => ({ ...one, id: 31099, name, students, monitors: new Map() }))
}
