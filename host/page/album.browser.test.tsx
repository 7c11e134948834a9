/*
 * Takes the album through its whole path in a real browser: files are dropped onto the page, the
 * app's channel lists and reads them, and the user then withdraws and restores the permission. The
 * app's calls and the page's services meet over a linked pair, while the device is reached through
 * a socket. The steps build on each other: the picture that is read is the one dropped at the
 * start.
 */
import { expect, test } from 'vitest'
import { page as browser, cdp, server } from 'vitest/browser'
import { albumFolderChannel } from '#host/device/native/album_contract.ts'
import { picturesChannel } from '#host/engine/media/pictures_contract.ts'
import { serveEngine } from '#host/engine/serve_engine.ts'
import { serveAlbum } from '#host/page/album.ts'
import { serveAppLifecycle } from '#host/page/app_lifecycle.ts'
import { servePermissions } from '#host/page/permissions.ts'
import { phoneLink } from '#host/page/phone_link.ts'
import { showSurroundings } from '#host/page/surroundings.tsx'
import { type AlbumItem, albumChannel } from '#platform/album.ts'
import { bridgeToHost } from '#platform/bridge.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { permissions } from '#platform/permissions.ts'
import { socketLink } from '#platform/socket_link.ts'

test('what is dropped onto the phone is in its album, as long as the user allows it', async () => {
  document.body.innerHTML = '<div id="screen"></div><aside id="control-strip"></aside>'
  const [app, page] = linkPair()
  const device = socketLink()
  const appLifecycle = serveAppLifecycle(page)
  const album = hostService(albumFolderChannel, device)
  servePermissions(page, album)
  serveEngine(page)
  serveAlbum(page, album, hostService(picturesChannel, app), appLifecycle.openSettings)
  connectHost(phoneLink(app, device))
  await loadDeviceInfo()
  showSurroundings({ appLifecycle, album, page, device })

  // One drop holds a good file and a bad one: the refusal of the second must not keep the first
  // out.
  await drop('assets/images/account_fail.png', 'package.json')
  await expect.element(browser.getByText('手机相册新增 1 项')).toBeVisible()
  await expect.element(browser.getByText('package.json 不是可用的照片或视频')).toBeVisible()
  await browser.getByRole('button', { name: '知道了' }).click()

  const channel = bridgeToHost(albumChannel)
  const all = { albumId: '', mediaType: 0, loc: 0, len: 10_000_000 } as const
  const { data } = await channel.getAssetList(all)
  const { id: assetId, path } = data.find(({ path }) => path.includes('account_fail')) as AlbumItem
  // Without a `format` of 1 the item does not count as lying in the cloud, so the answer comes
  // without the wait of three seconds.
  expect(await channel.getFullSizeFile({ assetId })).toBe(path)
  const size = { path: null, width: 30, height: 30, format: 0, quality: 100 } as const
  const bytes = await channel.getMediaImage({ assetId, ...size })
  // Decoding shows that the bytes are a picture, and that it was drawn at the width asked for.
  expect((await createImageBitmap(new Blob([bytes as BlobPart]))).width).toBe(30)

  await channel.goPermissionSetting()
  const permission = browser.getByRole('switch', { name: '照片和视频' })
  await permission.click()
  await expect.element(permission).not.toBeChecked()
  history.back()
  // Going back takes effect later, so the test waits until the app is in front again before it
  // asks for the permission.
  await expect.poll(() => appLifecycle.presence.value).toBe('shown')
  expect(await permissions.status('photos')).toBe('permanentlyDenied')
  // The refusal comes from the guard around the album's calls, which asks the device before each
  // one; its code must survive the way over the bridge.
  await expect(channel.getAlbumList()).rejects.toMatchObject({
    code: 'needPermission',
  })

  await browser.getByRole('switch', { name: '相册权限' }).click()
  await expect.poll(() => permissions.request('storage')).toBe('granted')
  // An object with the key 0 compares just the first album, however many the device has.
  expect(await channel.getAlbumList()).toMatchObject({ data: { 0: { albumId: '' } } })
})

/** As the browser does it when a user lets go of these files over the page. */
async function drop(...names: string[]) {
  // The browser itself opens the files, so it needs their full paths on disk.
  const files = names.map((name) => `${server.config.root}/${name}`)
  const data = { items: [], files, dragOperationsMask: 1 }
  for (const type of ['dragEnter', 'dragOver', 'dragOver', 'drop'] as const) {
    // Each event is awaited, so that the page gets them in the order of a real drag.
    await cdp().send('Input.dispatchDragEvent', { type, x: 100, y: 100, data })
  }
}
