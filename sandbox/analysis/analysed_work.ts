/*
 * Selects the exams and homework whose analyses a user may see, and shapes them into records. The
 * exam lists all start from the user's scanned exams in `analysedExams`; combining and level
 * scores narrow that down, while homework has its own filters. The record functions don't check
 * access: they take what they are given and only set the flags for what to show.
 */
import type { QorId, QorJsonMap } from '../../src/json/qor_json'
import type { ExamPaper } from '../exams/exam_paper'
import { isStaff } from '../exams/task_record'
import { type Homework, moduleOf } from '../homework/homework'
import type { Account } from '../school/account'
import { modulePermissions } from '../school/records'
import type { SandboxState } from '../school/sandbox_state'
import { subjectNames } from '../school/school'

// What a user may see the analyses of. The lists and the pages both go by this.

interface Viewer {
  state: SandboxState
  user: Account
}

/** Exams whose scores are added up. */
export interface CombinedExam {
  id: QorId
  name: string
  /** The newest first. */
  papers: [ExamPaper, ...ExamPaper[]]
}

/** The analysis follows the marking: it is there before the exam ends. */
export function analysedExams({ state, user }: Viewer): ExamPaper[] {
  return state.exams.of(user).filter(({ plan }) => plan.isScanned)
}

/** Those whose parts are all published. */
export function combinedExams(viewer: Viewer): CombinedExam[] {
  const byName = new Map<string, CombinedExam>()
  // A paper goes under each combined exam that it names, and the first paper met gives the group
  // its id. Publication is checked only after grouping, so a single unpublished paper hides the
  // whole group: with two of three published, nothing is listed.
  for (const paper of analysedExams(viewer)) {
    for (const name of paper.plan.combinedExams) {
      const known = byName.get(name)
      if (known) known.papers.push(paper)
      else byName.set(name, { id: paper.plan.id, name, papers: [paper] })
    }
  }
  return [...byName.values()].filter(({ papers }) => papers.every(isPublished))
}

/** A class's own test gets level scores when it is published, a larger exam from the start. */
export function levelScoreExams(viewer: Viewer): ExamPaper[] {
  // Without this permission the list is empty; nothing is thrown.
  if (!modulePermissions(viewer.user).ENDOW_SCORE_ANALYSIS) return []
  return analysedExams(viewer).filter((one) => one.plan.examType !== 'PRACTICE' || isPublished(one))
}

export function analysedHomework({ state, user }: Viewer): Homework[] {
  return state.homework
    .of(user)
    .filter(({ holidayTask, type }) => !holidayTask && ['FREELY', 'ONLINE'].includes(type))
    .filter((homework) => moduleOf(homework).plan.period)
}

export function isPublished({ status }: ExamPaper): boolean {
  return status === 'SCOREPUBLISHED'
}

/**
 * In an exam with one class, a leader gets the grade analysis but no groups; in one with two
 * classes, so does a teacher who leads nothing. Groups need both several classes and a leader. The
 * subject leader is compared by identity, so `user` must be the very account object that the plan
 * holds.
 */
function gradeFlags({ plan }: ExamPaper, user: Account, isOpen = true) {
  const leads = isStaff(user) || user.role === 'GRADELEADER' || plan.subjectLeader === user
  const hasSeveral = plan.classes.length > 1
  return {
    showClassAnalysis: isOpen,
    showGradeAnalysis: isOpen && (hasSeveral || leads),
    showGradeGroupAnalysis: isOpen && hasSeveral && leads,
  }
}

export function examRecord(paper: ExamPaper, user: Account, isOpen = true): QorJsonMap {
  const { id, sheet, subjectName, startTime, classes, isUnion } = paper.plan
  return {
    examinationId: id,
    title: sheet.title,
    courseName: subjectName,
    examDate: startTime,
    joinClassNum: classes.length,
    ...gradeFlags(paper, user, isOpen),
    showUnionAnalysis: isOpen && isUnion,
  }
}

/**
 * The newest paper alone gives the date and decides the flags, even if an older one has more
 * classes.
 */
export function combinedRecord({ id, name, papers }: CombinedExam, user: Account): QorJsonMap {
  return { id, name, startDatetime: papers[0].plan.startTime, ...gradeFlags(papers[0], user) }
}

/**
 * Until publication `isOpen` turns every `show` flag off, so the exam can be listed without
 * offering an analysis.
 */
export function levelScoreRecord(paper: ExamPaper, user: Account): QorJsonMap {
  const isOpen = isPublished(paper)
  return {
    ...examRecord(paper, user, isOpen),
    bindExaminationId: 0,
    schoolLevelScorePublished: isOpen,
    unionLevelScorePublished: isOpen && paper.plan.isUnion,
  }
}

export function homeworkRecord(homework: Homework, user: Account): QorJsonMap {
  const { id, type, name, subjectCode, gradeCode, createdAt, classes } = homework
  // For a user who teaches none of the classes, the record lists all of them. Two classes are
  // enough for the school analysis, but groups need three.
  const own = classes.filter(({ teacher }) => teacher === user)
  return {
    id,
    type,
    name,
    courseName: subjectNames[subjectCode] ?? '',
    createTime: createdAt,
    grade: gradeCode,
    myClassOrgList: (own.length > 0 ? own : classes).map((one) => ({
      classorgId: one.classorg.id,
    })),
    showClassAnalysis: true,
    showSchoolAnalysis: classes.length > 1,
    showGroupAnalysis: classes.length > 2,
    submittedCount: moduleOf(homework).works.filter(({ isHandedIn }) => isHandedIn).length,
  }
}
