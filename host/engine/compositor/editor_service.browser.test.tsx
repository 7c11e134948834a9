/*
 * Drives the editor's service over its RPC channel and checks what comes back: pixels of the
 * texture canvases, calls to the two callback channels, and files left in the folders. The
 * callback handlers push into shared arrays, which are emptied before each test, and tests wait on
 * these arrays because playing, seeking and exporting report later than their calls return. One
 * service lives through all tests, so a test that creates a preview releases it at its end. A
 * preview left open would become the current one again.
 */
import { EncodedPacketSink, type InputVideoTrack } from 'mediabunny'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { proxyPath } from '#host/engine/compositor/proxy_folder.ts'
import { fileVersion } from '#host/engine/media/file_version.ts'
import { colourFilm, look } from '#host/engine/media/testing/colour_film.ts'
import {
  look as lookAt,
  nearestColour,
  openFilm,
  saveFilm,
} from '#host/engine/media/testing/painted_media.ts'
import { eventually } from '#host/testing/eventually.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { addService, createRpcClient } from '#packages/plumo_grpcx/index.ts'
import { files } from '#platform/files.ts'
import { previewCopies } from '#platform/preview_copies.ts'
import { textureCanvas } from '#platform/textures.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { PlayStatusType, PreviewCallbackChannel } from '#proto/gen/preview_pb.js'
import { VideoEditorChannel } from '#proto/gen/video_editor_pb.js'
import {
  type ClipPostStatusRequest,
  ClipStatusType,
  VideoExportCallback,
} from '#proto/gen/video_export_pb.js'

startEngine()
const editor = createRpcClient(VideoEditorChannel)
const film = '/temporary/editor service/film.mp4'
const times: number[] = []
const states: PlayStatusType[] = []
addService(PreviewCallbackChannel, {
  onPlayTimeUpdate({ time }) {
    times.push(time)
  },
  onExportFinished() {},
  onPlayStatusChanged({ status }) {
    states.push(status)
  },
})
const ends: ClipPostStatusRequest[] = []
const shares: number[] = []
addService(VideoExportCallback, {
  clipPostTaskStatus(report) {
    ends.push(report)
  },
  // Both shares run from 0 to 1, so the sum stands at 1 once the film is encoded and at 2 once it
  // is uploaded.
  clipPostTaskProgress({ encodePercent, uploadPercent }) {
    shares.push(encodePercent + uploadPercent)
  },
})

/**
 * Cut so that the end falls between two frames: 1.23 × 30 = 36.9.
 */
const trackAssets = [{ assetId: 1n, assetPath: film, clippedRange: { start: 0, duration: 1.23 } }]
const size = { projectOutputWidth: 160, projectOutputHeight: 320 }
/**
 * `resDuration` becomes the length of the film, in preference to the end of its last clip.
 */
const project = { resDuration: 1.23, videoEditorProject: { ...size, trackAssets } }

beforeAll(async () => {
  await files.write(film, await colourFilm(4))
})
// Emptied in place, since handlers and tests share these very arrays.
beforeEach(() => {
  times.length = 0
  states.length = 0
  ends.length = 0
  shares.length = 0
})

test('plays to the exact end, and tells the time of each picture', async () => {
  const { texture } = await editor.createPreview({ width: 80, height: 160 })
  // Has to follow `createPreview`: without a preview the service drops the project.
  await editor.updateVideoProject(project)
  expect(textureCanvas(Number(texture))?.width).toBe(80)
  await editor.play()
  await eventually(() => states.includes(PlayStatusType.End))
  expect(states).toEqual([PlayStatusType.Play, PlayStatusType.End])
  // Compared exactly, as the app compares the time of the end with its own sum; the time of the
  // last frame would not do.
  expect(times.at(-1)).toBe(1.23)
  expect(times).toEqual(times.toSorted((one, other) => one - other))
  await editor.release({ texture })
  expect(textureCanvas(Number(texture))).toBeUndefined()
})

