/** Shows the gallery without the rest of the app; a section's name after "#" opens it at once. */

import { createRoot } from 'react-dom/client'
import '#app/components/standard/palette.css'
import { openGallery, openSection } from '#app/debug/gallery/gallery.tsx'
import { Navigator } from '#toolkit/navigator/navigator.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { watchScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const element = document.getElementById('app') as HTMLElement
watchScreen(element)
const navigator = new Navigator()
unawaited(openGallery(navigator), 'opening the gallery')
openSection(navigator, location.hash.slice(1))
createRoot(element).render(
  <OverlayLayer>
    <NavigatorView navigator={navigator} />
  </OverlayLayer>,
)
