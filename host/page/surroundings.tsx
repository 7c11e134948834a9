/** What lies around the app: the phone's own pictures on its screen, and the control strip beside it. */

import { useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { type NetworkSwitchService, networkSwitchChannel } from '#host/device/connectivity.ts'
import type { AppLife } from '#host/page/app_life.ts'
import { ControlStrip } from '#host/page/control_strip.tsx'
import { HomeScreen } from '#host/page/home_screen.tsx'
import { ShareSheet } from '#host/page/share_sheet.tsx'
import { StatusBar } from '#host/page/status_bar.tsx'
import { type ConnectivityService, connectivityChannel } from '#platform/connectivity.ts'
import type { HostLink } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { appService } from '#platform/rpc.ts'
import { NTFChannel } from '#proto/gen/notification_pb.js'
import { useStream } from '#toolkit/use_stream.ts'

interface SurroundingsProps {
  readonly appLife: AppLife
  /** The page's end of its road to the app. */
  readonly page: HostLink
  readonly device: HostLink
}

export function showSurroundings(props: SurroundingsProps): void {
  const strip = document.getElementById('control-strip') as HTMLElement
  createRoot(strip).render(<Surroundings {...props} />)
}

function Surroundings({ appLife, page, device }: SurroundingsProps) {
  const presence = useStream(appLife.presence) ?? 'shown'
  const [online, setOnline] = useState(true)

  useEffect(() => {
    hostService<ConnectivityService>(connectivityChannel, device)
      .current()
      .then((connection) => setOnline(connection !== 'none'), console.error)
  }, [device])

  async function switchNetwork(next: boolean) {
    const service = hostService<NetworkSwitchService>(networkSwitchChannel, device)
    await service.setConnection(next ? 'wifi' : 'none')
    setOnline(next)
  }

  async function openUrl(url: string) {
    const reply = await appService(NTFChannel, page).notificationQRouter({ info: { url } })
    return reply?.enable ?? false
  }

  const show = () => appLife.presence.next('shown')
  return (
    <>
      <ControlStrip
        presence={presence}
        online={online}
        onBack={appLife.pressBack}
        onHide={() => appLife.presence.next('hidden')}
        onShow={show}
        onNetwork={switchNetwork}
        onOpen={openUrl}
      />
      {createPortal(
        <>
          <ShareSheet device={device} />
          {presence !== 'shown' && <HomeScreen presence={presence} onReturn={show} />}
          <StatusBar online={online} />
        </>,
        document.getElementById('screen') as HTMLElement,
      )}
    </>
  )
}
