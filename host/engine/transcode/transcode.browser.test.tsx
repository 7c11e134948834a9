/*
 * Runs the transcoder through its RPC client and judges the new files by the colours seen at
 * chosen points and the times at which sound starts and stops. Reports come back through a
 * callback service into one shared array, which is emptied before a job whose reports are to be
 * read, so the tests cannot run side by side. A painted clip and a photo are the usual sources;
 * changed variants are written under other names, so that later tests find the sources as they
 * were. The last test calls the film writer directly, to stop it at an exact moment.
 */
import type { MessageInitShape } from '@bufbuild/protobuf'
import type { EncodedPacket } from 'mediabunny'
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import { writeFilm } from '#host/engine/film_writer/write_film.ts'
import { changeFilm, damaged } from '#host/engine/media/testing/changed_film.ts'
import { withEditList } from '#host/engine/media/testing/edited_film.ts'
import {
  drawVideo,
  listen,
  look,
  openFilm,
  saveFilm,
  savePhoto,
  withoutCodec,
  withoutPictures,
} from '#host/engine/media/testing/painted_media.ts'
import { eventually } from '#host/testing/eventually.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { addService, createRpcClient } from '#packages/plumo_grpcx/index.ts'
import { files } from '#platform/files.ts'
import { stoppedCode } from '#platform/media_failure.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import {
  StateCode,
  TransCodeCallBackChannel,
  TransCodeChannel,
  type TransCodeCropInfoSchema,
  type TransCodeStateRequest,
} from '#proto/gen/transcode_pb.js'

startEngine()
const transcoder = createRpcClient(TransCodeChannel)
const reports: TransCodeStateRequest[] = []
addService(TransCodeCallBackChannel, {
  transCodeStateChanged(report) {
    reports.push(report)
  },
})

const folder = '/temporary/transcode'
/** Red, lime, blue and yellow stripes above a band that is white while a tone sounds. */
const clip = `${folder}/clip.mp4`
const photo = `${folder}/photo.png`
const newFolder = `${folder}/new/files`
const whole = { positionX: 50, positionY: 50, scaleX: 100, scaleY: 100 }

type Item = MessageInitShape<typeof TransCodeCropInfoSchema>

/** Gives the reports of a whole job but those of its progress. */
async function transcode(...items: Item[]) {
  // Emptied in place, since the callback service pushes into this same array. It has to happen
  // before the start, or a result of the job before could end the wait at once.
  reports.length = 0
  await transcoder.startTransCode({ transCodeCropInfo: items })
  const results = () => reports.filter(({ state }) => state !== StateCode.PROGRESS)
  // A failure ends a job at whatever index it happens, so waiting for the last index alone would
  // hang after an early error. Progress is filtered out first, because the last item reports
  // progress long before it is finished.
  await eventually(() =>
    results().some(({ state, index }) => state === StateCode.ERROR || index === items.length - 1),
  )
  return results()
}

beforeAll(async () => {
  const paint = (context: OffscreenCanvasRenderingContext2D, time: number) => {
    // Each stripe is a quarter of the width, so 0.1 across is red, 0.4 lime, 0.6 blue and 0.9
    // yellow. The band fills the lowest quarter, which is why the tests look at a height of 0.9 to
    // learn whether the tone sounds.
    for (const [index, colour] of ['red', 'lime', 'blue', 'yellow'].entries()) {
      context.fillStyle = colour
      context.fillRect(index * 80, 0, 80, 120)
    }
    context.fillStyle = isLoud(time) ? 'white' : 'black'
    context.fillRect(0, 120, 320, 40)
  }
  // The tone and the white band share this one rule, from second 1 up to 2, so a shift between
  // sound and picture shows when both are checked in a new film.
  const isLoud = (time: number) => time >= 1 && time < 2
  await saveFilm(clip, { width: 320, height: 160, seconds: 3, paint, isLoud })
  await savePhoto(photo, 320, 160, paint)
  // Another test file may have ended while the engine was writing.
  await files.remove('/temporary/parts')
})

// Removing the folder before each test means that whatever is listed in it was made by that test.
// The check afterwards holds for failed and stopped jobs too: no partial file may stay behind.
beforeEach(() => files.remove(newFolder))
afterEach(async () => expect(await files.list('/temporary/parts')).toEqual([]))

