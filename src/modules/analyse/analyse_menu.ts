/*
 * Decides which analyses a row offers and builds the platform address that each one opens. The
 * table `analyses` gives every analysis its icon and scope, and its key order is the order of the
 * menu. `analyseMenu` filters that table by the row's flags; `analyseAddress` puts the scope into
 * the page name or into `currentType`, depending on the kind of row.
 */
import { platformAddress } from '../../common/web/platform_address'
import type { AnalyseRow, AnalyseRowOf } from './analyse_models'

/** Every analysis, with the part of the school that it looks at. */
export const analyses = {
  班级分析: { icon: 'ic_analyse_class', scope: 'CLASS' },
  校级分析: { icon: 'ic_analyse_school', scope: 'SCHOOL' },
  分组分析: { icon: 'ic_analyse_group', scope: 'GROUP' },
  分层分析: { icon: 'ic_analyse_layer', scope: 'GROUP' },
  联考分析: { icon: 'ic_analyse_union', scope: 'UNION' },
}

export type Analysis = keyof typeof analyses

/** The analyses that the server grants for a row. */
export function analyseMenu(row: AnalyseRow): Analysis[] {
  const flags = menuFlags(row)
  return (Object.keys(analyses) as Analysis[]).filter((name) => flags[name])
}

function menuFlags(row: AnalyseRow): Partial<Record<Analysis, boolean>> {
  const common = { 班级分析: row.showClassAnalysis }
  if (row.analyseType === 'homework') {
    if (row.submittedCount <= 0) return {}
    return { ...common, 校级分析: row.showSchoolAnalysis, 分组分析: row.showGroupAnalysis }
  }
  if (row.analyseType === 'classwork') {
    // Classwork calls its groups layers, so the group flag grants 分层分析 here; both names share the
    // scope `GROUP`.
    return { ...common, 校级分析: row.showGradeAnalysis, 分层分析: row.showGroupAnalysis }
  }
  return {
    ...common,
    校级分析: row.showGradeAnalysis,
    分组分析: row.showGradeGroupAnalysis,
    联考分析: row.analyseType !== 'combine' && row.showUnionAnalysis,
  }
}

/** `unionLevelScore`: level scores by the joint exam's scale, not by the school's own. */
export function analyseAddress(
  row: AnalyseRow,
  analysis: Analysis,
  unionLevelScore = analysis === '联考分析',
): string {
  const { scope } = analyses[analysis]
  const examPage = `anal-${scope.toLowerCase()}`
  switch (row.analyseType) {
    case 'exam':
      return platformAddress(examPage, { examinationId: row.examinationId })
    case 'combine':
      return platformAddress(examPage, { bindExaminationId: row.id })
    case 'classwork':
      return platformAddress('homework-anal', { homeworkId: row.id, currentType: scope })
    // Only the first class is sent: classes 8 and 9 give `classId=8`, and an empty list gives an
    // empty `classId`.
    case 'homework':
      return platformAddress('practice-anal', {
        homeworkId: row.id,
        classId: row.myClassOrgList[0]?.classorgId ?? '',
        currentType: `PRACTICE_${scope}`,
        practiceType: row.type,
      })
    default:
      return platformAddress('score-anal', { ...examIds(row), currentType: scope, unionLevelScore })
  }
}

/**
 * A zero `bindExaminationId` is left out, but a zero `examinationId` is sent empty: 6 and 0 give
 * `bindExaminationId=6&examinationId=`.
 */
function examIds({ bindExaminationId, examinationId }: AnalyseRowOf<'assign'>) {
  return {
    ...(bindExaminationId > 0 && { bindExaminationId }),
    examinationId: examinationId > 0 ? examinationId : '',
  }
}
