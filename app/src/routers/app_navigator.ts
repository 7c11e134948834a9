/** The app's navigator, for views and for code without a view. */

import { toastObserver } from '#app/components/standard/standard_toast_widget.tsx'
import { loggerRouteObserver } from '#app/logger/logger_route_observer.ts'
import { pageNavigatorObserver } from '#packages/page_lifecycle/index.ts'
import { QNavigator } from '#packages/qrouter_generator/index.ts'

export const appNavigator = new QNavigator([
  pageNavigatorObserver,
  loggerRouteObserver,
  toastObserver,
])
