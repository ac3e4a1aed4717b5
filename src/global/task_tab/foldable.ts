import { action, observable } from 'mobx'
import type { QorPage } from '../../common/list/qor_refresh_list_pages'
import { kind, type QorKind } from '../../json/qor_model'
import { type QorAnswer, valueOf } from '../../net/ask'

export interface Foldable {
  isExpanded: boolean
}

/** A row whose card folds out. It begins folded. */
export function foldable<Row extends object>(row: QorKind<Row>): QorKind<Row & Foldable> {
  return kind.into(row, (read) =>
    observable({ ...read, isExpanded: false }, undefined, { deep: false }),
  )
}

export const toggleFold = action((row: Foldable) => {
  row.isExpanded = !row.isExpanded
})

/** For `renew`. */
export function keepFold(former: Foldable, row: Foldable): void {
  row.isExpanded = former.isExpanded
}

/** The first card of a list shows what it holds. */
export async function firstUnfolded<Row extends Foldable>(
  pageNum: number,
  asked: Promise<QorAnswer<QorPage<Row>>>,
): Promise<QorAnswer<QorPage<Row>>> {
  const page = await asked
  const [first] = valueOf(page)?.rows ?? []
  if (first && pageNum === 1) toggleFold(first)
  return page
}
