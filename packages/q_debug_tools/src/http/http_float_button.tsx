import { HttpButtonWidget } from '#packages/q_debug_tools/src/http/http_button_widget.tsx'
import { interventions } from '#packages/q_debug_tools/src/interventions/interventions.ts'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'

let badge: OverlayHandle | null = null

/** From now on the badge is over the app as long as anything acts on its requests. */
export function showHttpFloatBtn(openRequests: () => void): void {
  const update = () => {
    // Many test at a test server all day long, and the panel names it.
    const isWanted = interventions.value.some(({ name }) => name !== 'server')
    if (isWanted === (badge !== null)) return
    badge?.close()
    badge = isWanted
      ? overlays.open(<HttpButtonWidget onTap={openRequests} />, { floating: true })
      : null
  }
  interventions.listen(update)
  update()
}
