/*
 * Fills one file into each kind of cache and one into a project, clears the caches through the
 * page, and looks at what is left. The files belong to an engine started for the test, so the real
 * deleting code runs.
 */
import { createRoot } from 'react-dom/client'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { placeOfFilm } from '#app/cache/downloads.ts'
import { transCodeFolder } from '#app/pages/media/transcode/made_files.ts'
import SettingPage from '#app/pages/mine/setting_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

startEngine()

test('clearing the caches deletes downloads and copies, but no files of projects', async () => {
  const caches = [
    placeOfFilm('7', 'https://films.example/7/film.mp4'),
    `${transCodeFolder()}/left.mp4`,
    '/documents/imagecache/picture',
    '/support/Caches/proxies/clip.mp4',
  ]
  // Lies under the same documents folder as the picture cache, so clearing too high up in the tree
  // would take it along.
  const clip = '/documents/videoeditor/7/res/track/clip.mp4'
  await Promise.all([...caches, clip].map((path) => files.writeText(path, 'bytes')))
  createRoot(document.body).render(
    <OverlayLayer>
      <NavigatorView navigator={appNavigator} />
    </OverlayLayer>,
  )
  const view = <SettingPage />
  unawaited(appNavigator.push({ name: '/', view }), 'the settings')
  await page.getByRole('button', { name: '清除缓存' }).click()
  await expect.element(page.getByText('缓存已清除')).toBeVisible()
  // The order follows the list: four caches gone, then the project's clip still there.
  expect(await Promise.all([...caches, clip].map(files.exists))).toEqual([
    ...caches.map(() => false),
    true,
  ])
})
