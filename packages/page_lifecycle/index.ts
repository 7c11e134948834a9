/** Tells views when their page, or the whole app, comes to the front and when it is covered. */

export { appState } from '#packages/page_lifecycle/app_state.ts'
export {
  pageNavigatorObserver,
  usePageLifecycle,
} from '#packages/page_lifecycle/page_lifecycle.ts'
export { PlayOnReturn } from '#packages/page_lifecycle/play_on_return.ts'
