/** The panel: a window over the running app, with pages of its own. */

import { DebuggerRegister } from '#packages/q_debug_tools/src/register.ts'
import styles from '#packages/q_debug_tools/src/widgets/debug_window.module.css'
import { panelNavigator, showToolPage } from '#packages/q_debug_tools/src/widgets/tool_page.tsx'
import { SerialQueue } from '#platform/serial_queue.ts'
import { LazyView, loadView } from '#toolkit/lazy_view.tsx'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { overlays } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

const loadHome = () => import('#packages/q_debug_tools/src/widgets/debug_dialog_widget.tsx')

// An empty route below the panel's home, so that the home can be swiped away like other pages.
unawaited(panelNavigator.push({ name: 'app', view: null, opaque: false }), 'making the panel')

const isOpen = () => panelNavigator.routes.value.length > 1

/** Closes the panel if it is open. Otherwise opens it at a registered page, or at its home. */
export function showDebuggerDialog(initialRoute?: string): void {
  if (isOpen()) hideDebuggerDialog()
  else openWindow(initialRoute)
}

/** Opens one window after the last one has closed, since both would show the same pages. */
const windows = new SerialQueue()

function openWindow(initialRoute: string | undefined) {
  const view = <LazyView load={loadHome} />
  const closed = panelNavigator.push({ name: 'tools', view, load: () => loadView(loadHome) })
  const home = panelNavigator.top
  const route = initialRoute && DebuggerRegister.instance.getPageRoute(initialRoute)
  if (route) showToolPage(route.title, <LazyView load={route.page} />)

  const isWanted = () => panelNavigator.routes.value[1] === home
  const showing = windows.run(async () => {
    // The panel has already been closed again.
    if (!isWanted()) return
    const window = overlays.open(<DebugWindow />, {
      barrier: 'rgb(0 0 0 / 26%)',
      closesOnTapBeside: false,
      onBack: () => unawaited(panelNavigator.maybePop(), 'going back in the panel'),
      from: { transform: 'translateX(100%)' },
    })
    await Promise.race([closed, window.closed])
    // A tester has closed the window from the desk.
    if (isWanted()) hideDebuggerDialog()
    window.close()
    await window.closed
  })
  unawaited(showing, 'showing the panel')
}

export function hideDebuggerDialog(): void {
  panelNavigator.popUntil(() => false)
}

/** Closes the panel for some work in the app, and opens it again when the work has ended. */
export async function stepAside(work: Promise<unknown>): Promise<void> {
  hideDebuggerDialog()
  await work
  if (!isOpen()) showDebuggerDialog()
}

const DebugWindow = () => (
  <section className={styles.window} aria-label="QDebugTools">
    <NavigatorView navigator={panelNavigator} />
  </section>
)
