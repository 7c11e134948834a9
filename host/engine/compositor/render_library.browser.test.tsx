/*
 * Exercises the render library through its platform interface, with protobuf bytes going in and
 * out as its callers see them. The setup writes one folder of good and broken media, which the
 * tests then open as clips, sounds and overlays or join into projects. Stills follow a fixed
 * order: make a generator, give it a project, ask for pictures by job number, release it. Pictures
 * are compared by `look`, which gives their size and colours as text, so the colour that a film
 * has at a given second tells which moment was drawn.
 */
import { create, fromBinary, type MessageInitShape, toBinary } from '@bufbuild/protobuf'
import type { EncodedPacket } from 'mediabunny'
import { beforeAll, expect, test } from 'vitest'
import { changeFilm } from '#host/engine/media/testing/changed_film.ts'
import { colourFilm, look } from '#host/engine/media/testing/colour_film.ts'
import { drawVideo, savePhoto, withoutCodec } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { renderLibrary } from '#platform/render_library.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { AudioAssetSchema } from '#proto/gen/engine/audio_pb.js'
import { TrackAssetSchema } from '#proto/gen/engine/clip_pb.js'
import { AnimatedSubAssetSchema, SubAssetSchema } from '#proto/gen/engine/overlays_pb.js'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

startEngine()
const folder = '/temporary/render library'
const film = `${folder}/film #1.mp4`
const otherFilm = `${folder}/other film.mp4`
const photo = `${folder}/photo.mp4` // a lost film is replaced by a picture
const music = `${folder}/music.m4a`
const { GONE, DAMAGED, UNSUPPORTED } = MediaFailure

// Written once and shared by the tests below. Names and contents differ on purpose: `photo.mp4`
// holds a JPEG and `text.mp4` plain text, so the expected results depend on what is in a file, not
// on its extension.
beforeAll(async () => {
  await files.write(film, await colourFilm(8.29))
  await files.write(otherFilm, await colourFilm(2, 'cyan'))
  // Stored 1440 × 1080, with a rotation of 90 degrees.
  await files.copy('/external/album/IMG_20260504_224756.jpg', photo)
  const sound = await fetch('/assets/sample/music/track_1.m4a')
  await files.write(music, new Uint8Array(await sound.arrayBuffer()))
  await files.writeText(`${folder}/text.mp4`, 'no film at all')
  await files.write(`${folder}/foreign.mp4`, withoutCodec(await files.read(film)))
  await files.write(`${folder}/adpcm.wav`, adpcmWave())
  // Keeps the first 600 bytes alone: enough to be recognised as a film, which is why DAMAGED is
  // expected here and UNSUPPORTED for the text.
  await files.write(`${folder}/cut.mp4`, (await files.read(film)).subarray(0, 600))
})

test('a film gives a clip: what is stored, how it is turned, how long it is', async () => {
  const clip = fromBinary(TrackAssetSchema, await renderLibrary.openTrackAsset(film))
  expect(clip).toMatchObject({ assetPath: film, assetSpeed: 1, volume: 1 })
  // An index of -1 means that the file has no such stream; this film is silent. The music below
  // gives the reverse.
  expect(clip.probedAssetFile).toMatchObject({ videoStreamIndex: 0, audioStreamIndex: -1 })
  // Width and height are those of the stored picture, before the quarter turn: it is shown as 160
  // × 320, which is why the stills below are asked for at 40 × 80.
  expect(clip.probedAssetFile?.streams).toMatchObject([{ width: 320, height: 160, rotation: 90 }])
  expect(clip.clippedRange).toMatchObject({ start: 0, duration: expect.closeTo(8.29, 5) })
  expect(await renderLibrary.getVideoTrackDuration(film)).toBeCloseTo(8.29, 5)
})

test('a clip lasts as long as its sound, with its last picture, as in recordings that stand still', async () => {
  const path = `${folder}/still.mp4`
  const paint = (context: OffscreenCanvasRenderingContext2D) => context.fillRect(0, 0, 160, 80)
  const moving = await drawVideo({ width: 160, height: 80, seconds: 3, paint, isLoud: () => true })
  const isEarly = ({ timestamp }: { timestamp: number }) => timestamp < 1
  // Drops the pictures from second 1 on and leaves the sound, so the pictures end about two
  // seconds before the sound does. The clip must still last 3 seconds.
  const picture = (packet: EncodedPacket) => (isEarly(packet) ? packet : null)
  await files.write(path, await changeFilm(moving, { picture }))
  const clip = fromBinary(TrackAssetSchema, await renderLibrary.openTrackAsset(path))
  expect(clip.clippedRange?.duration).toBeCloseTo(3, 1)
})

