import { boardButtons } from './board_buttons'
import { examButtons } from './exam_buttons'
import type { HostButton, SchoolButton } from './host_button'
import { punchInButtons } from './punch_in_buttons'
import { pupilButtons } from './pupil_buttons'
import { questionButtons } from './question_buttons'
import { webButtons } from './web_buttons'

/** The buttons of the host page, under their headings. A feature adds its list here. */
export const hostButtons: Record<string, (HostButton | SchoolButton)[]> = {
  考试: examButtons,
  答疑: questionButtons,
  打卡: punchInButtons,
  学生: pupilButtons,
  白板: boardButtons,
  网页: webButtons,
}
