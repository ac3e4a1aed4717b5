import { BarChart as Bars } from 'echarts/charts'
import { DataZoomInsideComponent, GridComponent, LegendPlainComponent } from 'echarts/components'
import { type EChartsType, init, use as register } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'
import { useEffect, useRef } from 'react'
import type { BarChartOption } from './bar_chart_options'

register([Bars, GridComponent, LegendPlainComponent, DataZoomInsideComponent, SVGRenderer])

/** Fills its place. What the user has hidden or scrolled to stays until the option's content changes. */
export function BarChart({ option }: { option: BarChartOption }) {
  const place = useRef<HTMLDivElement>(null)
  const drawn = useRef<{ chart: EChartsType; content?: string }>(undefined)
  useEffect(() => {
    if (!place.current) return undefined
    const chart = init(place.current, null, { renderer: 'svg' })
    drawn.current = { chart }
    const sizes = new ResizeObserver(() => chart.resize())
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
  }, [option])
  return (
    <div
      ref={place}
      role="figure"
      style={{ height: '100%', overflow: 'hidden', touchAction: 'none' }}
    />
  )
}
