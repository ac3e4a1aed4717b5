import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { QorUsercenterNet } from '../../../net/qor_usercenter_net'
import { write } from '../../../net/write'

/** The study monitor, or the representative of a subject. */
export interface ClassPosition {
  title: string
  subjectCode: string
}

export const studyMonitor: ClassPosition = { title: '学习委员', subjectCode: '学习委员' }

/** These students take the place of all who held the position. Whether the server agreed. */
export async function saveClassPosition(
  classorgId: QorId,
  subjectCode: string,
  monitors: QorId[],
): Promise<boolean> {
  const subject = subjectCode === studyMonitor.subjectCode ? undefined : subjectCode
  const type = subject === undefined ? 'STUDY_MONITOR' : 'SUBJECT_MONITOR'
  const sender = QorUsercenterNet.post_teacher_classorg_positions(
    classorgId,
    monitors,
    subject,
    type,
  )
  return (await write(sender, kind.nothing, { isRepeatable: true })).status === 'done'
}
