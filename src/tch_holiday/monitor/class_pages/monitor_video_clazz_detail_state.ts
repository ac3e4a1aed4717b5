/*
 * Loads the students of a class through its base class, and adds a second line of requests for the
 * sittings of one student. In that second line only the latest request counts. Opening ties it to
 * the signal of the screen, and choosing a class cancels it, so that an answer for the former
 * class is dropped.
 */
import type { QorId } from '../../../json/qor_json'
import { kind } from '../../../json/qor_model'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { Newest } from '../../../kit/life/newest'
import { ask, valueOf } from '../../../net/ask'
import { QorHolidayvideoNet as Net } from '../../../net/qor_holidayvideo_net'
import type { ChosenClass } from '../../models/classorg_info_model'
import {
  VideoMonitorDetailModel,
  VideoMonitorStudentPlayDetailModel,
} from '../../models/monitor_student_models'
import { ClassStudentsState } from '../class_students_state'
import type { MonitorClassArguments } from '../monitor_arguments'

/** Who of a class has watched a homework's video, and when. */
export class MonitorVideoClazzDetailState extends ClassStudentsState<VideoMonitorDetailModel> {
  private readonly homeworkId: QorId
  private readonly sittings = new Newest()

  constructor(args: MonitorClassArguments) {
    super(
      { classorgId: args.class_org_id, gradeClassName: args.grade_class_name },
      (id) => Net.get_teacher_holidayvideo_monitor_video_clazzdetail(args.homework_id, id),
      VideoMonitorDetailModel,
    )
    // A field can be set only after super has returned, which is why the request handed to super
    // reads args instead.
    this.homeworkId = args.homework_id
  }

  override open(signal: AbortSignal): void {
    // Comes first because super.open calls choose, and the override below already uses the
    // sittings.
    this.sittings.endWith(signal)
    super.open(signal)
  }

  override choose(chosen: ChosenClass): void {
    this.sittings.cancel()
    super.choose(chosen)
  }

  /** None when that has failed, or another student or class was chosen meanwhile. */
  async sittingsOf(stuUid: QorId): Promise<VideoMonitorStudentPlayDetailModel[] | undefined> {
    const sender = Net.get_teacher_holidayvideo_monitor_video_studetail(this.homeworkId, stuUid)
    const read = kind.list(VideoMonitorStudentPlayDetailModel)
    // Beginning anew overtakes the request before: after sittingsOf(1) and sittingsOf(2) in one
    // go, the first gives undefined and the second its list.
    const signal = this.sittings.begin()
    return valueOf(await ZVLoading.whileReading(ask(sender, read, signal), { signal }))
  }
}
