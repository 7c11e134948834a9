/*
 * Drives the template service through its RPC client, with a running engine and real media files.
 * The files are painted in plain colours, so that a test can read from four points of a still
 * which picture lies on top there. Two callback services collect the reported play times and
 * finished exports in arrays that the tests wait on. The service, the folder and these arrays are
 * shared by all tests and not reset between them, so each test that needs a project sends its own.
 */
import { beforeAll, expect, test } from 'vitest'
import { look, openFilm, saveFilm, savePhoto } from '#host/engine/media/testing/painted_media.ts'
import type { TemplateLayers } from '#host/engine/templates/template_layers.ts'
import { eventually } from '#host/testing/eventually.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { addService, createRpcClient } from '#packages/plumo_grpcx/index.ts'
import { files } from '#platform/files.ts'
import { textureCanvas } from '#platform/textures.ts'
import { YuvAlphaType } from '#proto/gen/engine/media_file_pb.js'
import { PreviewCallbackChannel } from '#proto/gen/preview_pb.js'
import { MvPreviewChannel } from '#proto/gen/template_preview_pb.js'
import { type ClipPostStatusRequest, VideoExportCallback } from '#proto/gen/video_export_pb.js'

startEngine()
const templates = createRpcClient(MvPreviewChannel)
const folder = '/temporary/templates/one'
const photo = `${folder}/photo.png`
const text = `${folder}/text.png`
/**
 * Grows over the whole file. The playing test reads the first entry, so no test before it may
 * play.
 */
const times: number[] = []
addService(PreviewCallbackChannel, {
  onPlayTimeUpdate({ time }) {
    times.push(time)
  },
  onExportFinished() {},
  onPlayStatusChanged() {},
})
/**
 * The export test takes the first entry as its own, so no earlier test may export.
 */
const ends: ClipPostStatusRequest[] = []
addService(VideoExportCallback, {
  clipPostTaskStatus(report) {
    ends.push(report)
  },
  clipPostTaskProgress() {},
})

/**
 * The square is larger than any picture painted here, the widest being 640 pixels, so it fills
 * them all.
 */
const paint = (colour: string) => (context: OffscreenCanvasRenderingContext2D) => {
  context.fillStyle = colour
  context.fillRect(0, 0, 999, 999)
}

/** A slot on the left and a text on the right, seen in the first second and from then on. */
const template: TemplateLayers = {
  width: 320,
  height: 160,
  duration: 2,
  layers: [
    {
      refId: 'slot',
      x: 0,
      y: 0,
      width: 160,
      height: 160,
      picture: 'slot.png',
      times: [[0, 1]],
      timeAdapt: true,
      requireFace: true,
    },
    {
      refId: 'words',
      x: 160,
      y: 0,
      width: 160,
      height: 160,
      picture: 'text.png',
      times: [[1, 2]],
      textId: '7',
    },
  ],
}

beforeAll(async () => {
  await files.writeText(`${folder}/layers.json`, JSON.stringify(template))
  // The photo is twice as high as wide but its slot is square: red at both points on the left
  // shows that the photo fills the slot.
  await savePhoto(photo, 100, 200, paint('red'))
  await savePhoto(text, 160, 160, paint('yellow'))
  await saveFilm(`${folder}/under.mp4`, {
    width: 320,
    height: 160,
    seconds: 2,
    paint: paint('blue'),
  })
  // Lime wherever the mask on the right half is white: in the lower half of the frame.
  await saveFilm(`${folder}/over.mp4`, {
    width: 640,
    height: 160,
    seconds: 2,
    // The film is twice as wide as the frame, with the colours in its left half and the mask in
    // its right. The mask stays black in the upper 80 rows, where whatever lies below the film is
    // seen.
    paint(context) {
      paint('black')(context)
      context.fillStyle = 'lime'
      context.fillRect(0, 0, 320, 160)
      context.fillStyle = 'white'
      context.fillRect(320, 80, 320, 80)
    },
  })
})

/** As the app makes it of the template and the user's photo. */
function project(video: 'under' | 'over') {
  const alphaInfo = video === 'over' ? YuvAlphaType.LEFT_RIGHT : YuvAlphaType.NONE
  // `start` also makes the id, 1 and 2 here, and must be a whole number because BigInt throws on a
  // fraction. The empty transform has no scale, so layerMotion leaves the picture at rest.
  const picture = (refId: string, assetPath: string, start: number) => ({
    assetId: BigInt(start + 1),
    assetPath,
    externalAssetId: refId,
    outputWidth: 160,
    outputHeight: 160,
    displayRange: { start, duration: 1 },
    keyFrames: [{ duration: 1, assetTransformation: {} }],
  })
  return {
    resDir: folder,
    duration: 2,
    videoEditorProject: {
      projectOutputWidth: 320,
      projectOutputHeight: 160,
      trackAssets: [
        {
          assetPath: `${folder}/${video}.mp4`,
          alphaInfo,
          clippedRange: { start: 0, duration: 2 },
        },
      ],
      animatedSubAssets: [picture('slot', photo, 0), picture('words', text, 1)],
    },
  }
}

