/*
 * Holds back a fake school's detail answers so that a reload and a change of class overlap, then
 * lets them through. The former class's students have to vanish at the moment of the change, and a
 * loading overlay put up elsewhere has to outlast the answers.
 */
import { expect, test } from 'vitest'
import { RefreshScheduleListEvent } from '../../audio_homework/correcting/correcting_events'
import { ZVEventBus } from '../../kit/events/zv_event_bus'
import { ZVLoading } from '../../kit/feedback/zv_loading'
import { FakeSchool, openedWith } from '../../testing/fake_school'
import { screenLife } from '../../testing/screen_life'
import { settle } from '../../testing/settle'
import { ScheduleDetailState } from './schedule_detail_state'

const detail = 'getScheduleOrReadingDetail'

test("a class never stands over another's students, and a reload lifts no overlay", async () => {
  const school = new FakeSchool()
  school.reply(
    'class_info',
    [1, 2].map((seq) => ({ classId: seq, seq })),
  )
  school.reply(detail, ({ classId }) => ({
    submittedStuInfos: [{ stuId: 5, stuName: (classId as string[])[0] ?? '' }],
  }))
  const send = school.hold(detail)
  const args = { homework_id: '9', homework_name: '', marking_mode: '', marking_type: 'SCHEDULING' }
  const state = new ScheduleDetailState(args)
  const { signal } = screenLife()
  state.open(signal)
  await send()
  ZVEventBus.fire(new RefreshScheduleListEvent())
  await settle()
  state.selectClass(1)
  expect(state.waitingStudents).toEqual([])
  // This promise never settles, so the overlay should stay; a reload that hid it would turn the
  // check below false.
  void ZVLoading.during(new Promise(() => {}), { signal })
  await send(1)
  await send()
  expect(ZVLoading.visible).toBe(true)
  state.jumpToCorrectPage(state.waitingStudents, 0)
  // Each answer names its student after the class asked for, so '2' proves that the second class's
  // answer is the one kept.
  expect(openedWith('/PIHCorrectPage')).toMatchObject({
    stuInfos: [{ stuName: '2' }],
    marking_type: 'SCHEDULING',
  })
})