test('a stretch of a film is cut to its slot, with its sound, and described', async () => {
  const targetPath = `${newFolder}/film.mp4`
  const request = {
    path: clip,
    type: 1,
    timeStamp: 0.5,
    reqDuration: 2,
    reqWidth: 90,
    reqHeight: 160,
    extraRequirement: { requireFace: true },
    targetPath,
  }
  const [finished] = await transcode(request)
  // The description is a clone of the request, so the extra requirement comes back untouched. The
  // path, the start and the crop are replaced, because the new file already is the chosen part.
  expect(finished).toMatchObject({
    index: 0,
    state: StateCode.FINISH,
    transCodeCropInfo: { ...request, ...whole, path: targetPath, timeStamp: 0 },
  })
  const track = await openFilm(targetPath).getPrimaryVideoTrack()
  expect([await track?.getCodedWidth(), await track?.getCodedHeight()]).toEqual([90, 160])
  expect(await openFilm(targetPath).computeDuration()).toBe(2)
  // At full height the slot shows the middle 90 of 320 columns, from 115 to 205. So 0.1 falls on
  // column 124, which is lime, and 0.9 on column 196, which is blue.
  expect(await look(targetPath, 0.4, [0.1, 0.1], [0.9, 0.1], [0.5, 0.9])).toBe('lime blue black')
  expect(await look(targetPath, 0.6, [0.5, 0.9])).toBe('white')
  expect(await look(targetPath, 1.6, [0.5, 0.9])).toBe('black')
  // The film starts at 0.5 of the clip, so the tone from 1 to 2 is heard from 0.5 to 1.5.
  expect(await listen(targetPath)).toEqual([0.5, 1.5])
  expect(await files.list(newFolder)).toEqual(['film.mp4'])

  // The last report is the finish and is left out. The opening 0 passes the limit on frequent
  // reports because nothing was reported before it, and the closing 1 is sent around that limit,
  // so both ends are certain however fast the job runs.
  const shares = reports.slice(0, -1).map(({ progress }) => progress)
  expect(shares.at(0)).toBe(0)
  expect(shares.at(-1)).toBe(1)
  expect(shares).toEqual(shares.toSorted((one, other) => one - other))
})

test.each([
  ['a gap in its sound', 'sound', () => null],
  ['damaged sound', 'sound', damaged],
  ['damaged pictures', 'picture', damaged],
] as const)('behind %s a film is seen and heard in its place', async (_, track, change) => {
  const path = `${folder}/damaged.mp4`
  // With a start of 0.5, the packets changed here belong to 0.1 up to 0.4 of the new film. They
  // lie before the tone, so if the lost stretch were closed up instead of kept, the tone would
  // come too early.
  const isHit = ({ timestamp }: EncodedPacket) => timestamp > 0.6 && timestamp < 0.9
  const changed = (packet: EncodedPacket) => (isHit(packet) ? change(packet) : packet)
  await files.write(path, await changeFilm(await files.read(clip), { [track]: changed }))
  const targetPath = `${newFolder}/film.mp4`
  const [finished] = await transcode({ path, timeStamp: 0.5, reqDuration: 2, targetPath })
  expect(finished).toMatchObject({ state: StateCode.FINISH, soundLost: false })
  expect(await listen(targetPath)).toEqual([0.5, 1.5])
  // This is 0.8 in the clip, in the middle of the changed stretch: a picture has to be there even
  // when the packets for it are damaged.
  expect(await look(targetPath, 0.3, [0.1, 0.1], [0.5, 0.9])).toBe('red black')
})

test('a film whose middle was cut out is cut from what is left', async () => {
  const path = `${folder}/edited.mp4`
  const left = [
    { from: 0, length: 0.6 },
    { from: 1.6, length: 1.4 },
  ]
  // What is left plays for 2 seconds: the clip up to 0.6, then 1.6 to 3. The rest of the tone, 1.6
  // to 2 in the clip, moves to 0.6 to 1, and with a start of 0.2 it is heard from 0.4 to 0.8.
  await files.write(path, withEditList(await files.read(clip), left))
  const targetPath = `${newFolder}/film.mp4`
  await transcode({ path, timeStamp: 0.2, reqDuration: 1.5, targetPath })
  const times = [0.3, 0.5, 0.9]
  const band = await Promise.all(times.map((time) => look(targetPath, time, [0.5, 0.9])))
  expect(band).toEqual(['black', 'white', 'black'])
  expect(await listen(targetPath)).toEqual([0.4, 0.8])
})

