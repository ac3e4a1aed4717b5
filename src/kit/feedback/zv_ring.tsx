import './zv_ring.css'

/** The turning ring of a wait. It appears only when the wait is not over at once. */
export function ZVRing() {
  return <div className="zv-ring" role="status" aria-label="加载中" />
}
