import { QorUser } from '../../model/qor_user'
import type { QorSemester, QorTermininfo } from '../../model/qor_termininfo'

/** An entry of one of the filter's lists. Its code is what the server is asked for. */
export interface FilterOption {
  /** Empty: all. */
  code: string
  name: string
}

export type FilterPart = 'grade' | 'subject' | 'type' | 'status'

/** What a list is filtered by. */
export interface FilterChoice extends Record<FilterPart, FilterOption> {
  /** Absent, like the semester, for a user who has no current one. */
  term: QorTermininfo | undefined
  semester: QorSemester | undefined
}

export const allGrades: FilterOption = { code: '', name: '全部年级' }
export const allSubjects: FilterOption = { code: '', name: '全部学科' }
const allTypes: FilterOption = { code: '', name: '全部类型' }
const allStatuses: FilterOption = { code: '', name: '全部状态' }

export const typeList: readonly FilterOption[] = [
  allTypes,
  { code: 'FREELY', name: '自由出题' },
  { code: 'ONLINE', name: '在线练习' },
]

export const statusList: readonly FilterOption[] = [
  allStatuses,
  { code: 'PROCESSING', name: '进行中' },
  { code: 'FINISHED', name: '已截止' },
]

export const FilterChoice = {
  /** What every list begins with: all of the current semester. */
  initial(): FilterChoice {
    return {
      term: QorUser.instance.getCurrentTerm(),
      semester: QorUser.instance.getCurrentSemester(),
      grade: allGrades,
      subject: allSubjects,
      type: allTypes,
      status: allStatuses,
    }
  },

  /** For a list that shows nothing without a semester: in the holidays it begins with the last one. */
  latest(): FilterChoice {
    const choice = FilterChoice.initial()
    return choice.semester ? choice : { ...choice, ...lastEnded() }
  },

  /** The school year and its semester as the texts that a request carries. */
  period({ term, semester }: FilterChoice) {
    return {
      year: String(term?.year ?? ''),
      semester: semester?.semester ?? '',
      startTime: String(semester?.startDatetime ?? ''),
      endTime: String(semester?.endDatetime ?? ''),
    }
  },
}

function lastEnded(): Pick<FilterChoice, 'term' | 'semester'> | undefined {
  const now = Date.now()
  return QorUser.instance.terminfo
    .flatMap((term) => term.semesters.map((semester) => ({ term, semester })))
    .filter((one) => endOf(one) < now)
    .toSorted((one, other) => endOf(one) - endOf(other))
    .at(-1)
}

function endOf({ semester }: { semester: QorSemester }): number {
  return semester.endDatetime || Infinity
}