test.each([
  ['of an unknown codec', (film: Uint8Array) => withoutCodec(film, 'Opus')],
  ['damaged', (film: Uint8Array) => changeFilm(film, { sound: damaged })],
])('a film whose sound is %s is made without it, which is told', async (_, damage) => {
  const path = `${folder}/damaged.mp4`
  await files.write(path, await damage(await files.read(clip)))
  const film = { path, type: 1, reqWidth: 320, reqHeight: 160 }
  // One item is cut and the other is wanted whole in its own size. The loss is found by the check
  // before any file is made, so both must tell it, whichever way they are produced.
  const results = await transcode(
    { ...film, reqDuration: 2, targetPath: `${newFolder}/cut.mp4` },
    { ...film, ...whole, targetPath: `${newFolder}/whole.mp4` },
  )
  expect(results).toMatchObject([
    { index: 0, state: StateCode.FINISH, soundLost: true },
    { index: 1, state: StateCode.FINISH, soundLost: true },
  ])
  expect(await look(`${newFolder}/cut.mp4`, 1.5, [0.1, 0.1], [0.5, 0.9])).toBe('red white')
})

test('a clip that is too short begins again, with its sound', async () => {
  const targetPath = `${newFolder}/film.mp4`
  const [finished] = await transcode({ path: clip, timeStamp: 0.5, reqDuration: 6, targetPath })
  const described = { reqDuration: 6, reqWidth: 320, reqHeight: 160 }
  expect(finished?.transCodeCropInfo).toMatchObject(described)
  expect(await openFilm(targetPath).computeDuration()).toBe(6)
  // From 0.5 on, 2.5 seconds of the clip are left, so passes begin at 0, 2.5 and 5. The tone comes
  // 0.5 into each of them, and the third is still sounding when the film ends at 6, so its end is
  // not listed.
  expect(await listen(targetPath)).toEqual([0.5, 1.5, 3, 4, 5.5])
  // These two moments lie on either side of the seam at 2.5: the first is 2.95 in the clip, the
  // second is 1.05 in its next pass, just after the tone began.
  expect(await look(targetPath, 2.45, [0.5, 0.9])).toBe('black')
  expect(await look(targetPath, 3.05, [0.5, 0.9])).toBe('white')
})

test.each([
  ['film', `${newFolder}/film.mp4`, 'black'],
  ['photo', `${newFolder}/photo.jpg`, 'black'],
  ['photo that may be seen through', `${newFolder}/photo.png`, 'nothing'],
])('a %s shows the chosen part, and nothing where there is none', async (_, targetPath, free) => {
  // At half scale the photo no longer fills the height of the slot, so the point at 0.1 from the
  // top lies outside it. Films and JPEG have no transparency and show black there, while a PNG
  // stays clear.
  const crop = { positionX: 110, positionY: 50, scaleX: 50, scaleY: 50 }
  await transcode({
    path: photo,
    reqWidth: 80,
    reqHeight: 160,
    reqDuration: 0.2,
    ...crop,
    targetPath,
  })
  const points = [0.1, 0.4, 0.9].map((x): [number, number] => [x, 0.4])
  expect(await look(targetPath, 0, [0.5, 0.1], ...points)).toBe(`${free} red red lime`)
})

