import type { ReactNode } from 'react'
import { TaskBadge } from '../../../global/task_tab/task_badge'
import './homework_card_head.css'

const badgeColors: Record<string, string> = {
  READING: '#27b9d5',
  SCHEDULING: '#8679ff',
  ONLINE: 'var(--success-color)',
}

interface HomeworkCardHeadProps {
  name: string
  courseName: string
  /** Of the homework: it colours the subject. */
  type: string
  /** In place of the type's. */
  color?: string
  /** Outlined, after the subject. */
  tag?: string | undefined
  /** A line below the name. */
  status?: ReactNode
}

/** The upper part of a homework's card. */
export function HomeworkCardHead(props: HomeworkCardHeadProps) {
  const { name, courseName, type, color = badgeColors[type], tag = '', status } = props
  return (
    <div className="homework-card-head">
      <div className="homework-card-head__title">
        <TaskBadge text={courseName} color={color} />
        <TaskBadge text={tag} isOutlined />
        <h2 className="homework-card-head__name">{name}</h2>
      </div>
      {status && <div className="homework-card-head__status">{status}</div>}
    </div>
  )
}
