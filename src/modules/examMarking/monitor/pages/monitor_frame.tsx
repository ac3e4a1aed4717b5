/*
 * Draws the parts a monitor page is put together from: a head with title, figures and progress
 * ring, and a tab bar with its views. MonitorFrame and QuestionFigures read the page state handed
 * to them, while MonitorTabs keeps its own selection by label.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { QorTabBar } from '../../../../common/tabs/qor_tab_bar'
import { QorTabViews } from '../../../../common/tabs/qor_tab_views'
import type { MonitorPageState } from './monitor_page_state'
import { OwnPicture } from '../../../../kit/frame/own_picture'
import '../views/monitor_column.css'
import './monitor_frame.css'

interface MonitorFrameProps {
  /**
   * Only progress is picked, so the page state fits whatever type its rows have.
   */
  state: Pick<MonitorPageState<unknown>, 'progress'>
  title: string
  /** The lines below the paper's title. */
  figures: ReactNode
  children: ReactNode
}

/** The blue band of a monitor page, with the ring, above its tabs. */
export const MonitorFrame = observer(function MonitorFrame(props: MonitorFrameProps) {
  // Stays based on an empty list until the rows have loaded. The circle's pathLength of 100 makes
  // dash and per cent the same number: 37 draws 37 of 100 parts.
  const { progress } = props.state
  return (
    <div className="monitor-column">
      <div className="monitor-head">
        <OwnPicture
          src="images/shcedule_detail_soup.svg"
          alt=""
          className="monitor-head__picture"
        />
        <div
          role="progressbar"
          aria-label="进度"
          aria-valuenow={progress}
          className="monitor-head__ring"
        >
          <svg viewBox="0 0 84 84" aria-hidden>
            <circle cx={42} cy={42} r={39} strokeOpacity={0.3} />
            <circle cx={42} cy={42} r={39} pathLength={100} strokeDasharray={`${progress} 100`} />
          </svg>
          <b>{progress}%</b>
          进度
        </div>
        <div className="monitor-head__text">
          <h2>{props.title}</h2>
          {props.figures}
        </div>
      </div>
      {props.children}
    </div>
  )
})

export const QuestionFigures = observer(function QuestionFigures(props: {
  state: Pick<MonitorPageState<unknown>, 'summary' | 'average'>
}) {
  // The average is a load of its own and shows '-' without a value; the counts are blank before
  // the summary comes, as undefined renders nothing.
  const { summary, average } = props.state
  const paper = summary.value
  return (
    <>
      <p>本试卷合计 {paper?.questionCount} 题，</p>
      <p>
        客观题 {paper?.objectiveCount} 题，均分 <em>{average.value ?? '-'}</em> 分；
        <span>主观题 {paper?.subjectiveCount} 题</span>
      </p>
      <p>待处理问题卷 {paper?.waitExceptionCount} 份</p>
    </>
  )
})

/** The tabs by their labels. Each begins anew, and so loads, whenever it comes into view. */
export function MonitorTabs({ views }: { views: Record<string, ReactNode> }) {
  // A view of false leaves its tab out; the others keep the order of the keys.
  const tabs = Object.keys(views)
    .filter((label) => views[label] !== false)
    .map((label) => ({ label, value: label }))
  const [selected, onSelect] = useState(tabs[0]?.value ?? '')
  return (
    <>
      <QorTabBar {...{ tabs, selected, onSelect }} />
      <QorTabViews {...{ tabs, selected, onSelect }} discards>
        {(label) => views[label]}
      </QorTabViews>
    </>
  )
}
