/*
 * Opens the screen for the papers of one exam, which is looked up by title at each tap, so that
 * the status sent is the current one.
 */
import { abnormalExamTitle } from '../exams/cards/answer_cards'
import type { HostButton } from './host_button'

export const examButtons: HostButton[] = [
  {
    label: '异常卷',
    route: '/ExceptionPaperEnterPage',
    arguments: ({ state }) => {
      const { plan, status } = state.exams.titled(abnormalExamTitle)
      return {
        exampaperId: String(plan.id),
        exampaperTitle: plan.sheet.title,
        examStatus: status,
        isScanMarking: plan.isScanned,
        schoolId: String(plan.school.id),
        semester: '',
        year: '',
      }
    },
  },
]
