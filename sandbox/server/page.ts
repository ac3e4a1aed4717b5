import type { QorJsonMap } from '../../src/json/qor_json'

/** One page of a longer list, as every list endpoint answers it. Pages count from 1. */
export function page<T>(
  items: T[],
  { pageNum, pageSize }: { pageNum: number; pageSize: number },
  show: (item: T) => QorJsonMap,
): QorJsonMap {
  return {
    totalCount: items.length,
    totalPage: Math.ceil(items.length / pageSize),
    dataList: items.slice((pageNum - 1) * pageSize, pageNum * pageSize).map(show),
  }
}
