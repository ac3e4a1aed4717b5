// At 明德中学, 初一 also has (5)班 with 60 students, 启航班 with 100, an empty (7)班, and a class of the
// coming year, which staff see in summer. `md_j01_english_1` heads (2)班 and (5)班.

import { randomUUID } from 'node:crypto'
import { type Account, type Duty, type Job, onDuty } from './account'
import { studentName, teacherName } from './names'
import { hashPassword } from './password'
import { courseCode, subjectNames, type Classorg, type Course, type School } from './school'

export const demoPassword = 'Lumora.2026'

/** In which grades a subject is taught, in the order of the timetable. */
const lessons: { subject: string; grades: string; inactive?: boolean }[] = [
  { subject: 'CHINESE', grades: 'P05 P06 J01 J02 J03' },
  { subject: 'MATH', grades: 'P05 P06 J01 J02 J03 S01' },
  { subject: 'ENGLISH', grades: 'P05 P06 J01 J02 J03' },
  { subject: 'PHYSICS', grades: 'J02 J03' },
  { subject: 'CHEMISTRY', grades: 'J03' },
  { subject: 'POLITICS', grades: 'P05 P06 J01 J02 J03' },
  { subject: 'HISTORY', grades: 'J01 J02 J03' },
  { subject: 'GEOGRAPHY', grades: 'J01 J02' },
  { subject: 'BIOLOGY', grades: 'J01 J02' },
  { subject: 'SCIENCE', grades: 'P05 P06' },
  { subject: 'CALLIGRAPHY', grades: 'P06 J01', inactive: true },
]

/** The people and classes with which every start begins. */
export class FirstSchool {
  /**
   * Schools are compared by identity, not by id, so pass on these very objects.
   */
  private readonly mingde: School = {
    id: 3107,
    name: '云澜市明德中学',
    typeCode: 'JUNIOR',
    district: { id: '990102', name: '青禾区' },
    zoneId: 12,
  }
  private readonly qinghe: School = {
    id: 1846302517740503041n,
    name: '云澜市青禾实验学校',
    typeCode: 'NINE_YEAR',
    district: { id: '990102', name: '青禾区' },
  }
  /**
   * The senior school is not listed here, so the platform's staff, whose jobs are made from this
   * list, have none there.
   */
  readonly schools = [this.mingde, this.qinghe]
  readonly classorgs: Classorg[] = []
  readonly courses: Course[] = []
  readonly accounts: Account[] = []

  // neighbouring ids above 2^53: rounded to a double they would all be the same person
  private nextPerson = 1846302517740510001n
  /**
   * Hashed once and given to each account that `add` makes.
   */
  private readonly password = hashPassword(demoPassword)

  /**
   * The order matters. Ids, phone numbers and generated names come from running counts, so moving
   * a step changes them for everybody after it. Named accounts come before the colleagues, so that
   * the lessons and head posts they hold are not filled twice.
   */
  constructor() {
    for (const grade of ['J01', 'J02', 'J03']) this.addGrade(this.mingde, grade, 4, 38)
    for (const grade of ['P05', 'P06', 'J01']) this.addGrade(this.qinghe, grade, 2, 32)
    this.numberTransfers()
    this.addNamedAccounts()
    for (const classorg of this.classorgs) this.addColleagues(classorg)
    this.addGuardedAccount()
    this.addFurtherClasses()
    this.addSeniorSchool()
  }

  /** A school apart from the others, whose one teacher has more students than a group holds. */
  private addSeniorSchool(): void {
    // The copy is a new object, so comparisons with the school it was copied from fail, as they
    // should for a separate school.
    const school = { ...this.qinghe, id: 3109, name: '云澜市望湖高级中学', typeCode: 'SENIOR' }
    const duties = [1, 2, 3, 4, 5, 6].map((number) =>
      duty('COURSETEACHER', 'MATH', this.addClass(school, 'S01', number, 35)),
    )
    // Only MATH lists S01, so this adds a single course.
    this.addCourses(school, 'S01')
    this.add('manyclasses', '顾清和', [{ school, roles: ['TEACHER'], duties }])
  }

  /** First-year classes of unusual sizes, which have no exams or homework yet. */
  private addFurtherClasses(): void {
    // Goes round `addGrade`, which would add the courses of J01 a second time.
    const add = (number: number, size: number, facts: Partial<Classorg> = {}) =>
      this.addClass(this.mingde, 'J01', number, size, facts)
    const fifth = add(5, 60)
    // Found, not created: (1)班 and (2)班 form pair 1, whose English teacher already exists and
    // heads (2)班.
    const head = this.colleague(this.classorg(this.mingde, 'J01', 2), 'ENGLISH')
    // Must come before `addColleagues(fifth)`, which would otherwise appoint an English teacher of
    // pair 3 and make that one the head.
    head.job.duties.push(
      duty('COURSETEACHER', 'ENGLISH', fifth),
      duty('HEADTEACHER', 'ENGLISH', fifth),
    )
    this.addColleagues(fifth)
    // (6)班 is in pair 3 with (5)班 and shares its teachers except for English. That teacher is
    // created here and becomes the head.
    this.addColleagues(add(6, 100, { nickName: '启航班' }))
    add(7, 0)
    // A second (1)班 in J01. `classorg` still returns the older one, because it takes the first
    // match.
    add(1, 40, { isComing: true })
  }

