/** Chooses the view for each state of a list. */

export { page2PageType } from '#packages/bq_paging_ui/model_transform.ts'
export { PageContainer, type PageContainerType } from '#packages/bq_paging_ui/page_container.tsx'
