export { appState } from '#packages/page_lifecycle/app_state.ts'
export {
  type PageLifecycleChangedReason,
  type PageLifecycleObserver,
  pageNavigatorObserver,
  usePageLifecycle,
} from '#packages/page_lifecycle/page_lifecycle.ts'
