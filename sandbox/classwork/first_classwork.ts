/*
 * Turns the plain facts in the plans into classwork with dates, ids, classes and teachers. The
 * plans are built at once, but each class's past is played only when `classes` is first read. That
 * callback creates the hand-ins, marks some of them and then sets the stage of each class.
 */
import { schoolMorning } from '../exams/school_time'
import { type Account, onDuty } from '../school/account'
import type { SandboxState } from '../school/sandbox_state'
import type { Classorg } from '../school/school'
import { semesterStart } from '../school/school_years'
import { Classwork, idsPerClasswork, type ClassworkPlan } from './classwork'
import type { ClassworkClass } from './classwork_class'
import {
  lastSemestersClasswork,
  presentClasswork,
  type ClassPast,
  type ClassworkFacts,
} from './first_classwork_plans'
import { worksheets } from './worksheets'

const minute = 60_000
const day = 24 * 60 * minute
const firstId = 1846302517900000000n

/** The classwork with which every start begins, newest first. */
export function firstClasswork(state: SandboxState): Classwork[] {
  const now = Date.now()
  const semester = semesterStart(now)
  // on a semester's first day too, they all belong to it
  const startOf = (at: number) => Math.max(semester, schoolMorning(now) - (at + 1) * day)
  // The first present entry starts one day before today's school morning, the second two days
  // before, but none before the semester. Last semester's two start 70 and 71 days before it.
  return [
    ...presentClasswork.map((facts, at) => ({ facts, start: startOf(at) })),
    ...lastSemestersClasswork.map((facts, at) => ({ facts, start: semester - (70 + at) * day })),
  ].map(({ facts, start }, at) => {
    // Ids rise down the list, so newer classwork has the lower id. Hand-ins take steps of 100
    // within the 1,000,000 ids of their classwork, which leaves room for 9,999 of them.
    const plan = planOf(state, facts, firstId + BigInt(at) * idsPerClasswork, start)
    // `classes` stores its list before it calls back, so reading it here returns that list and
    // doesn't recurse.
    return new Classwork(plan, (classwork) => {
      for (const [place, one] of classwork.classes.entries()) {
        playPast(classwork, one, facts.past[place] ?? facts.past.at(-1) ?? {})
      }
    })
  })
}

function planOf(
  state: SandboxState,
  facts: ClassworkFacts,
  id: bigint,
  start: number,
): ClassworkPlan {
  const { name, subjectCode = 'MATH', createMode = 'MANUALLY', aiSeqs = [] } = facts
  const teacher = state.account('teacher')
  const classorgs = classorgsOf(state, facts.given ?? [3, 4])
  // School and grade are taken from the first class, so all classes of one plan must share them.
  const [first] = classorgs
  if (!first) throw new Error(`${name} is given to nobody`)
  return {
    id,
    name,
    createMode,
    school: first.school,
    gradeCode: first.gradeCode,
    subjectCode,
    scopeType: facts.given === 'groups' ? 'GROUP' : 'CLASS',
    padSupport: facts.padSupport ?? false,
    start,
    end: schoolMorning(start) + 2 * day + 13.5 * 60 * minute,
    worksheet: worksheets[facts.worksheet ?? 'plain'],
    aiSeqs,
    given: classorgs.map((classorg) => ({
      classorg,
      teacher: teacherOf(state, classorg, subjectCode) ?? teacher,
    })),
    leader: facts.leads && teacher,
  }
}

function classorgsOf(state: SandboxState, given: ClassworkFacts['given'] & {}): Classorg[] {
  const [mingde, qinghe] = state.schools
  // A number is the place, from 1, among the classes of that school and grade in the order of
  // `state.classorgs`, not a class id.
  const classes = (gradeCode: string, numbers: readonly number[], school = mingde) =>
    state.classorgs
      .filter((one) => one.school === school && one.gradeCode === gradeCode)
      .filter((_, at) => numbers.includes(at + 1))
  if (given === 'third') return classes('J03', [1])
  if (given === 'qinghe') return classes('J01', [2], qinghe)
  return given === 'groups' ? groupsOf(classes('J02', [3, 4])) : classes('J02', given)
}

/**
 * Deals the students of all given classes out in turn: places 0, 3, 6 go to the first group, 1, 4,
 * 7 to the second. The groups copy their other fields from the first class. Without a class there
 * is no group, and `planOf` throws.
 */
function groupsOf(classorgs: readonly Classorg[]): Classorg[] {
  const students = classorgs.flatMap((one) => one.students)
  return ['A层（拓展组）', 'B层（提高组）', 'C层（基础组）'].flatMap((name, level) =>
    classorgs.slice(0, 1).map((first) => ({
      ...first,
      id: 31101 + level,
      name,
      students: students.filter((_, at) => at % 3 === level),
    })),
  )
}

/**
 * Undefined if nobody teaches the subject there; `planOf` then puts `teacher` in.
 */
function teacherOf(state: SandboxState, classorg: Classorg, subject: string): Account | undefined {
  return onDuty(state.accounts, classorg, (duty) => duty.subjectCode === subject)[0]
}

/**
 * With `handedIn` 12, `onPad` 4 and `marked` 3, places 0 to 3 come from a tablet, 4 to 11 on
 * paper, and 9 to 11 are marked. Hand-ins begin ten hours after the start, three minutes apart,
 * and are never later than now.
 */
function playPast(classwork: Classwork, of: ClassworkClass, past: ClassPast): void {
  const { padSupport, start } = classwork.plan
  const { students } = of.classorg
  const { stage = 'open', handedIn = students.length - 3, missing } = past
  const { onPad = padSupport ? handedIn : 0, marked = stage === 'open' ? 0 : handedIn } = past
  for (const [place, student] of students.slice(0, handedIn).entries()) {
    const time = Math.min(Date.now(), start + (600 + 3 * place) * minute)
    const facts = { student, time, way: place < onPad ? 'PAD' : 'PAPER' } as const
    const { missions } = classwork.handIn(of, facts, missing?.place === place ? missing.seq : 0)
    if (place >= handedIn - marked) for (const one of missions) one.markAsDeserved(of.teacher)
  }
  of.stage = stage
  of.problemPapers = past.problemPapers ?? 0
}
