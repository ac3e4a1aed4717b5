import './task_badge.css'

interface TaskBadgeProps {
  /** Empty: there is no badge. */
  text: string
  /** The main colour unless given. */
  color?: string | undefined
  isOutlined?: boolean
}

/** A task's subject or kind, beside or above its name. */
export function TaskBadge({ text, color, isOutlined = false }: TaskBadgeProps) {
  if (!text) return null
  return (
    <span className={`task-badge ${isOutlined ? '' : 'task-badge--filled'}`} style={{ color }}>
      <span>{text}</span>
    </span>
  )
}
