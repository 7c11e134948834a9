/** The app's one way to the product's server. */

export type { AppCookieValues } from '#packages/plumo_network/cookie_interceptor.ts'
export { HttpManager } from '#packages/plumo_network/http_manager.ts'
export {
  type DownloadCallBack,
  type NetworkCacheOptions,
  NetworkError,
  type NetworkFields,
  type NetworkRequest,
  NetworkResponse,
  successResult,
} from '#packages/plumo_network/http_model.ts'
export {
  fullUrl,
  type HttpInterceptor,
} from '#packages/plumo_network/interceptor.ts'
export { LogPoolManager } from '#packages/plumo_network/log_pool_manager.ts'
