/** Reports the lifecycle of the app's named pages and tabs to the performance monitors. */

export { BQPage, observePages } from '#packages/bq_page/bq_page.tsx'
export { PageTab } from '#packages/bq_page/page_tab.tsx'
