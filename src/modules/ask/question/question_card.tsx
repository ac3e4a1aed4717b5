import type { ReactNode } from 'react'
import './question_card.css'

interface QuestionCardProps {
  /** Above the card. */
  paperName?: string | undefined
  /** In the card, above the question. */
  label?: string | undefined
  children: ReactNode
}

/** Fills a page with a question, which scrolls in it. */
export function QuestionCard({ paperName, label, children }: QuestionCardProps) {
  return (
    <div className="question-card">
      {paperName && <h2 className="question-card__paper">{paperName}</h2>}
      <div className="question-card__sheet" tabIndex={0}>
        {label && <h3 className="question-card__label">{label}</h3>}
        {children}
      </div>
    </div>
  )
}