test.each([
  [0, 160, 80, 'red lime blue yellow'],
  [90, 160, 80, 'blue red yellow lime'],
  [180, 160, 80, 'yellow blue lime red'],
  [270, 160, 80, 'lime yellow red blue'],
] as const)(
  'a film that is to be turned by %i° becomes upright',
  async (rotation, width, height, corners) => {
    const path = `${folder}/turned.mp4`
    const targetPath = `${newFolder}/upright.mp4`
    const paint = (context: OffscreenCanvasRenderingContext2D) => {
      // The colours are laid out in rows: red and lime above, blue and yellow below. Turned
      // clockwise by 90°, the lower left corner comes to the upper left, which gives blue, red,
      // yellow, lime.
      for (const [index, colour] of ['red', 'lime', 'blue', 'yellow'].entries()) {
        context.fillStyle = colour
        context.fillRect(
          ((index % 2) * width) / 2,
          index < 2 ? 0 : height / 2,
          width / 2,
          height / 2,
        )
      }
    }
    await saveFilm(path, { width, height, seconds: 0.2, rotation, paint })
    await transcode({ path, targetPath })
    const track = await openFilm(targetPath).getPrimaryVideoTrack()
    const size = [await track?.getDisplayWidth(), await track?.getDisplayHeight()]
    // A quarter turn either way leaves a remainder of 90 and swaps the sides; 0° and 180° leave
    // none and keep them.
    expect(size).toEqual(rotation % 180 ? [height, width] : [width, height])
    expect(await look(targetPath, 0.1, [0.2, 0.2], [0.8, 0.2], [0.2, 0.8], [0.8, 0.8])).toBe(
      corners,
    )

    // Half of each upright side keeps the proportions, so only the position decides what is seen.
    // The expected colour is the third of the corners, because they were looked at in the order
    // upper left, upper right, lower left, lower right.
    const [reqWidth = 0, reqHeight = 0] = size.map((side = 0) => side / 2)
    const leftBelow = { positionX: 100, positionY: 0, scaleX: 100, scaleY: 100 }
    await transcode({ path, targetPath, reqWidth, reqHeight, ...leftBelow })
    const [, , expected = ''] = corners.split(' ')
    expect(await look(targetPath, 0.1, [0.5, 0.5])).toBe(expected)
  },
)

test('what is wanted whole and in its own size is copied, unless it breaks off', async () => {
  const inOwnSize = { ...whole, reqWidth: 320, reqHeight: 160 }
  const [film, picture] = [`${newFolder}/film.mp4`, `${newFolder}/photo.png`]
  const results = await transcode(
    { ...inOwnSize, path: clip, type: 1, targetPath: film },
    { ...inOwnSize, path: photo, targetPath: picture },
  )
  expect(results.map(({ transCodeCropInfo }) => transCodeCropInfo)).toMatchObject([
    { path: film, type: 1, reqDuration: 3, reqWidth: 320, reqHeight: 160 },
    { path: picture, type: 0, reqDuration: 0, reqWidth: 320, reqHeight: 160 },
  ])
  // Equal bytes prove that nothing was encoded again; a new encoding could look the same and still
  // differ.
  expect(await files.read(film)).toEqual(await files.read(clip))
  expect(await files.read(picture)).toEqual(await files.read(photo))

  for (const [source, end, name, message] of [
    [clip, -2000, 'half.mp4', 'breaks off'],
    [photo, 60, 'half.png', 'is no photo'],
  ] as const) {
    const path = `${folder}/${name}`
    await files.write(path, (await files.read(source)).slice(0, end))
    const [broken] = await transcode({ ...inOwnSize, path, targetPath: `${newFolder}/${name}` })
    expect(broken?.transCodeError?.errorMessage).toContain(message)
  }
  // The folder was not emptied in between, so the two good copies are still here, and neither
  // broken source has left a file under its target name.
  expect(await files.list(newFolder)).toEqual(['film.mp4', 'photo.png'])
})

test('a film that begins with sound alone shows its first picture until then', async () => {
  // The pictures now run from 5 to 8 while the sound still starts at 0. None of them falls into
  // the 2 seconds asked for, so the first one has to stand there instead of an empty or failed
  // film.
  const late = await changeFilm(await files.read(clip), {
    picture: (packet) => packet.clone({ timestamp: packet.timestamp + 5 }),
  })
  const [path, targetPath] = [`${folder}/late.mp4`, `${newFolder}/film.mp4`]
  await files.write(path, late)
  const [finished] = await transcode({ path, type: 1, reqDuration: 2, targetPath })
  expect(finished).toMatchObject({ state: StateCode.FINISH, transCodeCropInfo: { reqDuration: 2 } })
  expect(await look(targetPath, 1.9, [0.1, 0.1], [0.9, 0.1])).toBe('red yellow')
})

test('of a fast film 30 pictures a second are kept', async () => {
  const [path, targetPath] = [`${folder}/fast.mp4`, `${newFolder}/film.mp4`]
  const paint = () => {}
  await saveFilm(path, { width: 160, height: 80, seconds: 1, frameRate: 60, paint })
  await transcode({ path, targetPath })
  const track = await openFilm(targetPath).getPrimaryVideoTrack()
  // 60 pictures go in for one second and 30 packets come out.
  expect(await track?.computePacketStats()).toMatchObject({ packetCount: 30 })
})