  private addClass(
    school: School,
    gradeCode: string,
    number: number,
    size: number,
    facts: Partial<Classorg> = {},
  ): Classorg {
    // Counts the classes of all schools together, from 1. The first class gets 31071; the
    // thirteenth, the first of the other school, gets an id ending in 4013.
    const place = BigInt(this.classorgs.length + 1)
    // `facts` are spread last, so they win over the defaults.
    const classorg = {
      id: school === this.mingde ? 31070 + Number(place) : 1846302517740504000n + place,
      school,
      gradeCode,
      name: `(${number})班`,
      students: Array.from({ length: size }, (_, at) => this.student(at + 1)),
      monitors: new Map(),
      ...facts,
    }
    this.classorgs.push(classorg)
    return classorg
  }

  private addGrade(school: School, gradeCode: string, classes: number, size: number): void {
    for (let number = 1; number <= classes; number++) {
      // Makes the sizes differ: from 38, (1)班 gets 37 students and (4)班 gets 34.
      this.addClass(school, gradeCode, number, size - number)
    }
    this.addCourses(school, gradeCode)
  }

  private addCourses(school: School, gradeCode: string): void {
    // `seq` is the place in the whole table, so a grade may have gaps: J01 goes from ENGLISH 3 to
    // POLITICS 6.
    for (const [at, { subject, grades, inactive }] of lessons.entries()) {
      if (!grades.includes(gradeCode)) continue
      this.courses.push({
        school,
        code: courseCode(gradeCode, subject),
        gradeCode,
        subjectCode: subject,
        name: subjectNames[subject] ?? '',
        seq: at + 1,
        active: inactive !== true,
      })
    }
  }

  private student(number: number): Classorg['students'][number] {
    const id = this.nextPerson++
    // The last four digits of the id: the first student gets 1, hence `stu1` and 0001. Usernames
    // stay distinct while fewer than 10000 ids are drawn.
    const place = Number(id % 10000n)
    const digits = String(place).padStart(4, '0')
    // Gaps are spread by place: 3 has a phone, 4 has neither a phone nor a city number, and 12 has
    // a phone but no city number.
    return {
      id,
      username: `stu${place}`,
      name: studentName(place),
      stuNo: String(number).padStart(2, '0'),
      phoneNumber: place % 3 === 0 ? `1290002${digits}` : '',
      schoolRegNo: `3107${digits}`,
      cityRegNo: place % 4 === 0 ? '' : `990102${digits}`,
    }
  }

  /** Four came to 初二(4)班 from other schools: three keep their long numbers, one has none yet. */
  private numberTransfers(): void {
    // The last J02 class added is (4)班 of the first school, the only one with that grade.
    const { students = [] } = this.classorgs.findLast(({ gradeCode }) => gradeCode === 'J02') ?? {}
    for (const [at, student] of students.slice(-4).entries()) {
      // There are three endings for four students, so the last gets an empty number. They are out
      // of order, so sorting by number differs from the list's order.
      const ending = ['03', '01', '02'][at]
      student.stuNo = ending ? `990102202409010000${ending}` : ''
    }
  }

  private addNamedAccounts(): void {
    const teaching = (subjectCode: string, ...classes: Classorg[]): Duty[] =>
      classes.map((classorg) => duty('COURSETEACHER', subjectCode, classorg))
    const second = this.classorg(this.mingde, 'J02', 3)
    // Works at two schools with different roles and classes, and starts in the first job with its
    // first role.
    this.add('teacher', '林晓岚', [
      {
        school: this.mingde,
        roles: ['TEACHER', 'GRADELEADER'],
        duties: [
          ...teaching(
            'MATH',
            second,
            this.classorg(this.mingde, 'J02', 4),
            this.classorg(this.mingde, 'J03', 1),
          ),
          duty('HEADTEACHER', 'MATH', second),
          duty('LESSONLEADER', 'MATH', second),
        ],
      },
      {
        school: this.qinghe,
        roles: ['TEACHER'],
        duties: teaching(
          'MATH',
          this.classorg(this.qinghe, 'P06', 1),
          this.classorg(this.qinghe, 'J01', 2),
        ),
      },
    ])
    const teacher = (username: string, name: string, subjectCode: string, grade: string) =>
      this.add(username, name, [
        {
          school: this.mingde,
          roles: ['TEACHER'],
          duties: teaching(subjectCode, this.classorg(this.mingde, grade, 1)),
        },
      ])
    const withoutPhone = teacher('nophone', '周文静', 'CHINESE', 'J01')
    // `add` gives everyone a number, so it is cleared afterwards.
    withoutPhone.phoneNumber = ''
    // With this post taken, `addColleagues` appoints no other head for the class.
    withoutPhone.job.duties.push(
      duty('HEADTEACHER', 'CHINESE', this.classorg(this.mingde, 'J01', 1)),
    )
    teacher('newpassword', '吴桐', 'ENGLISH', 'J02').mustChangePassword = true
    teacher('policy', '郑海燕', 'PHYSICS', 'J03').mustAcceptPolicy = true
    teacher('leaving', '许建国', 'HISTORY', 'J03').cancellation = { token: randomUUID() }
    // Both staff accounts hold these same job objects. Without roles, their `role` is empty.
    const staff = this.schools.map((school): Job => ({ school, roles: [], duties: [] }))
    this.add('operator', '何俊峰', staff, 'OPERATION_SPECIALIST').videoAuditor = true
    this.add('manager', '沈若岚', staff, 'MANAGEMENT_SPECIALIST')
  }

