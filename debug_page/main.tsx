/** The page with which testers inspect the app from their desk, through the app's web server. */

import { createRoot } from 'react-dom/client'
import '#debug_page/look.css'
import { stayConnected } from '#debug_page/connection/live.ts'
import { followInterventions } from '#debug_page/views/interventions.tsx'
import { followLog } from '#debug_page/views/log/lines.ts'
import { followNetwork } from '#debug_page/views/network/captures.ts'
import { Page } from '#debug_page/views/page.tsx'

followNetwork()
followInterventions()
followLog()
stayConnected()
const element = document.querySelector('#page')
if (element) createRoot(element).render(<Page />)