test('after a pause, and after each step, the picture is that of the time that was told', async () => {
  const path = '/temporary/editor service/shades.mp4'
  // The number of the frame at 30 a second, modulo 8: 1.23 s is frame 37 and gives shade 5.
  const shadeAt = (time: number) => Math.round(time * 30) % 8
  // A busy machine shows few of its pictures, and is to pause three times before its end.
  const seconds = 10
  await saveFilm(path, {
    width: 80,
    height: 160,
    seconds,
    paint(context, time) {
      // Shades lie 32 apart, so `shown` still rounds to the right one when the codec changes a
      // value a little: 157 / 32 = 4.9 counts as 5.
      const brightness = shadeAt(time) * 32
      context.fillStyle = `rgb(${brightness} ${brightness} ${brightness})`
      context.fillRect(0, 0, 80, 160)
    },
  })
  const clip = { assetId: 1n, assetPath: path, clippedRange: { start: 0, duration: seconds } }
  const { texture } = await editor.createPreview({ width: 80, height: 160 })
  await editor.updateVideoProject({ videoEditorProject: { ...size, trackAssets: [clip] } })
  const context = new OffscreenCanvas(80, 160).getContext('2d')
  const shown = () => {
    context?.drawImage(textureCanvas(Number(texture)) as HTMLCanvasElement, 0, 0)
    return Math.round((context?.getImageData(40, 80, 1, 1).data[0] ?? 0) / 32)
  }
  for (let run = 0; run < 3; run++) {
    const last = times.length
    await editor.play()
    // Waits for at least 6, 7 and then 8 new times, so that the pauses fall at different points.
    await eventually(() => times.length > last + 5 + run)
    await editor.pause()
    // The expected shade is worked out once, from the last time told when the pause has taken
    // effect. The picture alone is polled, as it may follow later.
    await expect.poll(shown).toBe(shadeAt(times.at(-1) ?? 0))
  }
  // Shades 1, 2, 3, 4, 5 and 3: each differs from the one before, so a picture left over from the
  // previous round does not match.
  for (const picture of [1, 2, 3, 4, 29, 59]) {
    // Callers may round times to hundredths, which lie just before their frame.
    for (const time of [picture / 30, Math.floor((picture / 30) * 100) / 100]) {
      // Picture 4 is sought at 0.1333 and at 0.13 s. The latter is 3.9 frames and must still show
      // picture 4, not 3.
      await editor.seekTo({ time })
      await expect.poll(shown).toBe(picture % 8)
    }
  }
  await editor.release({ texture })
})

test('of many seeks only the newest is told', async () => {
  const { texture } = await editor.createPreview({ width: 80, height: 160 })
  await editor.updateVideoProject(project)
  // Sent without waiting for each other, so that newer seeks overtake the older ones.
  await Promise.all([0.2, 0.4, 0.6].map((time) => editor.seekTo({ time })))
  await eventually(() => times.includes(0.6))
  // One more seek gives a late report of 0.2 or 0.4 time to arrive before the whole list is
  // compared.
  await editor.seekTo({ time: 1 })
  await eventually(() => times.includes(1))
  expect(times).toEqual([0.6, 1])
  await editor.release({ texture })
})

test('a preview shows what it is sent, at the time of the one before, which stays until then', async () => {
  // Ignored, as there is no preview yet; hence the same project is sent again below.
  await editor.updateVideoProject(project)
  const { texture: before } = await editor.createPreview({ width: 80, height: 160 })
  const context = new OffscreenCanvas(1, 1).getContext('2d')
  // Alpha of the corner pixel: 0 while nothing is drawn, 255 once there is a picture. Without the
  // reset, the picture of an earlier call would stay visible under a transparent canvas.
  const opacity = (texture: bigint) => {
    context?.reset()
    context?.drawImage(textureCanvas(Number(texture)) as HTMLCanvasElement, 0, 0)
    return context?.getImageData(0, 0, 1, 1).data[3]
  }
  await editor.updateVideoProject(project)
  await editor.seekTo({ time: 0.5 })
  await eventually(() => times.includes(0.5))
  const { texture } = await editor.createPreview({ width: 40, height: 80 })
  expect([opacity(before), opacity(texture)]).toEqual([255, 0])
  times.length = 0
  await editor.updateVideoProject(project)
  // Not polled: for a preview that replaces another, the call returns only after its first frame
  // has been dealt with.
  expect([opacity(before), opacity(texture)]).toEqual([255, 255])
  expect(times).toEqual([0.5])
  await editor.release({ texture: before })
  expect(textureCanvas(Number(before))).toBeUndefined()
  await editor.release({ texture })
})

test('a preview goes on when the next one is released before it', async () => {
  const { texture: before } = await editor.createPreview({ width: 80, height: 160 })
  const { texture } = await editor.createPreview({ width: 160, height: 80 })
  // Makes the older preview the current one again, so the project below goes to it. The released
  // one had another shape and never got a project.
  await editor.release({ texture })
  await editor.updateVideoProject(project)
  await editor.seekTo({ time: 0.5 })
  await eventually(() => times.includes(0.5))
  await editor.play()
  await eventually(() => states.includes(PlayStatusType.End))
  await editor.release({ texture: before })
})

