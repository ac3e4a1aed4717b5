import PickerView from 'antd-mobile/es/components/picker-view'
import { useMemo, useState } from 'react'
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
  const value = useMemo(() => [date.getFullYear(), date.getMonth() + 1, date.getDate()], [date])
  return (
    <QorWheelSheet title={title} height={260} onConfirm={() => onConfirm(date)}>
      <PickerView
        columns={(chosen) => dateColumns(chosen.map(Number))}
        value={value}
        onChange={(chosen) => setDate(movedTo(date, chosen.map(Number)))}
        mouseWheel
      />
    </QorWheelSheet>
  )
}

/** The same time on another day, or on the last of a month that is too short. */
function movedTo(date: Date, [year = 0, month = 0, day = 0]: number[]): Date {
  const moved = new Date(date)
  moved.setFullYear(year, month - 1, Math.min(day, daysOf(year, month)))
  return moved
}

function dateColumns([year = 0, month = 0, day = 0]: number[]) {
  const thisYear = new Date().getFullYear()
  const days = entries(1, daysOf(year, month), '日')
  // a wheel whose value is missing would go back to its first entry: the 31st is the last one
  const last = days.at(-1)
  if (last) last.value = Math.max(last.value, day)
  return [entries(thisYear - 10, thisYear + 10, '年'), entries(1, 12, '月'), days]
}

function entries(first: number, last: number, unit: string) {
  return Array.from({ length: last - first + 1 }, (_, at) => ({
    label: `${first + at}${unit}`,
    value: first + at,
  }))
}

function daysOf(year: number, month: number): number {
  return new Date(year, month, 0).getDate()
}
