/*
 * Runs the whole editor page inside the app's navigator, with a started engine, stored drafts and
 * files, and only single calls replaced by mocks. A typical test opens the page with picked media
 * or a draft, waits until a cover is there, edits, and leaves through the sheet that asks about
 * saving. Store, drafts, files, account and navigator are shared by the tests, so what one changes
 * it has to put back, and the editor has to be closed before the next begins. Where the order of
 * events matters, a test holds the edit queue or a promise and lets go at a chosen moment.
 */
import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import type { Subject } from 'rxjs'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { videoEditorChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { PlayStateService } from '#app/grpcx_init/vela_services/host_reports.ts'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { saveCover } from '#app/pages/video_editor/cover/cover.ts'
import * as SqliteHander from '#app/pages/video_editor/editing/drafts_table.ts'
import { changeProject, runEdit } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  playOrPauseVideo,
  seekToTime,
  updatePreview,
} from '#app/pages/video_editor/editing/preview_control.ts'
import { rollBackAction } from '#app/pages/video_editor/editing/roll_back.ts'
import {
  getProjectDraftList,
  saveToDraftAction,
} from '#app/pages/video_editor/editing/video_editor_db_utils.ts'
import { tryExport } from '#app/pages/video_editor/export/export_gate.ts'
import { copyTrack, cutTrack } from '#app/pages/video_editor/panels/clip/clip_actions.ts'
import { applyFilter } from '#app/pages/video_editor/panels/filter/filter_actions.ts'
import {
  filterCategories,
  noFilter,
} from '#app/pages/video_editor/panels/filter/filter_category.ts'
import { deleteClip } from '#app/pages/video_editor/project/edits/delete_clip.ts'
import { assetIdOf, displayRangeOf } from '#app/pages/video_editor/project/project_element.ts'
import { newVideoProject } from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { holdEdits } from '#app/pages/video_editor/testing/hold_edits.ts'
import VideoEditorPage from '#app/pages/video_editor/video_editor_page.tsx'
import { store } from '#app/redux/store.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { networkSwitchChannel } from '#host/device/connectivity.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { HttpManager, NetworkResponse } from '#packages/plumo_network/index.ts'
import type { PageArguments } from '#packages/qrouter_generator/index.ts'
import { files } from '#platform/files.ts'
import { hostService } from '#platform/host_service.ts'
import { socketLink } from '#platform/socket_link.ts'
import { changed } from '#proto/changed.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'
import {
  type PlayStatusRequest,
  PlayStatusRequestSchema,
  PlayStatusType,
} from '#proto/gen/preview_pb.js'
import { PMVideoFilterModelSchema, type VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import {
  type VideoThumbnailResponse,
  VideoThumbnailResponseSchema,
} from '#proto/gen/video_editor_pb.js'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { watchScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

// A busy machine takes longer for a cover than users would wait.
vi.mock('#toolkit/with_timeout.ts', () => ({
  // Hands the work back without any limit. Vitest lifts the mock above the imports, so the modules
  // under test get this one.
  withTimeout: (work: Promise<unknown>) => work,
}))

startEngine()
const album = '/external/album'
const photo = create(MediaSchema, { path: `${album}/IMG_20260118_173512.jpg`, type: 0 })
const film = create(MediaSchema, { path: `${album}/VID_20260405_145301.mp4`, type: 1 })

/**
 * The arguments of the login and export pages that were shown, in order; the export test reads
 * them.
 */
const opened: PageArguments[] = []
const otherPage = (name: string) => ({
  transition: 'none' as const,
  view(_: string, args: PageArguments) {
    opened.push(args)
    return <p>{name}</p>
  },
})
/**
 * Stand for the two pages that the editor opens by address, so that their own code plays no part.
 */
const pages = new Map([
  ['plumo://dock/login', otherPage('登录页')],
  ['plumo://dock/export', otherPage('导出页')],
])

beforeAll(async () => {
  await SpUtil.open()
  // The navigator has to know its pages before the first push.
  appNavigator.init({ pages, interceptors: [] })
  unawaited(appNavigator.push({ name: '/', view: '首页' }), 'the first page')
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.height = '844px'
  frame.style.setProperty('--inset-bottom', '0px')
  watchScreen(frame)
  createRoot(frame).render(
    <OverlayLayer>
      <NavigatorView navigator={appNavigator} />
    </OverlayLayer>,
  )
})
beforeEach(async () => {
  // No page fits this condition, so everything above the first page is closed, including an editor
  // that a failed test left open.
  appNavigator.popUntil(() => false)
  // The project leaves the store when its editor closes; a new editor should not meet the old one.
  await expect.poll(project).toBeUndefined()
  // Waits for the deletion of its files.
  await runEdit(async () => {})
})

const open = (view: React.ReactNode) =>
  unawaited(appNavigator.push({ name: 'editor', view, transition: 'none' }), 'the editor')
const project = () => store.getState().videoState.projectWrapper
const state = () => store.getState().videoPageState
/**
 * The cover appears once the project is open and its first frame has been drawn, so it serves as
 * the sign that opening is over.
 */
const isReady = () => expect.poll(() => Boolean(state().coverData)).toBe(true)
/**
 * Holds one folder for each project, named after its id.
 */
const projectFolders = () => files.list('/documents/videoeditor')
/** Presses the back key, and chooses an action of the sheet. */
async function leave(choice: string) {
  // Asks the page as the back key does, so the editor can put up its question instead of closing.
  await appNavigator.maybePop()
  // An earlier sheet may still be fading out.
  await page.getByRole('button', { name: choice }).last().click()
}

test('an edited project is saved and opened again; an unsaved one leaves no files', async () => {
  open(<VideoEditorPage pickedMedia={[film, photo]} />)
  await isReady()
  seekToTime(userTimeRange(0.5, 0))
  // Both are started without waiting in between. The queue runs them one after the other: two
  // clips become three by the cut and four by the copy.
  await Promise.all([cutTrack(), copyTrack()])
  await expect.poll(() => project()?.trackAssets.length).toBe(4)
  // Takes back the copy alone, so three clips go into the draft.
  await rollBackAction()
  await expect.element(page.getByText('撤销: 复制')).toBeVisible()
  await leave('保存至草稿箱')
  await expect.element(page.getByText('首页')).toBeVisible()
  await expect.poll(project).toBeUndefined()

  const [draft] = await getProjectDraftList(0)
  expect(draft?.trackAssets).toHaveLength(3)
  // Only fields that were set are stored, including those set to zero.
  const row = await SqliteHander.getVideoDarft(draft?.projectId ?? 0n)
  // Fields are stored under their numbers, and a 64-bit id as a string, since a JSON number could
  // not hold it exactly.
  const stored = JSON.parse(row?.data ?? '')
  expect(stored).toMatchObject({ 1: String(row?.darft_id), 12: 0, 28: 0 })
  expect(stored).not.toHaveProperty('11')
  // The prop is left out where there is no draft, rather than passed as undefined.
  open(<VideoEditorPage {...(draft && { videoProjectWrapper: draft })} />)
  await isReady()
  const cover = project()?.coverUrl ?? ''
  expect(cover).toBe(draft?.coverUrl)
  // Another format gives another first frame, and with it a new cover file beside the old one.
  await updatePreview(PhotoGenerateScaleType.LANDSCAPE_SCALE)
  await expect.poll(() => project()?.coverUrl).not.toBe(cover)
  const newCover = project()?.coverUrl ?? ''
  // The app is hidden, and the phone may end it.
  appState.value = 'paused'
  // Hiding the app saves by itself, so the stored draft names the new cover at this point.
  await expect.poll(async () => (await getProjectDraftList(0))[0]?.coverUrl).toBe(newCover)
  appState.value = 'resumed'
  // Leaving without saving must also take back that automatic save.
  await leave('直接退出')
  // The new cover belongs to no draft any more and goes. The old one has to stay, as the stored
  // draft names it again.
  await expect.poll(() => files.exists(newCover)).toBe(false)
  expect(await files.exists(cover)).toBe(true)
  // 720 is the width of the upright format; the wide one, chosen above, has 1280.
  expect((await getProjectDraftList(0))[0]).toMatchObject({ videoWidth: 720, coverUrl: cover })
})

test.each([
  ['the back key', () => appNavigator.maybePop()],
  ['Escape', () => userEvent.keyboard('{Escape}')],
])(
  '%s closes the panel, then the sheet, and then asks; the focus moves back, too',
  async (_, goBack) => {
    open(<VideoEditorPage pickedMedia={[photo]} />)
    await isReady()
    // Returns the element, so that the focus can be compared with the very button that was
    // pressed.
    const tap = async (name: string) => {
      const button = page.getByRole('button', { name, exact: true })
      await button.click()
      return button.element()
    }
    const tool = await tap('剪辑')
    const item = await tap('变速')
    const panel = page.getByRole('region', { name: '变速' })
    await expect.element(panel).toBeVisible()
    // The focus has to enter the panel, not the tools behind it, which are inert.
    await userEvent.keyboard('{Tab}')
    expect(panel.element().contains(document.activeElement)).toBe(true)
    expect(item.closest('[inert]')).not.toBeNull()

    // Each step back closes one layer and returns the focus to the button that opened it: first
    // the panel, then the sheet.
    await goBack()
    await expect.poll(() => document.activeElement).toBe(item)
    await goBack()
    await expect.poll(() => document.activeElement).toBe(tool)
    const question = page.getByText('是否保存改动至草稿箱')
    // Two steps back have closed the layers but must not ask yet; the third one does.
    await expect.element(question).not.toBeInTheDocument()
    await goBack()
    await expect.element(question).toBeVisible()
    await page.getByRole('button', { name: '直接退出', exact: true }).click()
  },
)

test('a draft without its view for the engine opens like any other', async () => {
  const made = await newVideoProject([film, photo])
  const draft = changed(made, { videoEditorProject: undefined })
  await saveToDraftAction(draft)
  open(<VideoEditorPage videoProjectWrapper={draft} />)
  await isReady()
  // The engine's view is derived again from the two clips when the draft opens.
  expect(project()?.videoEditorProject?.trackAssets).toHaveLength(2)
  await leave('直接退出')
})

test('a draft shows its own film, even if it opens before the last editor has closed', async () => {
  // The first project is complete before the second is begun, as the awaits in the list run in
  // turn.
  const [first, second] = [await newVideoProject([film]), await newVideoProject([photo])]
  await Promise.all([first, second].map((draft) => saveToDraftAction(draft)))
  open(<VideoEditorPage videoProjectWrapper={first} />)
  await isReady()
  // Remembered now, because the second editor is on top a moment later.
  const closing = appNavigator.top
  open(<VideoEditorPage videoProjectWrapper={second} />)
  await expect.poll(() => project()?.projectId).toBe(second.projectId)
  // Closes the first editor only after the second has its project, so its clean-up comes late and
  // must not touch what the second one shows.
  if (closing) appNavigator.close(closing)
  // Asks the engine and not the store: the film that it has loaded must have the length of the
  // second project.
  const shown = async () => (await videoEditorChannelApi.getTotalTime()).time
  await expect.poll(shown).toBeCloseTo(project()?.resDuration ?? 0)
  await leave('直接退出')
})

test('a draft that was opened offline gets its colour filter with the network', async () => {
  const network = hostService(networkSwitchChannel, socketLink())
  const made = await newVideoProject([photo])
  // A path that no longer leads to a file, so the filter has to be loaded again.
  const filter = create(PMVideoFilterModelSchema, { resourceFiles: ['/moved/silver.png'] })
  const trackAssets = made.trackAssets.map((clip) => changed(clip, { filter }))
  await saveToDraftAction(changed(made, { trackAssets }))
  await network.setConnection('none')
  // Opens `made`, which has no filter. The filter comes from the stored draft, which is what
  // counts on opening.
  open(<VideoEditorPage videoProjectWrapper={made} />)
  await expect.element(page.getByText('滤镜加载失败，请检查网络后重试')).toBeVisible()
  // With a login and the right to export, the attempt gets as far as the missing filter.
  AccountManager.instance.user = loggedInUser(undefined, ['VIDEO_EDIT'])
  await tryExport()
  await expect
    .element(page.getByText('滤镜“黑白”加载失败，请检查网络，或去掉该滤镜后导出'))
    .toBeVisible()
  AccountManager.instance.user = null
  // Writes a file where the download was asked to put it, as a real one would, and works for one
  // call.
  vi.spyOn(HttpManager.instance, 'download').mockImplementationOnce(async (_, path) => {
    await files.write(path, new Uint8Array(1))
    return true
  })
  // Nothing is pressed here: the return of the network alone starts the loading again.
  await network.setConnection('wifi')
  // The clip now names the loaded file instead of the moved one.
  await expect
    .poll(() => project()?.trackAssets[0]?.filter?.resourceFiles)
    .toEqual(['/support/colour_filters/silver.png'])
  await leave('直接退出')
})

test('an export waits for a filter that is still loading, and names one that does not come', async () => {
  open(<VideoEditorPage videoProjectWrapper={await newVideoProject([photo])} />)
  await isReady()
  AccountManager.instance.user = loggedInUser(undefined, ['VIDEO_EDIT'])
  let giveUp = () => {}
  // A download that neither succeeds nor fails until the test calls `giveUp`.
  const arrival = new Promise<boolean>((resolve) => {
    giveUp = () => resolve(false)
  })
  vi.spyOn(HttpManager.instance, 'download').mockReturnValueOnce(arrival)
  const [filter = noFilter] = filterCategories[1]?.filters ?? []
  // Not awaited, since it could not end before the download does.
  unawaited(applyFilter(filter, 'all'), 'choosing a filter')
  const attempt = tryExport()
  // For this half second the export has to wait for the filter.
  await new Promise((resolve) => setTimeout(resolve, 500))
  giveUp()
  await attempt
  await expect
    .element(page.getByText(`滤镜“${filter.name}”加载失败，请检查网络，或去掉该滤镜后导出`))
    .toBeVisible()
  AccountManager.instance.user = null
  await leave('直接退出')
})

test('a draft that another window has deleted does not open', async () => {
  const draft = await newVideoProject([photo])
  // The missing folder is enough for the draft to count as deleted.
  await files.remove(`/documents/videoeditor/${draft.projectId}`)
  open(<VideoEditorPage videoProjectWrapper={draft} />)
  await expect.element(page.getByText('草稿已被删除')).toBeVisible()
  await expect.element(page.getByText('首页')).toBeVisible()
  expect(project()).toBeUndefined()
})

test('a draft opens as it is stored, though the list that shows it is older', async () => {
  const { projectId } = await newVideoProject([photo])
  const draft = (title: string, modifyTime: bigint) => ({ projectId, title, modifyTime })
  // The same id is used for a second project, so the list's copy and the stored draft are two
  // states of one project.
  const shown = changed(await newVideoProject([photo], projectId), draft('旧', 1n))
  // Stored directly, because `saveToDraftAction` would set the time of change to now and lose the
  // order of 1 and 2.
  await SqliteHander.insertVideoDarft(changed(shown, draft('新', 2n)))
  open(<VideoEditorPage videoProjectWrapper={shown} />)
  await isReady()
  expect(project()?.title).toBe('新')
  await leave('直接退出')
})

test('the cover shows the first frame after each edit, and after undoing', async () => {
  open(<VideoEditorPage pickedMedia={[film, photo]} />)
  await isReady()
  const first = state().coverData
  // With the clips reversed the photo comes first, so the first frame is a different picture.
  await changeProject((edited) => changed(edited, { trackAssets: edited.trackAssets.toReversed() }))
  await expect.poll(() => state().coverData).not.toEqual(first)
  await rollBackAction()
  await expect.poll(() => state().coverData).toEqual(first)
  await leave('直接退出')
})

test('a chosen cover is removed with its clip, and restored with it', async () => {
  open(<VideoEditorPage pickedMedia={[film, photo]} />)
  await isReady()
  const first = state().coverData
  const [, second] = project()?.trackAssets ?? []
  if (!second) throw new Error('there is no second clip')
  // The time counts from the start of the whole video: one second into the second clip.
  await saveCover({ seconds: displayRangeOf(second).startTime + 1 })
  const chosen = state().coverData
  expect(chosen).not.toEqual(first)
  await changeProject((edited) => deleteClip(edited, assetIdOf(second)))
  // Without its clip the chosen cover has no source, so the first frame takes its place again.
  await expect.poll(() => state().coverData).toEqual(first)
  await rollBackAction()
  // Undoing brings back the choice as well as the clip, not just a first frame.
  await expect.poll(() => state().coverData).toEqual(chosen)
  await leave('直接退出')
})

test('a draft that is saved right after an edit has the new cover', async () => {
  open(<VideoEditorPage pickedMedia={[film, photo]} />)
  await isReady()
  const first = state().coverData
  // Keeps the edit in the queue while the user already chooses to save.
  const letGo = holdEdits()
  const edit = changeProject((edited) =>
    changed(edited, { trackAssets: edited.trackAssets.toReversed() }),
  )
  // The save is asked for before the edit has run, so it has to wait for the edit and for the
  // cover that follows from it.
  await leave('保存至草稿箱')
  letGo()
  await edit
  await expect.element(page.getByText('首页')).toBeVisible()
  const [draft] = await getProjectDraftList(0)
  // Compares the contents of the file, as its path alone would not tell which picture is in it.
  expect(await files.read(draft?.coverUrl ?? '')).not.toEqual(first)
})

test('playing stops at the end, and then starts from the beginning', async () => {
  open(<VideoEditorPage pickedMedia={[film]} />)
  await isReady()
  const length = project()?.duration ?? 0
  // Leaves 0.3 s to play, so that the end comes soon.
  seekToTime(userTimeRange(length - 0.3, 0))
  playOrPauseVideo(true)
  await expect.poll(() => state().isPlaying).toBe(false)
  expect(state().currentTime.start).toBeCloseTo(length, 1)
  playOrPauseVideo(true)
  // A time before the place where the first run began can only come from a new start.
  await expect.poll(() => state().currentTime.start).toBeLessThan(length - 0.3)

  // The last time that a phone reports may be that of the last frame.
  const reports = PlayStateService.onPlayStatusChanged as Subject<PlayStatusRequest>
  reports.next(create(PlayStatusRequestSchema, { status: PlayStatusType.End }))
  // The report carries no time of its own, yet the playhead must stand exactly at the end.
  expect(state()).toMatchObject({ isPlaying: false, currentTime: { start: length } })
})

test('the format of the video changes, but not twice within two seconds', async () => {
  open(<VideoEditorPage pickedMedia={[photo]} />)
  await isReady()
  const shape = page.getByRole('button', { name: '画面比例' }).element() as HTMLElement
  // Clicks the element itself, twice without a pause; waiting between the clicks could use up the
  // two seconds.
  shape.click()
  shape.click()
  await expect.element(page.getByText('切换太频繁了')).toBeVisible()
  await expect.poll(() => state().scaleType).toBe(PhotoGenerateScaleType.LANDSCAPE_SCALE)
  // From upright to wide, and no further: the second click has changed nothing.
  expect(project()).toMatchObject({ videoWidth: 1280, videoHeight: 720 })
})

test('the editor is blocked while a draft is being saved', async () => {
  open(<VideoEditorPage pickedMedia={[photo]} />)
  await isReady()
  // Makes the save last until `letGo`, so that the message and the blocked editor can be looked
  // at.
  const letGo = holdEdits()
  await leave('保存至草稿箱')
  await expect.element(page.getByText('正在保存到草稿中')).toBeVisible()
  const editor = page.getByRole('button', { name: '导出' }).element()
  expect(editor.closest('[inert]')).not.toBeNull()
  letGo()
  await expect.element(page.getByText('首页')).toBeVisible()
  // The block must go with the editor, or the page below could not be used.
  expect(page.getByText('首页').element().closest('[inert]')).toBeNull()
})

test('a save that fails is told and keeps the editor open', async () => {
  open(<VideoEditorPage pickedMedia={[photo]} />)
  await isReady()
  // A number that cannot be stored, which makes the save fail.
  await changeProject((open) => changed(open, { focusTime: Number.NaN }))
  await leave('保存至草稿箱')
  await expect.element(page.getByText('保存草稿失败，请重试')).toBeVisible()
  expect(project()?.trackAssets).toHaveLength(1)
  // Counted after the failed save and before leaving, so that the one folder that goes is that of
  // this project.
  const folders = await projectFolders()
  await leave('直接退出')
  await expect.poll(projectFolders).toHaveLength(folders.length - 1)
})

test('leaving while the project is being created leaves no files', async () => {
  // Other projects have folders here as well, so the test looks only at names that are new.
  const before = await projectFolders()
  // Earlier tests may still be deleting theirs.
  const added = async () => (await projectFolders()).filter((name) => !before.includes(name))
  open(<VideoEditorPage pickedMedia={[film, photo]} />)
  await expect.poll(added).toHaveLength(1)
  // Closes the page as soon as the folder exists, while the media may still be on their way into
  // it.
  appNavigator.pop()
  await expect.poll(added).toHaveLength(0)
  expect(state().texture).toBe(-1)
})

test('a cover that is still being drawn when the user leaves is not kept', async () => {
  open(<VideoEditorPage pickedMedia={[photo]} />)
  await isReady()
  const folder = String(project()?.projectId)
  let draw = (_: VideoThumbnailResponse) => {}
  const frame = new Promise<VideoThumbnailResponse>((resolve) => {
    draw = resolve
  })
  vi.spyOn(videoEditorChannelApi, 'getVideoThumbnail').mockReturnValueOnce(frame)
  // Stays pending, because the frame it needs comes only with `draw` below.
  const saving = saveCover({ seconds: 0 })
  await leave('直接退出')
  // The folder has to be gone before the frame arrives; this is the order that the test is about.
  await expect.poll(projectFolders).not.toContain(folder)
  draw(create(VideoThumbnailResponseSchema, { image: new Uint8Array(1) }))
  await saving
  // Writing the late cover would have created the folder anew.
  expect(await projectFolders()).not.toContain(folder)
})

test('unreadable media are told, and the editor closes', async () => {
  const gone = changed(photo, { path: `${album}/gone.jpg` })
  open(<VideoEditorPage pickedMedia={[gone]} />)
  await expect.element(page.getByText('导入的素材有误，请确认后再导入')).toBeVisible()
  // The editor has closed already, although the message is still to be confirmed.
  expect(appNavigator.top?.name).toBe('/')
  await page.getByRole('button', { name: '确定' }).click()
})

test('an export needs a login, a right, a length and a server', async () => {
  const account = AccountManager.instance
  const request = vi.spyOn(HttpManager.instance, 'request')
  // Prepares the reply to one request. The replies are used up in the order in which they were
  // prepared, and a negative code counts as an error.
  const answer = (code: number, data: object | null) =>
    request.mockResolvedValueOnce(
      new NetworkResponse({
        code: 200,
        message: '',
        map: { data },
        resultCode: code,
        isError: code < 0,
        data,
      }),
    )
  open(<VideoEditorPage pickedMedia={[photo]} />)
  await isReady()

  // Nobody is logged in, so this opens the login page, and ends when that page is closed without a
  // login.
  const refused = tryExport()
  await expect.element(page.getByText('登录页')).toBeVisible()
  appNavigator.pop()
  await refused
  // Logged in, but without the right to edit videos.
  account.user = loggedInUser()
  await tryExport()
  await page.getByRole('button', { name: '知道了' }).click()
  account.user = loggedInUser(undefined, ['VIDEO_EDIT'])

  const lasting = (seconds: number) => (open: VideoProjectWrapper) =>
    changed(open, { duration: seconds })
  // Just over the limit of 600 s. Exactly 600 is allowed, as the next attempt gets through to the
  // server.
  await changeProject(lasting(600.01))
  await tryExport()
  await expect.element(page.getByText('无法导出超过10分钟的视频')).toBeVisible()
  await changeProject(lasting(600))
  answer(-1, null)
  await tryExport()
  await expect.element(page.getByText('网络状况异常,请检查网络')).toBeVisible()

  // Forgets the login page, so that only what opens from here on is compared.
  opened.length = 0
  answer(1, { uploadSignature: 'unused' })
  // Holds the export back long enough for another page to be opened over the editor.
  const letLinkPass = holdEdits()
  const loading = page.getByRole('progressbar', { name: '加载中' })
  await expect.element(loading).not.toBeInTheDocument()
  const covered = tryExport()
  await expect.element(loading).toBeVisible()
  open(<p>链接</p>)
  letLinkPass()
  await covered
  // The export page must not open over a page that the user has gone to in the meantime.
  expect(opened).toEqual([])
  appNavigator.pop()

  // The covered attempt has taken the reply before, so a page with this signature belongs to the
  // new attempt.
  answer(1, { uploadSignature: 'signature' })
  const letGo = holdEdits()
  // Two taps while the first is still working must lead to one export page; just one reply is
  // prepared.
  const taps = [tryExport(), tryExport()]
  await expect.element(loading).toBeVisible()
  letGo()
  await expect.element(page.getByText('导出页')).toBeVisible()
  await expect.element(loading).not.toBeInTheDocument()
  expect(opened).toEqual([
    expect.objectContaining({ sessionID: 'signature', coverSize: { width: 720, height: 1280 } }),
  ])
  appNavigator.pop()
  // Both attempts have to end once the export page is closed, so that neither reaches into another
  // test.
  await Promise.all(taps)
})
