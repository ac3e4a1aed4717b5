/*
 * Opens the pupils' reading and holiday screens. Most buttons first make the user play a certain
 * kind of pupil, and then build the arguments from that pupil's homework, so a tap changes the
 * state of the sandbox as well.
 */
import { ownRecord } from '../domains/homework/pupil_endpoints'
import type { Homework } from '../homework/homework'
import { PlayedPupils, type PupilKind } from '../homework/pupil/played_pupils'
import type { SandboxState } from '../school/sandbox_state'
import type { HostArguments, HostButton } from './host_button'

/**
 * A reading belongs to the holidays if it has a `holidayTask`; the first match in the school's
 * list is taken.
 */
function firstReading({ homework }: SandboxState, { inHoliday }: { inHoliday: boolean }): Homework {
  const found = homework.all.find(
    ({ type, holidayTask }) => type === 'READING' && (holidayTask !== undefined) === inHoliday,
  )
  if (!found) throw new Error('The school has no such reading.')
  return found
}

/**
 * The pupil is set before `ownRecord` runs: it isn't told the kind, and can learn it only from the
 * state.
 */
function readingOf(pupil: PupilKind): HostArguments {
  return (call) => {
    const { id, name } = firstReading(call.state, { inHoliday: false })
    call.state.part(PlayedPupils).play(call.user, pupil)
    return { homeworkId: String(id), navTitle: name, resultDic: ownRecord(call, id, 'READING') }
  }
}

/**
 * The search screen gets the bare id of the holiday task, not an object.
 */
function taskOf(pupil: PupilKind): HostArguments {
  return ({ state, user }) => {
    state.part(PlayedPupils).play(user, pupil)
    return firstReading(state, { inHoliday: true }).holidayTask?.id ?? null
  }
}

/**
 * Opened without arguments, this screen gets null. The button for `homeworkInfo` can then send it
 * the homework as a call.
 */
const answer = '/AudioHomeworkAnswerPage'
const preview = '/AHAnswerPreviewPage'
const search = '/HolidayHomeworkSearchPage'

/** Each also decides which pupil the user stands in for from then on. */
export const pupilButtons: HostButton[] = [
  { label: '朗读作答', route: answer, arguments: readingOf('answering') },
  { label: '朗读作答（等待作业）', route: answer },
  { label: '发送朗读作业', method: 'homeworkInfo', arguments: readingOf('answering') },
  { label: '朗读预览（待批改）', route: preview, arguments: readingOf('waiting') },
  { label: '朗读预览（待修正）', route: preview, arguments: readingOf('sentBack') },
  { label: '朗读预览（已批改）', route: preview, arguments: readingOf('marked') },
  { label: '搜索假期作业', route: search, arguments: taskOf('answering') },
  { label: '搜索假期作业（已批改）', route: search, arguments: taskOf('marked') },
]
