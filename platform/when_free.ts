/** Calls back once the page has nothing else to do. Some web views have no idle callbacks. */
export function whenFree(callback: () => void, options?: IdleRequestOptions): void {
  if ('requestIdleCallback' in window) requestIdleCallback(callback, options)
  else setTimeout(callback)
}
