import type { ComponentProps } from 'react'
import './growing_text_area.css'

/** A `<textarea>` that is as high as its text, within the limits of `className`. */
export function GrowingTextArea({ className = '', ...field }: ComponentProps<'textarea'>) {
  return (
    <div className={`growing-text-area ${className}`} data-text={field.value}>
      <textarea {...field} />
    </div>
  )
}
