/*
 * Draws a notice with a sync button from the flag in StudentSync. As an observer it appears when
 * check() raises the flag and goes when a sync clears it, with no state of its own.
 */
import { observer } from 'mobx-react-lite'
import { ZVInkWell } from '../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../kit/frame/own_picture'
import type { StudentSync } from './student_sync'
import './student_sync_banner.css'

/** Shows only while the students of the homework are out of date. */
export const StudentSyncBanner = observer(function StudentSyncBanner(props: { sync: StudentSync }) {
  const { sync } = props
  if (!sync.needSyncStudents) return null
  return (
    <div className="student-sync-banner">
      <span>当前作业学生数据未同步，请手动同步</span>
      <ZVInkWell callBack={() => void sync.sync()}>
        <OwnPicture src="images/ic_monitor_async.svg" alt="" width={12} height={12} />
        同步
      </ZVInkWell>
    </div>
  )
})