test('the preview reads a clip from a proxy with more key frames, as soon as there is one', async () => {
  const own = '/temporary/editor service/own.mp4'
  const proxies = '/support/Caches/proxies'
  // A copy of its own, because the test overwrites the file later.
  await files.copy(film, own)
  await previewCopies.clear()
  const clip = { ...trackAssets[0], assetPath: own, clippedRange: { start: 0, duration: 4 } }
  const { texture } = await editor.createPreview({ width: 80, height: 160 })
  await editor.updateVideoProject({ videoEditorProject: { ...size, trackAssets: [clip] } })
  const context = new OffscreenCanvas(80, 160).getContext('2d')
  // Empties the times first, so that an earlier report of the same time does not count. The pixel
  // lies in the right half, which has the colour; the left half is white.
  const seen = async (time: number) => {
    times.length = 0
    await editor.seekTo({ time })
    await eventually(() => times.includes(time))
    context?.drawImage(textureCanvas(Number(texture)) as HTMLCanvasElement, 0, 0)
    return nearestColour(context?.getImageData(60, 80, 1, 1).data)
  }
  const isWritten = [expect.stringMatching(/^\w+\.mp4$/)]
  await expect.poll(() => files.list(proxies)).toEqual(isWritten)
  // The colour changes with each second, so these two times show that the frames on both sides of
  // a change stay at their places.
  await expect.poll(() => seen(2.95)).toBe('blue')
  await expect.poll(() => seen(3)).toBe('yellow')
  const proxy = `${proxies}/${(await files.list(proxies))[0]}`
  const packets = new EncodedPacketSink(
    (await openFilm(proxy).getPrimaryVideoTrack()) as InputVideoTrack,
  )
  // The key frame at or before 3.9 s is the one at 3 s, so a seek there has less than a second to
  // decode.
  expect((await packets.getKeyPacket(3.9))?.timestamp).toBeCloseTo(3)

  // A clip that is picked once more, and lies there anew under its name, gets another proxy.
  await files.write(own, await colourFilm(4, 'magenta'))
  // Same path but new content: a proxy found by the path alone would still show red here.
  const again = { ...clip, assetId: 2n }
  await editor.updateVideoProject({ videoEditorProject: { ...size, trackAssets: [clip, again] } })
  await expect.poll(() => seen(0.5)).toBe('magenta')
  await editor.release({ texture })
})

test('where a proxy has gone or is damaged the clip itself is shown, and the proxy made anew', async () => {
  const own = '/temporary/editor service/without proxy.mp4'
  await files.copy(film, own)
  // The path follows from the clip's path and version, so it is known before a proxy exists.
  const proxy = await proxyPath(own, await fileVersion(own))
  const clip = { ...trackAssets[0], assetPath: own, clippedRange: { start: 0, duration: 4 } }
  const context = new OffscreenCanvas(80, 160).getContext('2d')
  const showsAt = async (time: number, colour: string) => {
    const { texture } = await editor.createPreview({ width: 80, height: 160 })
    await editor.updateVideoProject({ videoEditorProject: { ...size, trackAssets: [clip] } })
    await editor.seekTo({ time })
    const seen = () => {
      context?.drawImage(textureCanvas(Number(texture)) as HTMLCanvasElement, 0, 0)
      return nearestColour(context?.getImageData(60, 80, 1, 1).data)
    }
    await expect.poll(seen).toBe(colour)
    // The caller decides when the preview ends, because proxies are made only for as long as there
    // is one.
    return () => editor.release({ texture })
  }
  // A thousand zero bytes: the file exists but cannot be opened as a film.
  const damage = () => files.write(proxy, new Uint8Array(1000))
  const isWhole = () => openFilm(proxy).canRead()

  await damage()
  const close = await showsAt(1, 'lime')
  await expect.poll(isWhole).toBe(true)
  await close()

  await damage()
  // Released as soon as the colour is right, without waiting for the new proxy.
  await (await showsAt(2, 'blue'))()

  await previewCopies.clear()
  const closeLast = await showsAt(3, 'yellow')
  await expect.poll(isWhole).toBe(true)
  await closeLast()
})

test('a still shows the project that was sent just before, also where it fades in', async () => {
  const [clip] = trackAssets
  // Starts in the blue second. At time 0 a fade from black would hide it, so the expected white
  // and blue shows that stills leave fades out.
  const later = { ...clip, clippedRange: { start: 2, duration: 1 } }
  const transitionHead = { type: VideoTransitionType.FADE_BLACK, duration: 0.5 }
  const fading = { ...size, trackAssets: [later], transitionHead }
  const { texture } = await editor.createPreview({ width: 80, height: 160 })
  // Deliberately not awaited: the service takes over the project before its first `await`, so the
  // cover asked for next already belongs to it.
  const sent = editor.updateVideoProject({ videoEditorProject: fading })
  const { cover, width, height } = await editor.getVideoCover({ time: 0 })
  await sent
  expect([width, height]).toEqual([160, 320])
  expect(await look(cover)).toBe('160 × 320, white and blue')
  // A PNG file has these three letters after its first byte.
  expect(String.fromCharCode(...cover.subarray(1, 4))).toBe('PNG')
  await editor.release({ texture })
})

