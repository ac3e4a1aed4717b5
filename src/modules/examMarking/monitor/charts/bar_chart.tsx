import { BarChart as Bars } from 'echarts/charts'
import { DataZoomInsideComponent, GridComponent, LegendPlainComponent } from 'echarts/components'
import { type EChartsType, format, init, use as register } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'
import { useEffect, useRef } from 'react'
import { type BarChartOption, inTwoLines } from './bar_chart_options'

register([Bars, GridComponent, LegendPlainComponent, DataZoomInsideComponent, SVGRenderer])

/** Fills its place. What the user has hidden or scrolled to stays until the option's content changes. */
export function BarChart({ option }: { option: BarChartOption }) {
  const place = useRef<HTMLDivElement>(null)
  const drawn = useRef<{ chart: EChartsType; content?: string }>(undefined)
  useEffect(() => {
    if (!place.current) return undefined
    const chart = init(place.current, null, { renderer: 'svg' })
    drawn.current = { chart }
    const sizes = new ResizeObserver(() => {
      chart.resize()
      fitNames(chart)
    })
    chart.on('datazoom', () => fitNames(chart))
    sizes.observe(place.current)
    return () => {
      sizes.disconnect()
      chart.dispose()
    }
  }, [])
  useEffect(() => {
    const content = JSON.stringify(option)
    if (!drawn.current || drawn.current.content === content) return
    drawn.current.content = content
    drawn.current.chart.setOption(option, { notMerge: true })
    fitNames(drawn.current.chart)
  }, [option])
  return (
    <div
      ref={place}
      role="figure"
      style={{ height: '100%', overflow: 'hidden', touchAction: 'none' }}
    />
  )
}

const narrowestName = 36

/** Level names have two lines, as wide as their bar. Where the bars are narrow, not each has its name. */
function fitNames(chart: EChartsType): void {
  const { xAxis } = chart.getOption() as { xAxis: { axisLabel: { rotate?: number } }[] }
  if (xAxis[0]?.axisLabel.rotate) return
  const [first = 0, second = 0] = [0, 1].map((at) => chart.convertToPixel({ xAxisIndex: 0 }, at))
  // one bar alone has all the room
  const step = second - first || chart.getWidth()
  const interval = Math.ceil(narrowestName / step) - 1
  const width = step * (interval + 1) - 6
  const fits = (text: string) => format.getTextRect(text).width <= width
  const formatter = (name: string) => inTwoLines(name, fits)
  // the chart keeps a pixel back
  const axisLabel = { interval, width: width + 1, overflow: 'truncate', lineHeight: 15, formatter }
  chart.setOption({ xAxis: { axisLabel } })
}
