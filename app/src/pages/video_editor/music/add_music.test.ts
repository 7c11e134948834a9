/*
 * Runs addMusic with the app's own navigator, project store, file store and list of used songs;
 * the toast, addSound and the HTTP download are replaced. Before a test, a new project is open
 * with the library and a category page above the editor, so the pages that are left show whether
 * the library was closed. The number of downloads shows whether a stored file was found again, and
 * the number of addSound calls whether a song reached the project. Failures are injected for one
 * call at a time, so that the next attempt succeeds.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { configCacheManager } from '#app/cache/config_cache_manager.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { readMusic } from '#app/model/music.ts'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { disposeState } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { addMusic } from '#app/pages/video_editor/music/add_music.ts'
import { usedMusic } from '#app/pages/video_editor/music/used_music.ts'
import { addSound, fetchSound } from '#app/pages/video_editor/panels/sound/library_sounds.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { files } from '#platform/files.ts'

vi.mock('#app/components/standard/standard_toast_widget.tsx')
// Only addSound is replaced. findSound and fetchSound stay real, since the tests count the
// downloads that these cause.
vi.mock('#app/pages/video_editor/panels/sound/library_sounds.ts', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  addSound: vi.fn(),
}))
const download = vi.spyOn(HttpManager.instance, 'download')

startDevice()

const musicUrl = 'https://static.plumo.example/music/湖面-7.m4a'
const song = readMusic({ id: 7, name: '湖面', musicUrl, duration: 24 })
const editor = 'plumo://dock/video/editor'
const library = 'plumo://dock/editorMusicPage'
const category = 'plumo://dock/music/classifyDetail'
const openPages = () => appNavigator.routes.value.map(({ name }) => name)
const open = (name: string) => void appNavigator.push({ name, view: null })

/**
 * Plays a successful download: a file must exist at the path before true is returned, because
 * later lookups look for it.
 */
const receive = async (path: string) => {
  await files.write(path, new Uint8Array(3))
  return true
}

/** Delays the next download until the returned function is called. */
function holdDownload() {
  // The Promise constructor runs its callback at once, so letCome is already the resolver when it
  // is returned.
  let letCome = () => {}
  const held = new Promise<void>((resolve) => (letCome = resolve))
  download.mockImplementationOnce((_, path) => held.then(() => receive(path)))
  return letCome
}

beforeEach(async () => {
  vi.clearAllMocks()
  download.mockImplementation((_, path) => receive(path))
  await SpUtil.open()
  disposeState()
  newVideoProject(sampleProject([{ seconds: 9 }]))
  // The condition never holds, so this pops as far as the navigator allows. The root is opened
  // only if nothing is left, which gives the same four pages either way.
  appNavigator.popUntil(() => false)
  if (!appNavigator.top) open('/')
  for (const page of [editor, library, category]) open(page)
})

test('a song is downloaded once, and added once for two quick taps', async () => {
  // The second call returns without a toast: isAdding is set before the first await, but the first
  // call is still looking for a stored file, so no download is under way yet.
  await Promise.all([addMusic(song), addMusic(song)])
  expect(openPages()).toEqual(['/', editor])
  expect(addSound).toHaveBeenCalledOnce()

  await addMusic(song)
  expect(download).toHaveBeenCalledOnce()
  const [used] = usedMusic()
  await files.remove(used?.localUrl ?? '')
  await addMusic(song)
  expect(download).toHaveBeenCalledTimes(2)
  // An earlier version may have kept the login page of a Wi-Fi.
  await files.writeText(used?.localUrl ?? '', '<p>')
  await addMusic(song)
  expect(download).toHaveBeenCalledTimes(3)
  // One call for the two quick taps, and one for each of the three later ones, whether or not they
  // had to download.
  expect(addSound).toHaveBeenCalledTimes(4)
  expect(usedMusic()).toEqual([{ ...song, selected: false, localUrl: expect.any(String) }])
  expect(showQToast).not.toHaveBeenCalled()
})

