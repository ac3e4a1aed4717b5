import type { Classwork } from '../classwork/classwork'
import { isScored, pointsOf, total } from '../classwork/worksheet'
import type { ExamPaper } from '../exams/exam_paper'
import type { QuestionGroup } from '../exams/exam_plan'
import type { Script } from '../exams/script'
import { type Homework, moduleOf } from '../homework/homework'
import type { Classorg, Student } from '../school/school'

/** One answer that has been marked. */
export interface Mark {
  classorg: Classorg
  student: Student
  score: number
  full: number
}

/** All that is stored of the marking of one piece of work. */
export interface Results {
  title: string
  full: number
  classorgs: Classorg[]
  marks: Mark[]
}

export function examResults(title: string, papers: readonly ExamPaper[]): Results {
  const classorgs = papers.flatMap(({ plan }) => plan.classes.map(({ classorg }) => classorg))
  return {
    title,
    full: total(papers.flatMap(({ plan }) => plan.groups.map(fullOf))),
    classorgs: [...new Set(classorgs)],
    marks: papers.flatMap((paper) => paper.openScripts().flatMap(examMarks)),
  }
}

function fullOf({ questions }: QuestionGroup): number {
  return total(questions.flatMap(({ onSheet }) => onSheet.itemScores))
}

/** A decision counts; without one, what the markers gave on average. */
function examMarks({ problem, arbitration, missions, examClass, student, group }: Script): Mark[] {
  const decision = [problem?.mission, arbitration].find((one) => one?.isMarked)
  const counted = decision ? [decision] : missions.filter((one) => one.isMarked && !one.isReported)
  if (counted.length === 0) return []
  const score = total(counted.map((one) => one.total)) / counted.length
  return [{ classorg: examClass.classorg, student, score, full: fullOf(group) }]
}

/** A question that is right or wrong is worth one point. */
export function homeworkResults(homework: Homework): Results {
  const { plan, answers } = moduleOf(homework)
  return {
    title: homework.name,
    full: total(plan.questions.map(({ fullScore }) => fullScore ?? 1)),
    classorgs: homework.classes.map(({ classorg }) => classorg),
    marks: answers.flatMap(({ marking, question, writer: { classorg, student } }) => {
      if (!marking) return []
      const score = marking.score ?? [0, 1, 0.5][marking.verdict] ?? 0
      return [{ classorg, student, score, full: question.fullScore ?? 1 }]
    }),
  }
}

/** A question that is right or wrong counts nothing. */
export function classworkResults({ plan, classes }: Classwork): Results {
  return {
    title: plan.name,
    full: total(plan.worksheet.questions.flatMap(({ fullScores }) => fullScores)),
    classorgs: classes.map(({ classorg }) => classorg),
    marks: classes.flatMap(({ classorg, missions }) =>
      missions
        .flatMap(({ answers }) => answers)
        .flatMap(({ result, question, mission }) => {
          if (!result || !isScored(question)) return []
          const score = pointsOf(question, result.itemScores)
          const full = total(question.fullScores)
          return [{ classorg, student: mission.handIn.student, score, full }]
        }),
    ),
  }
}
