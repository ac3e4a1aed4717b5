/*
 * Defines how the five kinds of analysed work are read, and joins them in the union `AnalyseRow`.
 * Each model sets its own constant `analyseType`, by which the menu, the addresses and the cards
 * tell the rows apart. Each is also wrapped in `foldable`, as the list shows rows that fold.
 */
import { foldable } from '../../global/task_tab/foldable'
import { kind, qorModel, type QorRead } from '../../json/qor_model'

/** `homework` is what teachers call 练习, `classwork` what they call 作业. */
export type AnalyseType = AnalyseRow['analyseType']

export type AnalyseRow = QorRead<
  | typeof AnalyseExamModel
  | typeof AnalyseHomeworkModel
  | typeof AnalyseClassworkModel
  | typeof AnalyseBindExamModel
  | typeof AnalyseExamLevelScoreModel
>

export type AnalyseRowOf<Type extends AnalyseType> = Extract<AnalyseRow, { analyseType: Type }>

/**
 * A missing id reads as 0, which `analyseAddress` takes for "none" in an `assign` row.
 */
const id = kind.orElse(kind.id, 0)

/**
 * Homework and classwork do not share these, because their flags for school and groups are named
 * differently.
 */
const gradeFlags = {
  showClassAnalysis: kind.flag,
  showGradeAnalysis: kind.flag,
  showGradeGroupAnalysis: kind.flag,
}

const exam = {
  examinationId: id,
  title: kind.text,
  courseName: kind.text,
  examDate: kind.int,
  ...gradeFlags,
  showUnionAnalysis: kind.flag,
}

/**
 * The function ignores what was sent, and `as const` keeps the literal type that narrowing needs.
 */
export const AnalyseExamModel = foldable(
  qorModel({ analyseType: () => 'exam' as const, ...exam, joinClassNum: kind.int }),
)

export const AnalyseHomeworkModel = foldable(
  qorModel({
    analyseType: () => 'homework' as const,
    id,
    /** "FREELY", or else an online practice. */
    type: kind.text,
    name: kind.text,
    courseName: kind.text,
    createTime: kind.int,
    grade: kind.text,
    myClassOrgList: kind.list(qorModel({ classorgId: id })),
    showClassAnalysis: kind.flag,
    showSchoolAnalysis: kind.flag,
    showGroupAnalysis: kind.flag,
    submittedCount: kind.int,
  }),
)

export const AnalyseClassworkModel = foldable(
  qorModel({
    analyseType: () => 'classwork' as const,
    id,
    name: kind.text,
    courseName: kind.text,
    workDate: kind.int,
    showClassAnalysis: kind.flag,
    showGradeAnalysis: kind.flag,
    showGroupAnalysis: kind.flag,
    /** "GROUP": given in layers. */
    scopeType: kind.text,
  }),
)

/**
 * There is no `showUnionAnalysis` here, so the menu has to test the kind before reading that flag.
 */
export const AnalyseBindExamModel = foldable(
  qorModel({
    analyseType: () => 'combine' as const,
    id,
    name: kind.text,
    startDatetime: kind.int,
    ...gradeFlags,
  }),
)

export const AnalyseExamLevelScoreModel = foldable(
  qorModel({
    analyseType: () => 'assign' as const,
    /** 0: the exam belongs to no combined one. */
    bindExaminationId: id,
    ...exam,
    schoolLevelScorePublished: kind.flag,
    unionLevelScorePublished: kind.flag,
  }),
)