test('a picture that comes right after another one and then stands is seen', async () => {
  const [path, targetPath] = [`${folder}/standing.mp4`, `${newFolder}/film.mp4`]
  const paint = (context: OffscreenCanvasRenderingContext2D, time: number) => {
    context.fillStyle = time > 0 ? 'red' : 'blue'
    context.fillRect(0, 0, 160, 80)
  }
  const isLoud = () => true
  const film = await drawVideo({ width: 160, height: 80, seconds: 2 / 30, paint, isLoud })
  // The second picture moves to 0.01, within the same thirtieth of a second as the first, and then
  // stands for 2 seconds. Thinning to 30 pictures a second must keep the later one, or the film
  // would stay blue throughout.
  const picture = (packet: EncodedPacket) =>
    packet.timestamp > 0 ? packet.clone({ timestamp: 0.01, duration: 2 }) : packet
  await files.write(path, await changeFilm(film, { picture }))
  await transcode({ path, targetPath })
  expect(await look(targetPath, 1, [0.5, 0.5])).toBe('red')
})

test('the name of the new file decides whether it is a photo or a film', async () => {
  const faceMagic = { path: '', effectDuration: 1 }
  const turnedPhoto = '/external/album/IMG_20260504_224756.jpg' // stored 1440 × 1080
  const results = await transcode(
    { path: photo, targetPath: `${newFolder}/film.mp4`, mvFeature: { faceMagic } },
    { path: clip, type: 1, timeStamp: 1.5, targetPath: `${newFolder}/photo.jpg` },
    { path: turnedPhoto, reqDuration: 2, targetPath: `${newFolder}/upright.jpg` },
  )
  // The photo has no duration asked for, so its film takes the 1 second of the effect, hence 30
  // pictures. A photo as the result just passes on the duration of its request, which is 0 for the
  // second item and 2 for the third.
  expect(results.map(({ transCodeCropInfo }) => transCodeCropInfo)).toMatchObject([
    { type: 1, reqDuration: 1, reqWidth: 320, mvFeature: { faceMagic } },
    { type: 0, reqDuration: 0, reqWidth: 320 },
    { type: 0, reqDuration: 2, reqWidth: 1080, reqHeight: 1440 },
  ])
  expect(await look(`${newFolder}/film.mp4`, 0.9, [0.1, 0.1])).toBe('red')
  const pictures = await openFilm(`${newFolder}/film.mp4`).getPrimaryVideoTrack()
  expect(await pictures?.computePacketStats()).toMatchObject({ packetCount: 30 })
  // The picture is taken at 1.5 in the clip, while the tone sounds, so a white band shows that the
  // start was obeyed.
  expect(await look(`${newFolder}/photo.jpg`, 0, [0.5, 0.9])).toBe('white')
})

test('the photo is set into the pictures of a template with faces', async () => {
  const template = `${folder}/template`
  const paint = (context: OffscreenCanvasRenderingContext2D) => {
    context.fillStyle = 'blue'
    // Larger than either template picture, so one painter fills both the upright and the wide one.
    context.fillRect(0, 0, 999, 999)
  }
  await savePhoto(`${template}/faces/1.png`, 90, 160, paint)
  await savePhoto(`${template}/faces/2.png`, 160, 90, paint)
  const faceReplace = { faceModelPath: template, faceReplaceNum: 2 }
  const item = { path: photo, reqWidth: 80, reqHeight: 80, targetPath: `${newFolder}/me.jpg` }
  const [finished] = await transcode({ ...item, mvFeature: { faceReplace } })
  const pictures = finished?.transCodeCropInfo?.mvFeature?.faceReplace?.faceReplacePaths ?? []
  // The square slot keeps the middle of the photo, lime on its left half and blue on its right.
  // The template is blue too, so it is the lime left of the centre that proves the photo was set
  // in.
  const seen = pictures.map((path) => look(path, 0, [0.1, 0.1], [0.45, 0.5], [0.55, 0.5]))
  expect(await Promise.all(seen)).toEqual(['blue lime blue', 'blue lime blue'])
})

