import { useState } from 'react'

/**
 * What a list marks as chosen, and what to call with the row that was tapped: it is marked at once,
 * because the list is on its way out while the page changes.
 */
export function usePicked<T>(current: T): [shown: T, pick: (row: T) => void] {
  const [picked, setPicked] = useState<{ row: T }>()
  return [picked ? picked.row : current, (row) => setPicked({ row })]
}
