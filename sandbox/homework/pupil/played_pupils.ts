import type { QorId } from '../../../src/json/qor_json'
import type { Account } from '../../school/account'
import { Refusal } from '../../server/refusal'
import type { Piece } from '../correcting/correction_records'
import { type Homework, moduleOf } from '../homework'

/** Places in the first class of a homework. Those below 0 count from its end. */
const places = { answering: -3, waiting: 0, sentBack: 3, marked: -4 }
export type PupilKind = keyof typeof places

/** No student can log in, so on the students' paths a teacher stands in for one. */
export class PlayedPupils {
  private readonly played = new Map<Account, PupilKind>()

  play(user: Account, kind: PupilKind): void {
    this.played.set(user, kind)
  }

  /** The pupil's part in the module of this type, or else in the main one. */
  pieceOf(user: Account, homework: Homework, type?: string): Piece {
    const module = moduleOf(homework, type)
    const students = homework.classes[0]?.classorg.students
    const student = students?.at(places[this.played.get(user) ?? 'answering'])
    const work = module.works.find((one) => one.student === student)
    if (!work) throw new Refusal('WORK_NOT_FOUND', '暂未报名，无法进入')
    return { homework, module, work }
  }
}

/** A student sees all homework of the school's holiday tasks, whoever teaches it. */
export function topicsOf(all: readonly Homework[], user: Account, taskId: QorId): Homework[] {
  return all.filter((one) => one.school === user.job.school && one.holidayTask?.id === taskId)
}
