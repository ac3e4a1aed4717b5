/*
 * Draws one row of analysed work as a foldable card with an entry for each analysis that the row
 * grants. `summaryOf` chooses badge, title, facts and note by `analyseType`, while `analyseMenu`
 * chooses the entries. A tapped entry is only reported through `onMenuItemClick`, so the parent
 * decides what opens.
 */
import { DictionaryUtils } from '../../global/dictionary_utils'
import { TaskEntry } from '../../global/task_tab/task_entry'
import { AnalyseCard, type AnalyseSummary } from './analyse_card'
import { analyseMenu, analyses, type Analysis } from './analyse_menu'
import type { AnalyseRow, AnalyseRowOf } from './analyse_models'

interface AnalyseListCellProps {
  row: AnalyseRow
  onMenuItemClick: (analysis: Analysis) => void
}

const underWay = '本场考试进行中'

/** A row of any of the five kinds. A tap folds out its analyses. */
export function AnalyseListCell({ row, onMenuItemClick }: AnalyseListCellProps) {
  return (
    <AnalyseCard row={row} {...summaryOf(row)}>
      {analyseMenu(row).map((name) => (
        <TaskEntry
          key={name}
          icon={analyses[name].icon}
          text={name}
          callBack={() => onMenuItemClick(name)}
        />
      ))}
    </AnalyseCard>
  )
}

function summaryOf(row: AnalyseRow): AnalyseSummary {
  switch (row.analyseType) {
    case 'exam': {
      // With no classes this is `false`, which the card drops from its facts.
      const classes = row.joinClassNum > 0 && `共${row.joinClassNum}个班`
      return { badge: row.courseName, title: row.title, facts: [row.examDate, classes] }
    }
    case 'homework':
      return homeworkSummary(row)
    // The note depends on the menu: it appears when none of the three classwork flags is set.
    case 'classwork':
      return {
        badge: row.courseName,
        title: row.name,
        facts: [row.scopeType === 'GROUP' && '分层', row.workDate],
        note: analyseMenu(row).length === 0 ? underWay : undefined,
      }
    case 'combine':
      return { badge: '多科目', title: row.name, facts: [row.startDatetime] }
    // Only `assign` is left here, which is why `showUnionAnalysis` can be read.
    default: {
      const isDimmed = !(row.showClassAnalysis || row.showGradeAnalysis || row.showUnionAnalysis)
      const note = isDimmed ? underWay : undefined
      return { badge: row.courseName, title: row.title, facts: [row.examDate], note, isDimmed }
    }
  }
}

function homeworkSummary(row: AnalyseRowOf<'homework'>): AnalyseSummary {
  const isFree = row.type === 'FREELY'
  // The same bound as in `menuFlags`, so a dimmed practice also has an empty menu.
  const isDimmed = row.submittedCount <= 0
  return {
    badge: row.courseName,
    outlinedBadge: isFree ? '自由出题' : '在线练习',
    color: isFree ? undefined : 'var(--success-color)',
    title: row.name,
    facts: [row.createTime, DictionaryUtils.getNameByGradeCode(row.grade)],
    note: isDimmed ? '本场练习暂无学生提交' : undefined,
    isDimmed,
  }
}
