/**
 * Shows the gallery without the phone and the rest of the app; a section's name after "#" opens it
 * at once.
 */

import { createRoot } from 'react-dom/client'
import '#app/components/standard/palette.css'
import { openSection } from '#app/pages/ui_gallery/sections.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { openGallery } from '#app/routers/open_gallery.tsx'
import { initNetWork } from '#app/start_network.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { watchScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const element = document.getElementById('app') as HTMLElement
watchScreen(element)
// Requests fail as they do on a phone without a network.
initNetWork()
unawaited(openGallery(), 'opening the gallery')
openSection(location.hash.slice(1))
createRoot(element).render(
  <OverlayLayer>
    <NavigatorView navigator={appNavigator} />
  </OverlayLayer>,
)
