import DatePickerView from 'antd-mobile/es/components/date-picker-view'
import { useState } from 'react'
import { QorWheelSheet } from './qor_wheel_sheet'

interface QorDatePickerProps {
  title: string
  /** Absent: today. */
  initialDateTime?: Date | undefined
  onConfirm: (date: Date) => void
}

/** A sheet to pick a day. */
export function QorDatePicker({ title, initialDateTime, onConfirm }: QorDatePickerProps) {
  const [date, setDate] = useState(() => initialDateTime ?? new Date())
  return (
    <QorWheelSheet title={title} height={260} onConfirm={() => onConfirm(date)}>
      <DatePickerView value={date} onChange={setDate} renderLabel={dateLabel} mouseWheel />
    </QorWheelSheet>
  )
}

const units: Partial<Record<string, string>> = { year: '年', month: '月', day: '日' }

function dateLabel(type: string, value: number): string {
  return `${value}${units[type] ?? ''}`
}
