/*
 * Takes one plan whose lesson is still in preparation through its audit, in an order that matters:
 * a note is refused before the pass, and a second decision after it.
 */
import { assert, expect, test } from 'vitest'
import { SandboxState } from '../school/sandbox_state'
import { auditRecord } from './plan_records'
import type { Review } from './video_plan'
import { VideoPlans } from './video_plans'

test('only an auditor decides, and what has passed opens its lesson and takes only notes', () => {
  const state = new SandboxState(() => {})
  const plans = state.part(VideoPlans)
  const [auditor, teacher] = [state.account('operator'), state.account('teacher')]
  const plan = plans.toAudit(auditor).find(({ facts }) => facts.lesson?.isBeingPrepared)
  assert(plan)
  expect(plans.toAudit(teacher)).toEqual([])
  expect(() => plans.findToAudit(teacher, plan.facts.id)).toThrow('审核人')

  // The last video is the one that waits, as long as the plan's last question is the one left
  // open.
  const videoId = plan.videos.at(-1)?.video.videoId ?? ''
  const decide = (status: Review['status']) => () =>
    plan.review([videoId], { auditor, time: 0, status, message: '好' })
  expect(decide('APPEND')).toThrow('尚未通过')
  decide('SUCCESS')()
  expect(auditRecord(plan)).toMatchObject({ reviewedVideoCount: 2, pendingVideoCount: 0 })
  expect(plan.facts.lesson?.isBeingPrepared).toBe(false)
  expect(decide('FAILURE')).toThrow('只能追加说明')
  // An empty list would delete videos that the teacher uploaded.
  expect(() => plan.save(auditor, 0, [])).toThrow('自己上传')
})