test('a photo gives an upright clip, whatever its name', async () => {
  const clip = fromBinary(TrackAssetSchema, await renderLibrary.openTrackAsset(photo))
  // Unlike a film, a photo is reported as it is shown: the sides are swapped already and the
  // rotation is 0.
  expect(clip.probedAssetFile?.streams).toMatchObject([{ width: 1080, height: 1440, rotation: 0 }])
  expect(await renderLibrary.getVideoTrackDuration(photo)).toBe(0)
})

test('sounds and overlays open too, an empty overlay without a file', async () => {
  const sound = fromBinary(AudioAssetSchema, await renderLibrary.openAudioAsset(music))
  expect(sound.probedAssetFile).toMatchObject({ videoStreamIndex: -1, audioStreamIndex: 0 })
  expect(sound.clippedRange?.duration).toBeGreaterThan(20)

  const sticker = fromBinary(SubAssetSchema, await renderLibrary.openSubAsset(photo))
  expect(sticker).toMatchObject({
    assetPath: photo,
    assetTransform: { positionX: 50, scaleX: 100 },
  })
  const empty = fromBinary(SubAssetSchema, await renderLibrary.openSubAsset(''))
  expect(empty).toMatchObject({ assetPath: '', assetTransform: { positionX: 50, scaleX: 100 } })
  const animated = await Promise.all([film, film].map(renderLibrary.openAnimatedSubAsset))
  const ids = animated.map((bytes) => fromBinary(AnimatedSubAssetSchema, bytes).assetId)
  // The same file opened twice must give two ids, or the set would have a size of 1.
  expect(new Set(ids).size).toBe(2)
})

test.each([
  ['openTrackAsset', 'nothing.mp4', GONE],
  ['openTrackAsset', 'text.mp4', UNSUPPORTED],
  ['openTrackAsset', 'cut.mp4', DAMAGED],
  ['openTrackAsset', 'foreign.mp4', UNSUPPORTED],
  ['openTrackAsset', 'music.m4a', UNSUPPORTED],
  ['openAudioAsset', 'film #1.mp4', UNSUPPORTED],
  ['openAudioAsset', 'adpcm.wav', UNSUPPORTED],
  ['openSubAsset', 'text.mp4', UNSUPPORTED],
] as const)('%s fails for %s', async (method, name, failure) => {
  const opening = renderLibrary[method](`${folder}/${name}`)
  // The number of the failure travels as a string in the exception's code.
  await expect(opening).rejects.toMatchObject({ code: String(failure) })
  await expect(opening).rejects.toBeInstanceOf(PlatformException)
  // Asking for the duration of a file that does not exist gives 0, where opening it rejects.
  expect(await renderLibrary.getVideoTrackDuration(`${folder}/nothing.mp4`)).toBe(0)
})

test('a project of files has their clips in order and gives the frame of any moment', async () => {
  const project = await renderLibrary.createProjectWithFileArray([film, otherFilm, photo])
  const { trackAssets } = fromBinary(VideoEditorProjectSchema, project)
  expect(trackAssets.map(({ assetPath }) => assetPath)).toEqual([film, otherFilm, photo])

  const generator = await renderLibrary.newGenerator()
  await renderLibrary.setProject(generator, project)
  // The first film ends at 8.29 and the second at 10.29. So 8.28 is still the first film, and 8.3
  // is 0.01 seconds into the second, which shows that clips follow each other without a gap.
  const moments = [0, 3, 8.28, 8.3, 10.2]
  const stills = moments.map((seconds, job) =>
    renderLibrary.getThumbnail(generator, job, seconds, 40, 80),
  )
  expect(await Promise.all((await Promise.all(stills)).slice(0, 4).map(look))).toEqual([
    '40 × 80, white and red',
    '40 × 80, white and yellow',
    '40 × 80, white and purple',
    '40 × 80, white and cyan',
  ])
  await renderLibrary.releaseGenerator(generator)
})

