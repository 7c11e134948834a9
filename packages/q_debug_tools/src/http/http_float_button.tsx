import { HttpButtonWidget } from '#packages/q_debug_tools/src/http/http_button_widget.tsx'
import { HttpHookController } from '#packages/q_debug_tools/src/http/httphook/http_hook_controller.ts'
import { type OverlayHandle, overlays } from '#toolkit/overlays.tsx'

let badge: OverlayHandle | null = null

/** From now on the traffic badge is over the app as long as requests are captured. */
export function showHttpFloatBtn(openRequests: () => void): void {
  HttpHookController.instance.enableHook.listen((isCapturing) => {
    badge?.close()
    badge = isCapturing
      ? overlays.open(<HttpButtonWidget onTap={openRequests} />, { floating: true })
      : null
  })
}
