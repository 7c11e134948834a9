import { HttpButtonWidget } from '#packages/q_debug_tools/src/http/http_button_widget.tsx'
import { interventions } from '#packages/q_debug_tools/src/interventions/interventions.ts'
import { panelNavigator } from '#packages/q_debug_tools/src/widgets/tool_page.tsx'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'

let badge: OverlayHandle | null = null

/** From now on the badge is over the app, but not the panel, while anything acts on requests. */
export function showHttpFloatBtn(openRequests: () => void): void {
  const update = () => {
    // The panel says the same, and needs the room.
    const isPanelOpen = panelNavigator.routes.value.length > 1
    // Many test at a test server all day long, and the panel names it.
    const isWanted = !isPanelOpen && interventions.value.some(({ name }) => name !== 'server')
    if (isWanted === (badge !== null)) return
    badge?.close()
    badge = isWanted
      ? overlays.open(<HttpButtonWidget onTap={openRequests} />, { floating: true })
      : null
  }
  interventions.listen(update)
  panelNavigator.routes.listen(update)
  update()
}
