import { sumScores } from '../../src/common/format/exact_numbers'
import type { Classwork } from '../classwork/classwork'
import { isScored, pointsOf, total } from '../classwork/worksheet'
import type { ExamPaper } from '../exams/exam_paper'
import type { QuestionGroup } from '../exams/exam_plan'
import type { Script } from '../exams/script'
import { type Homework, moduleOf } from '../homework/homework'
import type { Classorg, Student } from '../school/school'

/** One student's work, as far as it is marked. */
export interface StudentResult {
  classorg: Classorg
  student: Student
  /** How many answers are marked. */
  marked: number
  /** Only then the score is the student's. */
  isComplete: boolean
  score: number
  /** What could be reached. */
  full: number
}

/** All that is stored of the marking of one piece of work. */
export interface Results {
  title: string
  full: number
  classorgs: Classorg[]
  students: StudentResult[]
}

/** A student's score is that of the papers in which the own class takes part. */
export function examResults(title: string, papers: readonly ExamPaper[]): Results {
  const classes = papers.flatMap(({ plan }) => plan.classes)
  const classorgs = [...new Set(classes.map(({ classorg }) => classorg))]
  const students = classorgs.flatMap((classorg) => {
    const own = papers.filter(({ plan }) => plan.classes.some((one) => one.classorg === classorg))
    const scripts = own.flatMap((paper) => paper.openScripts({ classId: classorg.id }))
    const expected = own.flatMap(scannedGroups)
    return [...new Set(scripts.map(({ student }) => student))].map((student) => {
      const scores = scripts.filter((one) => one.student === student).flatMap(scoreOf)
      return {
        classorg,
        student,
        marked: scores.length,
        isComplete: scores.length === expected.length,
        score: Number(sumScores(scores)),
        full: fullOf(expected),
      }
    })
  })
  return { title, full: fullOf(papers.flatMap(scannedGroups)), classorgs, students }
}

/** Nobody can reach the points of the others. */
function scannedGroups({ plan }: ExamPaper): QuestionGroup[] {
  return plan.groups.filter(({ isUploaded }) => isUploaded)
}

function fullOf(groups: readonly QuestionGroup[]): number {
  const questions = groups.flatMap((group) => group.questions)
  return total(questions.flatMap(({ onSheet }) => onSheet.itemScores))
}

/** A decision counts; without one, what the markers gave on average. None: it is still to mark. */
function scoreOf({ problem, arbitration, missions }: Script): number[] {
  const decision = [problem?.mission, arbitration].find((one) => one?.isMarked)
  if (!decision && (problem || arbitration || !missions.every(({ isMarked }) => isMarked)))
    return []
  const counted = decision ? [decision] : missions
  return [total(counted.map((one) => one.total)) / counted.length]
}

/** As in the lists of the marking: where there are points, a question without any adds nothing. */
export function homeworkResults(homework: Homework): Results {
  const { plan, works } = moduleOf(homework)
  const hasPoints = plan.questions.some(({ fullScore }) => fullScore !== undefined)
  const full = hasPoints
    ? total(plan.questions.map(({ fullScore }) => fullScore ?? 0))
    : plan.questions.length
  return {
    title: homework.name,
    full,
    classorgs: homework.classes.map(({ classorg }) => classorg),
    students: works
      .filter(({ answers }) => answers.length > 0)
      .map((work) => ({
        classorg: work.classorg,
        student: work.student,
        marked: work.answers.filter(({ marking }) => marking).length,
        isComplete: work.state === 'marked',
        score: hasPoints ? work.total : work.correctRate * full,
        full,
      })),
  }
}

/** A question that is right or wrong counts nothing. */
export function classworkResults({ plan, classes }: Classwork): Results {
  const full = total(plan.worksheet.questions.flatMap(({ fullScores }) => fullScores))
  return {
    title: plan.name,
    full,
    classorgs: classes.map(({ classorg }) => classorg),
    students: classes.flatMap(({ classorg, handIns }) =>
      handIns.map(({ student, isMarked, answers }) => {
        const marked = answers.flatMap(({ result, question }) =>
          result ? { question, result } : [],
        )
        const scored = marked.filter(({ question }) => isScored(question))
        return {
          classorg,
          student,
          marked: marked.length,
          isComplete: isMarked,
          score: total(scored.map(({ question, result }) => pointsOf(question, result.itemScores))),
          full,
        }
      }),
    ),
  }
}
