/** Pagination of long lists, by page number and by cursor. */

import { type Call, numberField, textField } from '#sample_server/calls.ts'

/** By number: the app has reached the end when a page is empty. */
export function numberedPage<Item>(call: Call, items: readonly Item[]): Item[] {
  const page = Math.max(numberField(call, 'pageNum', 1), 1)
  const size = Math.max(numberField(call, 'pageSize', 20), 1)
  return items.slice((page - 1) * size, page * size)
}

/**
 * By cursor: each page says where the next one starts; the last one says "no_more". What has gone
 * offline is dropped from the pages, which leaves the second one empty.
 */
export function cursorPage<Item>(call: Call, items: readonly Item[]) {
  const start = Number.parseInt(textField(call, 'pcursor'), 10) || 0
  const count = Math.max(numberField(call, 'count', 10), 1)
  const end = start + count
  const offline = Array<null>(items.length > count ? count : 0).fill(null)
  const listed = [...items.slice(0, count), ...offline, ...items.slice(count)]
  return {
    items: listed.slice(start, end).filter((item) => item !== null),
    pcursor: end < listed.length ? String(end) : 'no_more',
    count,
  }
}
