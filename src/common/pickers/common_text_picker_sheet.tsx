import PickerView from 'antd-mobile/es/components/picker-view'
import { useState } from 'react'
import { QorWheelSheet } from './qor_wheel_sheet'

interface CommonTextPickerSheetProps {
  title: string
  dataSource: readonly string[]
  selectedIndex: number
  /** Told what the wheel shows when it is confirmed, also when it was not turned. */
  onSelected: (index: number) => void
}

/** A sheet to pick one of a few texts. */
export function CommonTextPickerSheet(props: CommonTextPickerSheetProps) {
  const { title, dataSource, selectedIndex, onSelected } = props
  const [index, setIndex] = useState(selectedIndex)
  return (
    <QorWheelSheet title={title} height={240} onConfirm={() => onSelected(index)}>
      <PickerView
        columns={[dataSource.map((label, value) => ({ label, value }))]}
        defaultValue={[selectedIndex]}
        onChange={([value]) => setIndex(Number(value))}
        mouseWheel
      />
    </QorWheelSheet>
  )
}
