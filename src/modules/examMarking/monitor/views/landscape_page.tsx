import type { ReactNode } from 'react'
import { QorSafeStack } from '../../../../common/page/qor_safe_stack'
import { useScreenState } from '../../../../kit/life/use_screen_state'
import { wishDisplay } from '../../../../kit/life/wish_display'
import './monitor_column.css'

const turned = {
  open: (signal: AbortSignal) =>
    void wishDisplay({ orientation: 'landscape', systemBars: 'navigation' }, signal),
}

/** The frame of the details and charts, which need the long side of the screen. */
export function LandscapePage(props: { title: string; actions?: ReactNode; children: ReactNode }) {
  useScreenState(() => turned)
  return (
    <QorSafeStack title={props.title} actions={props.actions}>
      <div className="monitor-column">{props.children}</div>
    </QorSafeStack>
  )
}
