import './marking_progress_retry.css'

/** Stands in place of the rows that could not be loaded. */
export function MarkingProgressRetry({ retry }: { retry: () => void }) {
  return (
    <button type="button" className="marking-progress-retry" onClick={retry}>
      加载失败，点击重试
    </button>
  )
}
