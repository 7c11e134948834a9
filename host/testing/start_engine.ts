/**
 * The media engine, the album and the real device for tests in the browser, connected to the
 * platform modules.
 */

import { beforeAll } from 'vitest'
import { albumFolderChannel } from '#host/device/native/album_contract.ts'
import { picturesChannel } from '#host/engine/media/pictures_contract.ts'
import { serveEngine } from '#host/engine/serve_engine.ts'
import { serveAlbum } from '#host/page/album.ts'
import { servePermissions } from '#host/page/permissions.ts'
import { phoneLink } from '#host/page/phone_link.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { socketLink } from '#platform/socket_link.ts'

/**
 * Call it once at the top of a test file. Files that run one after the other in the same browser
 * context share the phone and its files.
 */
export function startEngine(): void {
  beforeAll(async () => {
    const [app, page] = linkPair()
    const device = socketLink()
    serveEngine(page)
    const album = hostService(albumFolderChannel, device)
    servePermissions(page, album)
    serveAlbum(page, album, hostService(picturesChannel, app), () => {})
    connectHost(phoneLink(app, device))
    await loadDeviceInfo()
  })
}
