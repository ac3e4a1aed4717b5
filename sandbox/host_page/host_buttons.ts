import { examButtons } from './exam_buttons'
import type { HostButton } from './host_button'
import { webButtons } from './web_buttons'

/** The buttons of the host page, under their headings. A feature adds its list here. */
export const hostButtons: Record<string, HostButton[]> = {
  考试: examButtons,
  网页: webButtons,
}