/**
 * Names the colours at the upper left, upper right, lower left and lower right, in this order.
 * Each call overwrites the same still, so calls must be awaited one after the other.
 */
async function colours(milliseconds: number): Promise<string> {
  const request = { width: 320, height: 160, timestamps: [milliseconds] }
  const { image } = await templates.getVideoThumbnailList(request)
  const still = `${folder}/still.png`
  await files.write(still, image[0] ?? new Uint8Array())
  return look(still, 0, [0.25, 0.25], [0.75, 0.25], [0.25, 0.75], [0.75, 0.75])
}

test('tells the slots of a template and the texts that can be changed', async () => {
  // The layer with a textId is listed apart from the slots, and its id comes back inside mvText.
  expect(await templates.parseMvData({ resDir: folder })).toMatchObject({
    width: 320,
    height: 160,
    totalTime: 2,
    replaceableAssets: [
      {
        refId: 'slot',
        width: 160,
        height: 160,
        originFile: `${folder}/slot.png`,
        visibleTime: [{ startTime: 0, endTime: 1 }],
        timeAdapt: true,
        extraRequirement: { requireFace: true },
      },
    ],
    unReplaceableFaceAssets: [{ refId: 'words', mvFeature: { mvText: { textId: '7' } } }],
  })
})

test('refuses a template that names files outside its folder', async () => {
  const [slot] = template.layers
  // readLayers allows only word characters and hyphens in the folders of a path, so the two dots
  // make it throw.
  const layers = [{ ...slot, picture: '../secret.png' }]
  await files.writeText('/temporary/templates/bad/layers.json', JSON.stringify({ layers }))
  await expect(templates.parseMvData({ resDir: '/temporary/templates/bad' })).rejects.toThrow()
})

test("shows the user's pictures over the template's film, or through it", async () => {
  await templates.updateVideoProject(project('under'))
  // At 500 only the photo on the left is in its display range, at 1500 only the text on the right.
  // The third still is asked for at the very end of the film, where the text must not have
  // vanished yet.
  expect(await colours(500)).toBe('red blue red blue')
  expect(await colours(1500)).toBe('blue yellow blue yellow')
  expect(await colours(2000)).toBe('blue yellow blue yellow')
  await templates.updateVideoProject(project('over'))
  // Above, the mask lets the photo through, and black where no picture is shown yet; below, the
  // film hides both halves.
  expect(await colours(500)).toBe('red black lime lime')
  // A text that is written anew keeps its file's name.
  await savePhoto(text, 160, 160, paint('magenta'))
  await templates.updateVideoProject(project('over'))
  expect(await colours(1500)).toBe('black magenta lime lime')
})

test('plays round and round, stands where it is put, and is given back', async () => {
  const { texture } = await templates.createPreview({ width: 160, height: 80 })
  await templates.updateVideoProject(project('under'))
  await templates.seekTo({ time: 1.5 })
  expect(await templates.isPlaying({})).toMatchObject({ value: false })
  await templates.play({})
  await eventually(() => times.length > 0)
  // A seek while paused reports no time, so the first report comes from playing and must be the
  // place that was sought.
  expect(times[0]).toBe(1.5)
  // A time smaller than the one before it shows that the film has begun again. The first entry is
  // compared with 0 and cannot count.
  await eventually(() => times.some((time, index) => time < (times[index - 1] ?? 0)))
  expect(await templates.isPlaying({})).toMatchObject({ value: true })
  await templates.pause({})
  await templates.release({ texture })
  // The second release finds no preview with this texture and must do nothing rather than fail.
  await templates.release({ texture })
  expect(textureCanvas(Number(texture))).toBeUndefined()
})

test('becomes a film that all players know', async () => {
  const sessionId = `${location.origin}/uploads/ticket`
  await templates.export({ videoProjectWrapper: project('under'), sessionId })
  // The call returns once the export has been started, so the finished file is known only from the
  // callback's report.
  await eventually(() => ends.length > 0)
  const path = ends[0]?.outputPath ?? ''
  expect(await look(path, 0.5, [0.25, 0.5], [0.75, 0.5])).toBe('red blue')
  const film = openFilm(path)
  expect(await (await film.getPrimaryVideoTrack())?.getCodec()).toBe('avc')
  expect(await (await film.getPrimaryAudioTrack())?.getCodec()).toBe('aac')
  await files.remove(path)
})
