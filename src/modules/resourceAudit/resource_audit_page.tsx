/*
 * Lists recommendation tasks under a filter bar, each as a card with the actions it allows. The
 * state holds the list: a new filter goes to `filterChanged`, and a pressed action goes to
 * `choose` together with its task. Which actions a card offers depends on the flags of the task
 * alone.
 */
import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { FilterBarView } from '../../global/filter/filter_bar_view'
import { TaskEntry } from '../../global/task_tab/task_entry'
import { TaskList } from '../../global/task_tab/task_tab'
import { useScreenState } from '../../kit/life/use_screen_state'
import { AnalyseCard } from '../analyse/analyse_card'
import type { RecommendAction, RecommendTaskModel } from './recommend_task_model'
import { ResourceAuditPageState } from './resource_audit_page_state'

/** The tasks of recommending questions. */
export function ResourceAuditPage() {
  const state = useScreenState(() => new ResourceAuditPageState())
  return (
    <QorSafeStack title="资源审核">
      <div className="bar-and-rest">
        <FilterBarView callback={(filter) => state.filterChanged(filter)} />
        <TaskList list={state.list}>
          {(task) => (
            <RecommendTaskListCell task={task} onMenuItemClick={(one) => state.choose(task, one)} />
          )}
        </TaskList>
      </div>
    </QorSafeStack>
  )
}

/**
 * An "EXAM" task has no entry here, so its card is given no colour.
 */
const colors: Record<string, string> = { CLASSIC: '#ffa53d', MIXED: '#8679ff' }

/**
 * `as const` keeps the literal types: `flag` can then index a task, and `text` fits
 * `RecommendAction`. The order here is the order on the card.
 */
const menu = [
  { text: '推题汇总', icon: 'ic_resource_gather', flag: 'showRecommendSummary' },
  { text: '年级推题', icon: 'ic_analyse_school_recommend', flag: 'schoolRecommend' },
  { text: '班级推题', icon: 'ic_analyse_class_recommend', flag: 'classRecommend' },
] as const

interface RecommendTaskListCellProps {
  task: RecommendTaskModel
  onMenuItemClick: (action: RecommendAction) => void
}

function RecommendTaskListCell({ task, onMenuItemClick }: RecommendTaskListCellProps) {
  const offered = menu.filter(({ flag }) => task[flag])
  // The summary does not count here. A task that offers the summary alone is dimmed and cannot be
  // folded, yet it has no "in progress" note, since that needs an empty menu.
  const isOpen = task.schoolRecommend || task.classRecommend
  return (
    <AnalyseCard
      row={task}
      canFold={isOpen}
      isDimmed={!isOpen}
      badge={task.subjectName}
      color={colors[task.recommendType]}
      title={task.name}
      facts={[task.gradeName, task.createTime, task.createUser && `${task.createUser}创建`]}
      note={offered.length === 0 ? '本场考试进行中' : undefined}
    >
      {offered.map(({ text, icon }) => (
        <TaskEntry key={text} icon={icon} text={text} callBack={() => onMenuItemClick(text)} />
      ))}
    </AnalyseCard>
  )
}