test('a song whose address changes is known by its id', async () => {
  const signed = (signature: string, changes = {}) => ({
    ...song,
    id: 12n,
    musicUrl: `${musicUrl}?sign=${signature}`,
    ...changes,
  })
  const used = () => usedMusic().filter(({ id }) => id === 12n)
  await addMusic(signed('one'))
  await addMusic(signed('two'))
  expect(download).toHaveBeenCalledOnce()

  // The record of the download expires before the file goes.
  const [first] = used()
  // The song from the list carries its localUrl, so the file is found even without the record.
  vi.spyOn(configCacheManager, 'getCache').mockResolvedValueOnce(null)
  if (first) await addMusic(first)
  expect(download).toHaveBeenCalledOnce()

  await files.remove(first?.localUrl ?? '')
  // No download is refused here, so the new address must have been requested before the download,
  // not after a failure as in the next test.
  vi.spyOn(HttpService, 'requestMusicUrl').mockResolvedValueOnce(`${musicUrl}?sign=three`)
  if (first) await addMusic(first)
  expect(download.mock.lastCall?.[0]).toBe(`${musicUrl}?sign=three`)
  expect(used()).toMatchObject([{ musicUrl: `${musicUrl}?sign=three` }])
  await fetchSound({ ...signed('four'), name: '水滴' }, () => {})
  // The three downloads are those signed one, three and four. The first two share id and name, and
  // so a path, despite their different signatures; the last has the same id but another name, and
  // must not overwrite their file.
  const [path, again, other] = download.mock.calls.map(([, path]) => path)
  expect(again).toBe(path)
  expect(other).not.toBe(path)
})

test('a song whose address has expired in an open list comes from its new one', async () => {
  download.mockImplementationOnce(async (url, _, callBack) => {
    // The reported status marks the failure as a refusal, upon which fetchMusic asks for a new
    // address and downloads once more.
    callBack?.onDownloadFailure?.(0, 'refused', url, 'badStatus')
    return false
  })
  vi.spyOn(HttpService, 'requestMusicUrl').mockResolvedValueOnce(`${musicUrl}?sign=new`)
  await addMusic({ ...song, id: 13n })
  expect(download.mock.lastCall?.[0]).toBe(`${musicUrl}?sign=new`)
  expect(openPages()).toEqual(['/', editor])
})

test('a song that earlier versions have listed several times is listed once', async () => {
  const entry = (musicUrl: string) => JSON.stringify({ id: 5, name: '湖面', musicUrl })
  await SpUtil.putStringList('local_music', [entry('new'), entry('old')])
  // The array must match in length too, so this also proves that the second entry is gone. The
  // first one in the list wins.
  expect(usedMusic()).toMatchObject([{ id: 5n, musicUrl: 'new' }])
})

test.each([
  ['cannot be fetched', () => download.mockResolvedValueOnce(false)],
  [
    'comes as a web page',
    () =>
      download.mockImplementationOnce(async (_, path) => {
        // The download itself reports success here; only the content of the file shows that it is
        // no song.
        await files.writeText(path, '<p>请登录</p>')
        return true
      }),
  ],
  ['cannot be copied', () => vi.mocked(addSound).mockRejectedValueOnce(new Error('disk full'))],
])('a song that %s leaves the library open, and can be tried again', async (_, fail) => {
  fail()
  // A random id keeps the rows apart: a file stored by one of them would otherwise be found by the
  // next, which would then download nothing.
  const other = { ...song, id: BigInt(Math.floor(Math.random() * 1e9)) }
  await addMusic(other)
  expect(vi.mocked(showQToast).mock.calls).toEqual([['歌曲加载失败了，请点击重新加载']])
  expect(openPages()).toEqual(['/', editor, library, category])
  await addMusic(other)
  expect(openPages()).toEqual(['/', editor])
})

test('a late song is added while its project is open, and closes only the library', async () => {
  const late = (id: bigint) => ({ ...song, id, musicUrl: `https://static.plumo.example/${id}.m4a` })
  const letFirstCome = holdDownload()
  const adding = addMusic(late(8n))
  // The download starts only after some awaits. Once it has, a second tap meets a download in
  // progress and gets the toast, unlike the two quick taps above.
  await expect.poll(() => download).toHaveBeenCalled()
  await addMusic(late(9n))
  expect(vi.mocked(showQToast).mock.calls).toEqual([['当前有正在下载的歌曲，请稍后重试']])
  appNavigator.popUntil(({ name }) => name === editor)
  open('plumo://dock/video/editorCover')
  letFirstCome()
  await adding
  expect(addSound).toHaveBeenCalledOnce()
  // The remembered library page is no longer among the routes, so closing it pops nothing and the
  // cover page stays.
  expect(openPages()).toEqual(['/', editor, 'plumo://dock/video/editorCover'])

  const letSecondCome = holdDownload()
  const addingToOther = addMusic(late(9n))
  await expect.poll(() => download).toHaveBeenCalledTimes(2)
  newVideoProject(sampleProject([{ seconds: 9 }]))
  letSecondCome()
  await addingToOther
  // Still the one call for song 8: addMusic stops before addSound when its project is no longer
  // open.
  expect(addSound).toHaveBeenCalledOnce()
  // fetchMusic lists the song as soon as its file is there, before addMusic checks the project.
  expect(usedMusic().map(({ id }) => id)).toContain(9n)
})
