import type { ListModel } from '#packages/bq_paging_core/index.ts'
import type { PageContainerType } from '#packages/bq_paging_ui/page_container.tsx'

/** Items are shown whatever happens to the list, so that a refresh never hides them. */
export function page2PageType({ data, state }: ListModel<unknown>): PageContainerType {
  if (data.length > 0) return 'content'
  return state === 'loaded' ? 'empty' : state
}
