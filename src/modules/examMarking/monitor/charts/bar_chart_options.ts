import type { BarSeriesOption } from 'echarts/charts'
import type {
  DataZoomComponentOption,
  GridComponentOption,
  LegendComponentOption,
} from 'echarts/components'
import type { ComposeOption } from 'echarts/core'

export type BarChartOption = ComposeOption<
  BarSeriesOption | GridComponentOption | LegendComponentOption | DataZoomComponentOption
>

/** The three bars of a question or a teacher. */
export interface ProgressBars {
  label: string
  marked: number
  arbitrations: number | undefined
  exceptions: number | undefined
}

const lineColor = '#d9dde8'
const textColor = '#39393b'
const axisLine = { show: true, lineStyle: { color: lineColor, width: 1 } }
/** A longer one would begin before the left edge. */
const longestSlantedName = 6
/** More names than these would run into each other on a phone. */
const namesInSight = 12

const kinds = [
  { name: '教师已阅数', key: 'marked', color: '#64A3FF' },
  { name: '产生仲裁量', key: 'arbitrations', color: '#FFBB69' },
  { name: '阅卷异常', key: 'exceptions', color: '#FF8097' },
] as const

export function progressOption(rows: readonly ProgressBars[]): BarChartOption {
  const labels = rows.map(({ label }) => label)
  return {
    legend: {
      left: 14,
      top: 14,
      itemGap: 20,
      itemWidth: 16,
      itemHeight: 8,
      textStyle: { color: '#606266', fontSize: 12 },
      inactiveColor: '#ccc',
    },
    grid: { left: 40, right: 20, top: 60, bottom: 60 },
    ...axes(labels, labels.every(({ length }) => length <= longestSlantedName) ? 20 : 0),
    series: kinds.map(({ name, key, color }) => ({
      name,
      // each bar is as wide as the figure above it
      barWidth: '27%',
      ...bars(
        rows.map((row) => row[key] ?? 0),
        color,
      ),
    })),
    dataZoom: [{ type: 'inside', startValue: 0, endValue: 9 }],
  }
}

/** Who has nothing of their own to mark has no bar. */
export function markersOption(
  markers: readonly { name: string; bar: number | undefined }[],
): BarChartOption {
  const shown = markers.filter((marker) => marker.bar !== undefined)
  const values = shown.map(({ bar = 0 }) => bar)
  const names = shown.map(({ name }) => name)
  return {
    grid: { left: 50, right: 20, top: 30, bottom: 44 },
    ...axes(names),
    series: [{ barWidth: '40%', ...bars(values, '#64A3FF') }],
    dataZoom: shown.length > namesInSight ? [{ type: 'inside', endValue: namesInSight - 1 }] : [],
  }
}

/** Breaks a name that does not fit, between its words if that is enough. */
export function inTwoLines(name: string, fits: (text: string) => boolean): string {
  if (fits(name)) return name
  // some characters of rare names are two units long
  const letters = Array.from(name)
  const before = (at: number) => letters.slice(0, at).join('')
  const after = (at: number) => letters.slice(at).join('')
  const words = letters.flatMap((letter, at) => (' ·'.includes(letter) ? at + 1 : []))
  let at = words.findLast((one) => fits(before(one)) && fits(after(one))) ?? letters.length - 1
  while (at > 1 && !fits(before(at))) at--
  return `${before(at)}\n${after(at)}`
}

function axes(labels: string[], rotate = 0): BarChartOption {
  return {
    xAxis: {
      type: 'category',
      data: labels,
      axisLabel: { color: textColor, rotate },
      axisTick: { show: true, alignWithLabel: true, interval: 0 },
      axisLine,
    },
    yAxis: {
      type: 'value',
      minInterval: 1,
      splitLine: { lineStyle: { color: lineColor, type: 'dotted' } },
      axisLine,
      axisLabel: { color: textColor },
    },
  }
}

function bars(data: number[], color: string): BarSeriesOption {
  return {
    type: 'bar',
    data,
    barGap: 0,
    barMaxWidth: 28,
    label: { show: true, position: 'top', fontSize: 10, color: '#909399' },
    itemStyle: { color },
  }
}