test.each([
  ['missing', undefined, MediaFailure.GONE],
  ['broken off', (film: Uint8Array) => film.slice(0, film.length * 0.6), MediaFailure.DAMAGED],
  ['no film', () => new TextEncoder().encode('a'.repeat(999)), MediaFailure.UNSUPPORTED],
  ['of an unknown codec', withoutCodec, MediaFailure.UNSUPPORTED],
  ['without pictures', withoutPictures, MediaFailure.UNSUPPORTED],
])('a film that is %s is refused before anything is made', async (_, damage, errorCode) => {
  const path = `${folder}/damaged.mp4`
  await files.remove(path)
  // Without a way to damage it, the file stays removed, which is the case of the missing film.
  if (damage) await files.write(path, damage(await files.read(clip)))
  const good = { path: photo, targetPath: `${newFolder}/photo.jpg` }
  // Good items stand before and after the bad one. All are checked before the first is made, so
  // the only report is that of index 1, and even the photo ahead of it is not written.
  const results = await transcode(good, { path, targetPath: `${newFolder}/film.mp4` }, good)
  expect(results).toMatchObject([
    { index: 1, state: StateCode.ERROR, transCodeError: { errorCode } },
  ])
  expect(await files.list(newFolder)).toEqual([])
})

test('a film that cannot be written ends the job with one report', async () => {
  const good = { path: photo, targetPath: `${newFolder}/photo.jpg` }
  // The second target lies below the photo that the first item has just made, so its folder cannot
  // be created. This shows only while writing, after the checks have passed; the first file
  // therefore stays, and the third item is never reported.
  const results = await transcode(
    good,
    { path: clip, targetPath: `${good.targetPath}/film.mp4` },
    good,
  )
  expect(results).toMatchObject([
    { index: 0, state: StateCode.FINISH },
    { index: 1, state: StateCode.ERROR },
  ])
  expect(results[1]?.transCodeError?.errorMessage).toContain('EEXIST')
  expect(await files.list(newFolder)).toEqual(['photo.jpg'])
})

test('a job that is stopped says so, is not heard of again and leaves nothing', async () => {
  // An hour made from a clip of 3 seconds keeps the job busy long enough to be interrupted.
  const long = { path: clip, reqDuration: 3600 }
  reports.length = 0
  await transcoder.startTransCode({
    transCodeCropInfo: [{ ...long, targetPath: `${newFolder}/1.mp4` }],
  })
  await eventually(() => reports.some(({ progress }) => progress > 0))
  const targetPath = `${newFolder}/2.mp4`
  // Starting a job aborts the one that runs. An aborted job no longer reports, so the first result
  // has to be that of the new file.
  const [finished] = await transcode({ path: clip, reqDuration: 1, targetPath })
  expect(finished?.transCodeCropInfo?.path).toBe(targetPath)

  await transcoder.startTransCode({
    transCodeCropInfo: [{ ...long, targetPath: `${newFolder}/3.mp4` }],
  })
  // The array still holds the reports of the job before, so only the newest one counts. Progress
  // above 0 means that the work has gone beyond the report sent at its very start.
  await eventually(
    () => reports.at(-1)?.state === StateCode.PROGRESS && (reports.at(-1)?.progress ?? 0) > 0,
  )
  await transcoder.stop()
  // The stop is reported before the call is answered, so no waiting is needed here.
  expect(reports.at(-1)?.transCodeError?.errorCode).toBe(stoppedCode)
  reports.length = 0
  // Longer than the 200 milliseconds between two reports of progress, so a job that went on would
  // be heard.
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(reports).toEqual([])
  expect(await files.list(newFolder)).toEqual(['2.mp4'])
})

test('a film whose end was asked for while it was finished gets no name', async () => {
  const job = new AbortController()
  const film = writeFilm(`${newFolder}/film.mp4`, job.signal, {
    width: 160,
    height: 80,
    rotation: 0,
    length: 1,
    sound: null,
    async addFrames(encoder) {
      const look = { format: 'RGBA', codedWidth: 160, codedHeight: 80, timestamp: 0 } as const
      await encoder.add(new VideoFrame(new Uint8Array(160 * 80 * 4), look))
      // The abort comes after the only picture was handed over but before the writer can finish.
      // The writer has to look at the signal once more before it gives the film its name, and
      // rejects with the reason given here.
      job.abort(new Error('stopped'))
    },
  })
  await expect(film).rejects.toThrow('stopped')
  expect(await files.list(newFolder)).toEqual([])
})
