/*
 * Opens the same preview screen for three students, whose works are handed in, marked and sent
 * back. Each button looks its work up at the tap, so it follows what has been marked in the
 * meantime.
 */
import { scheduleRecord } from '../homework/correcting/correction_records'
import { moduleOf } from '../homework/homework'
import type { WorkState } from '../homework/student_work'
import { Refusal } from '../server/refusal'
import type { HostButton } from './host_button'

const states: [label: string, state: WorkState][] = [
  ['打卡预览（待批改）', 'handedIn'],
  ['打卡预览（已批改）', 'marked'],
  ['打卡预览（需修正）', 'sentBack'],
]

/** 错题整理打卡, as the first student in each state sees it. */
export const punchInButtons: HostButton[] = states.map(([label, wanted]) => ({
  label,
  route: '/ScheduleHWPreviewPage',
  arguments: (call) => {
    const homework = call.state.homework.all.find(({ name }) => name === '错题整理打卡')
    const module = homework && moduleOf(homework)
    const work = module?.works.find(({ state }) => state === wanted)
    // One refusal covers a missing homework, a missing module and a state that no student is in at
    // the moment.
    if (!homework || !module || !work) throw new Refusal('WORK_NOT_FOUND', '没有这样的打卡')
    const resultDic = scheduleRecord(call, { homework, module, work })
    return { homeworkId: String(homework.id), navTitle: homework.name, resultDic }
  },
}))
