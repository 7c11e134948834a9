/** What surrounds the app: the phone's own views on its screen, and the control strip beside it. */

import { useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { networkSwitchChannel } from '#host/device/connectivity.ts'
import type { AlbumFolderService } from '#host/device/native/album_contract.ts'
import { AlbumDropZone } from '#host/page/album_drop_zone.tsx'
import { AlbumNews } from '#host/page/album_news.tsx'
import { AlbumSettings } from '#host/page/album_settings.tsx'
import { openAlbumUploads } from '#host/page/album_uploads.ts'
import type { AppLifecycle } from '#host/page/app_lifecycle.ts'
import { BrowserNotice } from '#host/page/browser_notice.tsx'
import { ControlStrip } from '#host/page/control_strip.tsx'
import { HomeScreen } from '#host/page/home_screen.tsx'
import { Notices } from '#host/page/notices.tsx'
import { ShareSheet } from '#host/page/share_sheet.tsx'
import { StatusBar } from '#host/page/status_bar.tsx'
import { connectivityChannel } from '#platform/connectivity.ts'
import type { HostLink } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { appService } from '#platform/rpc.ts'
import { NTFChannel } from '#proto/gen/notification_pb.js'
import { useNotifier } from '#toolkit/notifier.ts'

/**
 * What `showSurroundings` hands on unchanged. The two links are not interchangeable: `page` leads
 * to the app, `device` to the services of the phone.
 */
interface SurroundingsProps {
  readonly appLifecycle: AppLifecycle
  readonly album: AlbumFolderService
  /** The page's end of its link to the app. */
  readonly page: HostLink
  readonly device: HostLink
}

export function showSurroundings(props: SurroundingsProps): void {
  // Both `control-strip` and `screen` must be in the document by now, since the casts check
  // nothing. One React root serves both places: the phone's views reach the screen through a
  // portal and so share the state of the strip.
  const strip = document.getElementById('control-strip') as HTMLElement
  createRoot(strip).render(<Surroundings {...props} />)
}

function Surroundings({ appLifecycle, album, page, device }: SurroundingsProps) {
  // Renders again whenever the presence changes, whoever changes it.
  const presence = useNotifier(appLifecycle.presence)
  // Taken as online until the device answers. If the question fails, the error is logged and this
  // stays.
  const [online, setOnline] = useState(true)
  const [isAlbumOpen, setIsAlbumOpen] = useState(true)
  // The initializer runs on the first render only, so the strip, the news and the drop zone work
  // with one and the same object. A later `album` prop would not replace it.
  const [uploads] = useState(() => openAlbumUploads(album))

  useEffect(() => {
    // Any connection other than 'none' counts as online.
    hostService(connectivityChannel, device)
      .current()
      .then((connection) => setOnline(connection !== 'none'), console.error)
  }, [device])

  useEffect(() => {
    album.isOpenToApp().then(setIsAlbumOpen, console.error)
  }, [album])

  // The switch moves only once the device has accepted the change. A failure goes to the caller
  // and leaves the old position. The strip and the settings share this function and its state, so
  // they agree.
  async function switchAlbum(next: boolean) {
    await album.openToApp(next)
    setIsAlbumOpen(next)
  }

  async function switchNetwork(next: boolean) {
    const service = hostService(networkSwitchChannel, device)
    // The switch knows two positions only: on becomes 'wifi', off becomes 'none'.
    await service.setConnection(next ? 'wifi' : 'none')
    setOnline(next)
  }

  async function openUrl(url: string) {
    // This call goes to the app, not to the device. No reply, or one without `enable`, counts as
    // false.
    const reply = await appService(NTFChannel, page).notificationQRouter({ info: { url } })
    return reply?.enable ?? false
  }

  const show = () => {
    appLifecycle.presence.value = 'shown'
  }
  // Writing to the notifier is enough: the new value comes back through `useNotifier`, and
  // 'hidden', being neither 'shown' nor 'settings', brings up the home screen.
  const hide = () => {
    appLifecycle.presence.value = 'hidden'
  }
  return (
    <>
      <ControlStrip
        presence={presence}
        online={online}
        onBack={appLifecycle.pressBack}
        onHide={hide}
        onShow={show}
        onNetwork={switchNetwork}
        isAlbumOpen={isAlbumOpen}
        onAlbum={switchAlbum}
        onFiles={(files) => uploads.upload(files.map((file) => ({ file, album: '' })))}
        onOpen={openUrl}
      />
      {createPortal(
        <>
          <ShareSheet device={device} takeBack={appLifecycle.takeBack} />
          {presence === 'settings' ? (
            <AlbumSettings isAlbumOpen={isAlbumOpen} onAlbum={switchAlbum} onBack={show} />
          ) : (
            presence !== 'shown' && <HomeScreen presence={presence} onReturn={show} />
          )}
          <Notices>
            <BrowserNotice />
            <AlbumNews uploads={uploads} />
          </Notices>
          <AlbumDropZone uploads={uploads} />
          <StatusBar online={online} />
        </>,
        document.getElementById('screen') as HTMLElement,
      )}
    </>
  )
}
