export { ListDataSource } from '#packages/bq_paging_core/list_data_source.ts'
export {
  type ListModel,
  type ListResponse,
  PageException,
  type PageState,
} from '#packages/bq_paging_core/list_model.ts'