test('an export is written with its cover, uploaded, put into the album and told once', async () => {
  const { texture } = await editor.createPreview({ width: 80, height: 160 })
  await editor.updateVideoProject(project)
  const { cover } = await editor.getVideoCover({ time: 0 })
  // Drops the service's film along with its last preview. The export does not need it, as it
  // brings its own project.
  await editor.release({ texture })
  const coverUrl = '/temporary/editor service/cover.png'
  await files.write(coverUrl, cover)
  const covered = { ...project, coverUrl }
  await editor.export({ project: covered, sessionId: `${location.origin}/uploads/ticket` })
  await eventually(() => ends.length > 0)
  const [end] = ends
  const { Clip_Success } = ClipStatusType
  expect(end).toMatchObject({ encodeStatus: Clip_Success, uploadStatus: Clip_Success })
  expect(end?.uploadToken).toBe('ticket')
  expect(end?.sessionId).toBe(`${location.origin}/uploads/ticket`)
  expect(shares).toEqual(shares.toSorted((one, other) => one - other))
  // Reports with a finished encoding are exempt from the limit of one in 100 ms, so the last
  // upload share is not swallowed.
  expect(shares.at(-1)).toBe(2)

  const path = end?.outputPath ?? ''
  expect(path).toMatch(/^\/external\/album\/VID_\w+\.mp4$/)
  const written = openFilm(path)
  // Within 0.05 s, since the file holds whole frames: 37 of them last 1.233 s.
  expect(await written.computeDuration()).toBeCloseTo(1.23, 1)
  expect((await written.getMetadataTags()).images?.[0]?.data).toEqual(cover)
  expect(await lookAt(path, 0.5, [0.25, 0.5], [0.75, 0.5])).toBe('white red')
  expect(await lookAt(path, 1.2, [0.75, 0.5])).toBe('lime')
  await files.remove(path)
})

test('a film that could not be uploaded is sent as it is, and lies in the album once', async () => {
  const { Clip_Success, Clip_Failed } = ClipStatusType
  const albumBefore = await files.list('/external/album')
  const send = async (sessionId: string, filmPath = '') => {
    ends.length = 0
    shares.length = 0
    await editor.export({ project, sessionId, filmPath })
    await eventually(() => ends.length > 0)
    expect(ends).toHaveLength(1)
    return ends[0]?.outputPath
  }
  // The film is written but finds no server, so the exporter keeps it for another try.
  const written = await send('nowhere')
  expect(ends).toMatchObject([{ encodeStatus: Clip_Success, uploadStatus: Clip_Failed }])
  const kept = await send(`${location.origin}/uploads/ticket`, written)
  expect(ends).toMatchObject([{ encodeStatus: Clip_Success, uploadStatus: Clip_Success }])
  // Encoding counts as done from the first report on, which shows that the film was not encoded
  // again.
  expect(Math.min(...shares)).toBeGreaterThanOrEqual(1)
  expect(await send(`${location.origin}/uploads/ticket`, kept)).toBe(kept)
  expect(await files.list('/external/album')).toHaveLength(albumBefore.length + 1)
  expect(await files.list('/temporary/exports')).toEqual([])
  await files.remove(kept ?? '')

  await send('nowhere')
  await editor.cancelExport()
  // Cancelling deletes the kept film without waiting for the deletion, hence the polling.
  await eventually(async () => (await files.list('/temporary/exports')).length === 0)
})

test('the log gets to know why an upload has failed, but not its secret address', async () => {
  for (const [address, reason] of [
    ['http://localhost:1/ticket', 'ECONNREFUSED'],
    [`${location.origin}/phones/ticket`, '404'],
  ] as const) {
    // The second round sends the film that the first one reported, so its path has to be read
    // before `ends` is emptied.
    await editor.export({ project, sessionId: address, filmPath: ends[0]?.outputPath ?? '' })
    ends.length = 0
    await eventually(() => ends.length > 0)
    expect(ends[0]?.error).toContain(reason)
    expect(ends[0]?.error).not.toContain('ticket')
  }
  await editor.cancelExport()
})

test('an export that is cancelled is silent', async () => {
  await editor.export({ project, sessionId: `${location.origin}/uploads/ticket` })
  await editor.cancelExport()
  // Progress told before the cancellation is allowed; what counts is the silence after it.
  shares.length = 0
  await eventually(async () => (await files.list('/temporary/exports')).length === 0)
  expect([...ends, ...shares]).toEqual([])
})
