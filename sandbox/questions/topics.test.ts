/*
 * Checks how replies, thanks and withdrawals change a topic's status, and that a post to several
 * topics is refused as a whole. Each case builds its own state.
 */
import { expect, test } from 'vitest'
import { SandboxState } from '../school/sandbox_state'
import { Topics } from './topics'

function school() {
  const state = new SandboxState(() => {})
  return { topics: state.part(Topics), teacher: state.account('teacher') }
}

test('a topic is unanswered while the pupil has the last word', () => {
  const { topics, teacher } = school()
  const topic = topics.named('分式方程我总是算错')
  const statuses = [topic.roleStatus(teacher)]
  topics.post(teacher, [topic], { text: '也要。' })
  statuses.push(topic.roleStatus(teacher))
  topics.postAsPupil(topic, { action: 'THANKS' })
  statuses.push(topic.roleStatus(teacher))
  // Index 45 is the reply posted above. As a ROLLBACK notice it no longer counts, nor do the
  // thanks, so the pupil's words are last again.
  topics.withdraw(teacher, topic, topic.replies[45] ?? topic.question)
  expect([...statuses, topic.roleStatus(teacher)]).toEqual(['UN_DO', 'DO', 'UN_READ', 'UN_DO'])
})

test.each([
  ['第1题的答案', '该问答已关闭'],
  ['移项为什么', '该问答已关闭'],
  ['昨天的打卡', '答疑时间已过'],
])('a reply to several topics goes into none when "%s" refuses it', (words, reason) => {
  const { topics, teacher } = school()
  const open = topics.named('视频里')
  const post = () => topics.post(teacher, [open, topics.named(words)], { text: '好' })
  expect(post).toThrow(reason)
  expect(open.replies).toHaveLength(2)
})