  /**
   * Runs after the colleagues, so the class already has a science teacher and this account is an
   * additional one.
   */
  private addGuardedAccount(): void {
    const duties = [duty('COURSETEACHER', 'SCIENCE', this.classorg(this.qinghe, 'P05', 2))]
    const account = this.add('newdevice', '韩雪松', [
      { school: this.qinghe, roles: ['TEACHER'], duties },
    ])
    // `add` would reach this ending only with the 9000th account.
    account.phoneNumber = '12900019000'
    account.verifiesDevices = true
  }

  /** Gives every lesson of the class a teacher, and the class a head teacher. */
  private addColleagues(classorg: Classorg): void {
    const { school, gradeCode, name } = classorg
    // Inactive courses are left out, so calligraphy gets no teacher. The local name hides the
    // table above.
    const lessons = this.courses.filter(
      (course) => course.school === school && course.gradeCode === gradeCode && course.active,
    )
    // two neighbouring classes share their teachers, but not their head teacher
    const headSubject = name === '(1)班' || name === '(3)班' ? 'CHINESE' : 'ENGLISH'
    for (const { subjectCode } of lessons) {
      // A subject with a teacher is skipped entirely, including the step that fills the head post.
      if (this.someone(classorg, (one) => one.subjectCode === subjectCode)) continue
      const { duties } = this.colleague(classorg, subjectCode).job
      duties.push(duty('COURSETEACHER', subjectCode, classorg))
      if (subjectCode !== headSubject) continue
      // In (3)班 of J02, for example, the named maths teacher is already the head.
      if (this.someone(classorg, ({ position }) => position === 'HEADTEACHER')) continue
      duties.push(duty('HEADTEACHER', subjectCode, classorg))
    }
  }

  account(username: string): Account {
    const found = this.accounts.find((one) => one.username === username)
    if (!found) throw new Error(`no account ${username}`)
    return found
  }

  /**
   * May add an account. A new one has no duties yet; the caller must push them.
   */
  private colleague({ school, gradeCode, name }: Classorg, subjectCode: string): Account {
    const prefix = school === this.mingde ? 'md' : 'qh'
    // Reads one digit after the bracket, so class numbers must stay below 10. (3)班 and (4)班 both
    // give 2, as in `md_j02_english_2`.
    const pair = Math.ceil(Number(name.charAt(1)) / 2)
    const username = `${prefix}_${gradeCode}_${subjectCode}_${pair}`.toLowerCase()
    const job: Job = { school, roles: ['TEACHER'], duties: [] }
    return (
      this.accounts.find((account) => account.username === username) ??
      this.add(username, teacherName(this.accounts.length), [job])
    )
  }

  /** Whether somebody has such a duty in the class. */
  private someone(classorg: Classorg, isMeant: (duty: Duty) => boolean): boolean {
    return onDuty(this.accounts, classorg, isMeant).length > 0
  }

  private add(username: string, name: string, jobs: Job[], usertypeCode = 'TEACHER'): Account {
    // The first job becomes the present one, so the order of `jobs` matters.
    const [job] = jobs
    if (!job) throw new Error(`${username} works nowhere`)
    // Ids come from the same counter as the students', so no account shares one with a student.
    const account: Account = {
      id: this.nextPerson++,
      username,
      password: this.password,
      name,
      usertypeCode,
      // no mobile network has numbers that begin with 129
      phoneNumber: `1290001${String(this.accounts.length + 1).padStart(4, '0')}`,
      jobs,
      job,
      role: job.roles[0] ?? '',
      mustChangePassword: false,
      mustAcceptPolicy: false,
      verifiesDevices: false,
      cancellation: undefined,
      videoAuditor: false,
    }
    this.accounts.push(account)
    return account
  }

  /**
   * Throws for an unknown class, so a wrong grade or number stops the start at once.
   */
  private classorg(school: School, gradeCode: string, number: number): Classorg {
    const found = this.classorgs.find(
      (one) => one.school === school && one.gradeCode === gradeCode && one.name === `(${number})班`,
    )
    if (!found) throw new Error(`no class ${gradeCode} ${number}`)
    return found
  }
}

/**
 * Copies the grade from the class, so that the two agree when a grade leader's rights are checked.
 */
function duty(position: Duty['position'], subjectCode: string, classorg: Classorg): Duty {
  return { position, subjectCode, classorg, gradeCode: classorg.gradeCode }
}
