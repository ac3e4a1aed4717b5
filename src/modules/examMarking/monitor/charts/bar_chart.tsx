import { BarChart as Bars } from 'echarts/charts'
import { DataZoomInsideComponent, GridComponent, LegendPlainComponent } from 'echarts/components'
import { type EChartsType, format, init, use as register } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'
import { useEffect, useRef } from 'react'
import { type BarChartOption, inTwoLines } from './bar_chart_options'

register([Bars, GridComponent, LegendPlainComponent, DataZoomInsideComponent, SVGRenderer])

interface BarChartProps {
  option: BarChartOption
  /** How long a line of the names below may be. Absent: they are level, and each has the room of its bar. */
  nameWidth?: number
}

/** Fills its place. What the user has hidden or scrolled to stays until the option's content changes. */
export function BarChart({ option, nameWidth }: BarChartProps) {
  const place = useRef<HTMLDivElement>(null)
  const drawn = useRef<{ chart: EChartsType; content?: string }>(undefined)
  useEffect(() => {
    if (!place.current) return undefined
    const chart = init(place.current, null, { renderer: 'svg' })
    drawn.current = { chart }
    const sizes = new ResizeObserver(() => {
      chart.resize()
      fitNames(chart, nameWidth)
    })
    chart.on('datazoom', () => fitNames(chart, nameWidth))
    sizes.observe(place.current)
    return () => {
      sizes.disconnect()
      chart.dispose()
    }
  }, [nameWidth])
  useEffect(() => {
    const content = JSON.stringify(option)
    if (!drawn.current || drawn.current.content === content) return
    drawn.current.content = content
    drawn.current.chart.setOption(option, { notMerge: true })
    fitNames(drawn.current.chart, nameWidth)
  }, [option, nameWidth])
  return (
    <div
      ref={place}
      role="figure"
      style={{ height: '100%', overflow: 'hidden', touchAction: 'none' }}
    />
  )
}

function fitNames(chart: EChartsType, nameWidth?: number): void {
  const [first = 0, second = 0] = [0, 1].map((at) => chart.convertToPixel({ xAxisIndex: 0 }, at))
  const width = nameWidth ?? second - first - 6
  const fits = (text: string) => format.getTextRect(text).width <= width
  const formatter = (name: string) => inTwoLines(name, fits)
  const axisLabel = { width, overflow: 'truncate', lineHeight: 15, formatter }
  chart.setOption({ xAxis: { axisLabel } })
}
