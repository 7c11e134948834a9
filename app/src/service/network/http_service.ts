/**
 * All calls to the product's server, except those for one-click films and those in
 * `pages/analyze/`.
 */

export * from '#app/service/network/account_endpoints.ts'
export * from '#app/service/network/college_endpoints.ts'
export * from '#app/service/network/editor_endpoints.ts'
export * from '#app/service/network/feed_endpoints.ts'
