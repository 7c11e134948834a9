/** Lists that load page by page, with their state. */

export { ListDataSource } from '#packages/bq_paging_core/list_data_source.ts'
export type {
  ListModel,
  ListResponse,
} from '#packages/bq_paging_core/list_model.ts'
export type { ListContent } from '#packages/bq_paging_core/list_pager.ts'
