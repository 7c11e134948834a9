import { HttpButtonWidget } from '#packages/q_debug_tools/src/http/http_button_widget.tsx'
import { interventions } from '#packages/q_debug_tools/src/interventions/interventions.ts'
import { panelNavigator } from '#packages/q_debug_tools/src/widgets/tool_page.tsx'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'

let badge: OverlayHandle | null = null

/** Shows the badge from now on, whenever a setting affects requests and the panel is closed. */
export function showHttpFloatBtn(openRequests: () => void): void {
  const update = () => {
    // The panel shows the same settings, and needs the space.
    const isPanelOpen = panelNavigator.routes.value.length > 1
    // A test server alone is no reason: testers use one all day long.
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
