/** What the page of a list shows in each of the list's states. */

export { page2PageType } from '#packages/bq_paging_ui/model_transform.ts'
export { PageContainer, type PageContainerType } from '#packages/bq_paging_ui/page_container.tsx'