test('the cut of a clip counts', async () => {
  const generator = await renderLibrary.newGenerator()
  // Takes second 2 to 3 of the file at double speed. The still at 0 therefore shows second 2 of
  // the film, which is blue, and not its red beginning. A still at 5 lies past both clips.
  const cut = { assetPath: film, clippedRange: { start: 2, duration: 1 }, assetSpeed: 2 }
  await renderLibrary.setProject(generator, projectOf([cut, { ...cut, assetPath: otherFilm }]))
  const still = (seconds: number) => renderLibrary.getThumbnail(generator, 1, seconds, 40, 80)
  expect(await look(await still(0))).toContain('blue')
  expect(await look(await still(5))).toContain('black')
  await renderLibrary.releaseGenerator(generator)
})

test('a project with a frame is drawn as the preview shows it', async () => {
  const sticker = `${folder}/sticker.png`
  // Only the left half is painted and the right half stays transparent, so the film must show
  // through there.
  await savePhoto(sticker, 100, 200, (context) => {
    context.fillStyle = 'lime'
    context.fillRect(0, 0, 50, 200)
  })
  // With an output width above 0, `projectStills` draws the edited film, overlays included,
  // instead of the bare picture of a clip. The sticker is visible from second 2 to 3, so it is
  // missing at 0 and covers half of the blue film at 2.
  const project = create(VideoEditorProjectSchema, {
    projectOutputWidth: 100,
    projectOutputHeight: 200,
    trackAssets: [{ assetPath: film, clippedRange: { start: 0, duration: 4 } }],
    subAssets: [{ assetPath: sticker, displayRange: { start: 2, duration: 1 } }],
  })
  const generator = await renderLibrary.newGenerator()
  await renderLibrary.setProject(generator, toBinary(VideoEditorProjectSchema, project))
  const stills = [0, 2].map((time) => renderLibrary.getThumbnail(generator, time, time, 40, 60))
  expect(await Promise.all((await Promise.all(stills)).map(look))).toEqual([
    '40 × 60, white and red',
    '40 × 60, lime and blue',
  ])
  await renderLibrary.releaseGenerator(generator)
})

test('a job that is given up is answered without a picture; the others go on', async () => {
  const generator = await renderLibrary.newGenerator()
  await renderLibrary.setProject(generator, await renderLibrary.createProjectWithFileArray([film]))
  const stills = Array.from({ length: 8 }, (_, second) =>
    renderLibrary.getThumbnail(generator, second, second, 90, 180),
  )
  // The eight stills have been asked for but not awaited. The promise of job 5 must resolve to
  // null rather than reject, since a rejection would fail `Promise.all` for the others too.
  await renderLibrary.removeJob(generator, 5)
  expect((await Promise.all(stills)).map((still) => still !== null)).toEqual(
    [0, 1, 2, 3, 4, 5, 6, 7].map((second) => second !== 5),
  )

  // Not awaited before the release, so the job is still open when its generator goes: it is
  // answered with null. A request made after the release rejects instead.
  const last = renderLibrary.getThumbnail(generator, 9, 7.5, 90, 180)
  await renderLibrary.releaseGenerator(generator)
  expect(await last).toBeNull()
  await expect(renderLibrary.getThumbnail(generator, 10, 0, 90, 180)).rejects.toThrow('released')
})

/** A WAV file whose sound is in ADPCM. */
function adpcmWave(): Uint8Array {
  // The sizes are little-endian: 0x24 is 36, the 44 bytes of the file less the first 8, and 0x10
  // is the 16 bytes of the format chunk, left zero here. The sound itself is empty. Each character
  // is below 0x80, so it becomes exactly one byte.
  const header = `RIFF\x24\0\0\0WAVEfmt \x10\0\0\0${'\0'.repeat(16)}data\0\0\0\0`
  const wave = new TextEncoder().encode(header)
  const [adpcm, channels, sampleRate] = [2, 1, 8000]
  // The format chunk's contents begin at byte 20. The sample rate is a 32-bit field, but 8000 fits
  // its lower half and the upper one is zero already.
  new Uint16Array(wave.buffer, 20).set([adpcm, channels, sampleRate])
  return wave
}

/**
 * Leaves the output size unset, which reads as 0, so the project counts as one of bare files.
 */
function projectOf(trackAssets: MessageInitShape<typeof TrackAssetSchema>[]): Uint8Array {
  return toBinary(VideoEditorProjectSchema, create(VideoEditorProjectSchema, { trackAssets }))
}
