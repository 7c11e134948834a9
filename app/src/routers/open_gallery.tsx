import { appNavigator } from '#app/routers/app_navigator.ts'
import { LazyView, loadView } from '#toolkit/lazy_view.tsx'

const load = () => import('#app/pages/ui_gallery/standard_test.tsx')

/** Opens the gallery of the app's components. Resolves when it has been closed. */
export const openGallery = (): Promise<unknown> =>
  appNavigator.push({ name: 'UI规范', view: <LazyView load={load} />, load: () => loadView(load) })
