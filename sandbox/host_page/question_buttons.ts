/*
 * Opens conversations between pupils and teachers, and lets a pupil ask again while one is open on
 * the screen.
 */
import { topicRecord } from '../questions/topic_records'
import { Topics } from '../questions/topics'
import type { HostButton, SchoolButton } from './host_button'

const firstQuestion = '老师，第12题'

/**
 * A group is found by its name, which is also its label; other conversations need words of their
 * question. Where the search finds nothing, the screen gets null.
 */
const conversation = (label: string, words = label): HostButton => ({
  label,
  route: '/AskChatListPage',
  arguments: (call) => {
    const topic = call.state.part(Topics).search(words)
    return topic ? topicRecord(call, topic) : null
  },
})

export const questionButtons: (HostButton | SchoolButton)[] = [
  conversation('学生提问', firstQuestion),
  conversation('长对话', '分式方程我总是算错'),
  conversation('我的提问', '这周的错题订正'),
  conversation('增根讨论组'),
  conversation('数学思维小组'),
  conversation('高一数学答疑群'),
  {
    label: '学生追问',
    // The answer appears in the log of the host page.
    act: ({ state }) => {
      const topics = state.part(Topics)
      const topic = topics.named(firstQuestion)
      if (!topic.isOpen) return '“学生提问”已关闭'
      topics.postAsPupil(topic, { text: '老师，我还有一点不明白，能再讲一遍吗？' })
      return '学生已在“学生提问”中追问，在对话底部上拉即可看到'
    },
  },
]
