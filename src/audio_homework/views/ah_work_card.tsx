import type { ReactNode } from 'react'
import { HDEnumDefine } from '../../modules/homework/hd_enum_define'
import { OwnPicture } from '../../kit/frame/own_picture'
import './ah_work_card.css'

interface AHWorkCardProps {
  /** The level that is stamped on its corner. Absent: no stamp. */
  stamp?: number | undefined
  title?: string
  /** At the other end of the title's line. */
  action?: ReactNode
  children: ReactNode
}

/** The rest of the page: the work, and below it, on a tablet beside it, what the teacher says. */
export function AHWorkCards({ children }: { children: ReactNode }) {
  return <div className="ah-work-cards">{children}</div>
}

/** A white block of a reading or punch-in page: the student's work, or what the teacher says. */
export function AHWorkCard({ stamp, title, action, children }: AHWorkCardProps) {
  return (
    <section className="ah-work-card" aria-label={title}>
      {stamp !== undefined && <Stamp level={stamp} />}
      {title && (
        <h2 className="ah-work-card__title">
          {title}
          {action}
        </h2>
      )}
      {children}
    </section>
  )
}

function Stamp({ level }: { level: number }) {
  const name = level > 0 ? HDEnumDefine.levelStrMap.get(level) : undefined
  return (
    <OwnPicture
      className="ah-work-card__stamp"
      src={`images/homework_state_${name ?? 'needCorrect'}.svg`}
      alt={`等级 ${name ?? '待修正'}`}
      width={68}
      height={68}
    />
  )
}
