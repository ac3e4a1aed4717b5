/*
 * Opens the page of a task's answer videos with editing on, by a direct jump. The ids arrive as
 * strings and become BigInts, which keep digits that a number loses beyond 2^53.
 */
import { QorRouter } from '../../src/kit/navigation/qor_router'
import { AnswerQuesVideoWithSectionPage } from '../../src/modules/holidayHomework/answerQuestion/videos/answer_ques_video_with_section_page'

/** `ids`: of the plan and of the homework. */
export function openTrial({
  ids,
  ...task
}: {
  name: string
  task_type: string
  ids: [string, string]
}) {
  const args = { ...task, holiday_video_id: BigInt(ids[0]), homework_id: BigInt(ids[1]) }
  void QorRouter.fadeJump(() => <AnswerQuesVideoWithSectionPage args={args} editing />)
}
