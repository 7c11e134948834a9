/*
 * Draws films with `FilmDrawer` and checks the pixels, either by the nearest named colour at a few
 * points or by comparing frames painted in software with those of WebGL. The media are written
 * once, before the tests: a film with a white left half and a right half that changes colour each
 * second, its mirrored twin, an HDR film, photos, filter tables and an effect script. Whatever
 * goes through `see` shares one drawer. Tests that lose a context, close early or compare
 * renderers make drawers of their own, so the shared one stays usable.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { editedFilm } from '#host/engine/compositor/film.ts'
import { FilmDrawer } from '#host/engine/compositor/film_drawer.ts'
import { SoftwarePainter } from '#host/engine/compositor/software/software_painter.ts'
import { transitionLooks } from '#host/engine/compositor/webgl/transitions.ts'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { colourFilm } from '#host/engine/media/testing/colour_film.ts'
import {
  asHdr,
  drawVideo,
  nearestColour,
  savePhoto,
} from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { type TrackAssetSchema, VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { BlurType } from '#proto/gen/engine/frame_fill_pb.js'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'

startEngine()
const folder = '/temporary/film drawer'
const film = `${folder}/film.mp4`
const mirrored = `${folder}/mirrored.mp4`
const hdr = `${folder}/hdr.mp4`
const photo = `${folder}/photo.png`
const text = `${folder}/text.png`
const filter = `${folder}/filter.png`
const softText = `${folder}/soft text.png`
const warmFilter = `${folder}/warm filter.png`
const script = `${folder}/effect/ScriptResource`

beforeAll(async () => {
  await files.write(film, await colourFilm(4))
  await files.write(mirrored, await colourFilm(4, 'red', true))
  // One flat grey, so that the HDR test compares tones and not the position of edges.
  const gray = await drawVideo({
    ...{ width: 160, height: 320, seconds: 4, frameRate: 10, codec: 'vp9' },
    paint(context) {
      context.fillStyle = 'gray'
      context.fillRect(0, 0, 160, 320)
    },
  })
  await files.write(hdr, asHdr(gray))
  await savePhoto(photo, 400, 400, (context) => {
    context.fillStyle = 'magenta'
    context.fillRect(0, 0, 400, 400)
  })
  // The strip covers the upper fifth, 64 of 320 rows, and the rest stays transparent: `top` lies
  // in it, `middle` does not.
  await savePhoto(text, 180, 320, (context) => {
    context.fillStyle = 'cyan'
    context.fillRect(0, 0, 180, 64)
  })
  // All colours become lime.
  await savePhoto(filter, 64, 64, (context) => {
    context.fillStyle = 'lime'
    context.fillRect(0, 0, 64, 64)
  })
  // Half transparent, so that the renderers must also agree on blending. The angle of 7 exceeds a
  // full turn and gives a whole disc.
  await savePhoto(softText, 160, 320, (context) => {
    context.fillStyle = 'rgb(0 80 200 / 50%)'
    context.arc(80, 200, 40, 0, 7)
    context.fill()
  })
  // All colours become warmer, the dark ones more so.
  await savePhoto(warmFilter, 512, 512, (context) => {
    const picture = context.createImageData(512, 512)
    for (let at = 0; at < 512 * 512; at++) {
      // The table has 8 by 8 tiles of 64 by 64 pixels: red grows along x within a tile, green
      // along y, and blue is the number of the tile. Pixel (70, 3) stands for red 6, green 3, blue
      // 1.
      const [x, y] = [at % 512, Math.floor(at / 512)]
      const [red, green, blue] = [x % 64, y % 64, (x >> 6) + (y >> 6) * 8]
      // Red 0 becomes 40 and red 63 about 254, so dark colours gain the most red.
      picture.data.set([40 + red * 3.4, green * 4, blue * 3, 255], at * 4)
    }
    context.putImageData(picture, 0, 0)
  })
  await files.writeText(script, '{ "effects": [{ "kind": "mirror" }] }')
})

/**
 * Reads RGBA whatever the frame's own format is, and closes the frame: callers must not use it
 * afterwards.
 */
async function pixelsOf(frame: VideoFrame): Promise<Uint8Array> {
  const pixels = new Uint8Array(frame.allocationSize({ format: 'RGBA' }))
  await frame.copyTo(pixels, { format: 'RGBA' })
  frame.close()
  return pixels
}

type Project = MessageInitShape<typeof VideoEditorProjectSchema>
type Clip = MessageInitShape<typeof TrackAssetSchema>

const drawer = new FilmDrawer(new OffscreenCanvas(90, 160))

/** The colours at points that are given as shares of width and height. */
async function see(project: Project, seconds: number, isPreview: boolean, points: Point[]) {
  // The project is spread after the size and may therefore override it. The drawer's canvas has
  // half of these measures.
  const size = { projectOutputWidth: 180, projectOutputHeight: 320 }
  const film = editedFilm(create(VideoEditorProjectSchema, { ...size, ...project }))
  await drawer.draw(film, seconds, isPreview)
  // Copied to a 2D canvas, because `getImageData` does not exist on a WebGL context.
  const context = new OffscreenCanvas(90, 160).getContext('2d')
  context?.drawImage(drawer.canvas, 0, 0)
  return points
    .map(([x, y]) => nearestColour(context?.getImageData(x * 90, y * 160, 1, 1).data))
    .join(' ')
}

type Point = [x: number, y: number]
const middle: Point = [0.5, 0.5]
const left: Point = [0.25, 0.5]
const right: Point = [0.75, 0.5]
const top: Point = [0.5, 0.1]

const clip: Clip = { assetId: 1n, assetPath: film, clippedRange: { start: 0, duration: 4 } }
const still: Clip = { assetId: 2n, assetPath: photo, clippedRange: { start: 0, duration: 4 } }
/**
 * Half black over magenta gives about (128 0 128), which `nearestColour` calls purple.
 */
const backdrop = { type: BlurType.GAUSSIAN, gaussianBlurRadius: 0.025, blackAlpha: 0.5 }
const overItself = {
  paddingAreaOptions: { useCurrentFrame: true, currentFrameBlurOptions: backdrop },
}
/**
 * Longer than the projects here, which last eight seconds at most.
 */
const everywhere = { start: 0, duration: 9 }
/**
 * After a clip of four seconds, clips that overlap are mixed from 3.3 to 4 s, so 3.65 s is
 * half-way.
 */
const transition = (type: VideoTransitionType) => ({ transitionParam: { type, duration: 0.7 } })
const { FADE_BLACK, SLIDE_LEFT } = VideoTransitionType

// The expected colours stand in the order of the points. The square photo is 180 pixels high in a
// frame of 320, which leaves 70 above it, so `top` at 32 is black unless something fills the
// frame. A film turned by 90 degrees is 90 high and covers shares 0.36 to 0.64 of the height,
// hence the points at 0.4 and 0.6. The photo at its own place is 90 high around row 32 and does
// not reach the middle.
test.each<[what: string, Project, seconds: number, Point[], seen: string]>([
  ['a film upright, at its time', { trackAssets: [clip] }, 2.5, [left, right], 'white blue'],
  ['its last picture after the end', { trackAssets: [clip] }, 9, [left, right], 'white yellow'],
  ['all of a photo, in the middle', { trackAssets: [still] }, 0, [middle, top], 'magenta black'],
  [
    'a photo over its own dark self',
    {
      trackAssets: [{ ...still, ...overItself }],
    },
    0,
    [middle, top],
    'magenta purple',
  ],
  [
    'a clip that fills the frame',
    { trackAssets: [{ ...still, positioningMethod: 2 }] },
    0,
    [middle, top],
    'magenta magenta',
  ],
  [
    'a film of a front camera mirrored',
    { trackAssets: [{ ...clip, assetPath: mirrored }] },
    0,
    [left, right],
    'red white',
  ],
  [
    'a mirrored film turned clockwise by its user',
    { trackAssets: [{ ...clip, assetPath: mirrored, rotationDeg: 90 }] },
    0,
    [
      [0.5, 0.4],
      [0.5, 0.6],
    ],
    'red white',
  ],
  ['a clip turned by its user', { trackAssets: [{ ...clip, rotationDeg: 180 }] }, 0, [left], 'red'],
  [
    'a clip at its place',
    {
      trackAssets: [
        { ...still, assetTransform: { positionX: 50, positionY: 10, scaleX: 50, scaleY: 50 } },
      ],
    },
    0,
    [middle, top],
    'black magenta',
  ],
  [
    'two clips that are mixed',
    {
      trackAssets: [
        { ...clip, ...transition(SLIDE_LEFT) },
        { ...still, positioningMethod: 2 },
      ],
    },
    3.65,
    [left, right],
    'white magenta',
  ],
  [
    'black where clips meet',
    { trackAssets: [{ ...clip, ...transition(FADE_BLACK) }, still] },
    4,
    [middle],
    'black',
  ],
  [
    'new colours',
    {
      trackAssets: [
        { ...still, colorFilter: { type: 2, intensity: 100, resourceFiles: [filter] } },
      ],
    },
    0,
    [middle],
    'lime',
  ],
  [
    'an effect over a clip, but not over a text',
    {
      trackAssets: [clip],
      ae2Effects: { params: [{ configFile: script, displayRange: everywhere }] },
      subAssets: [{ assetPath: text, displayRange: everywhere }],
    },
    0,
    [left, right, top],
    'white white cyan',
  ],
  [
    'black for a film that has gone, and the text over it',
    {
      trackAssets: [{ ...clip, assetPath: `${folder}/gone.mp4` }],
      subAssets: [{ assetPath: text, displayRange: everywhere }],
    },
    0,
    [middle, top],
    'black cyan',
  ],
])('shows %s', async (_what, project, seconds, points, seen) => {
  expect(await see(project, seconds, false, points)).toBe(seen)
})

test('a text that the app shows itself is left to it', async () => {
  const hidden = { assetPath: text, displayRange: everywhere, hiddenInPreview: true }
  const project = { trackAssets: [still], subAssets: [hidden] }
  // Same project and time twice; the flag for the preview alone decides whether the text is drawn.
  expect(await see(project, 0, true, [top])).toBe('black')
  expect(await see(project, 0, false, [top])).toBe('cyan')
})

test('a drawer that is closed while it draws leaves no film open', async () => {
  const decoders: VideoDecoder[] = []
  const Decoder = VideoDecoder
  // Notes each decoder that is made from here on, so that its state can be checked at the end.
  class WatchedDecoder extends Decoder {
    constructor(init: VideoDecoderInit) {
      super(init)
      decoders.push(this)
    }
  }
  vi.stubGlobal('VideoDecoder', WatchedDecoder)
  const size = { projectOutputWidth: 180, projectOutputHeight: 320 }
  const project = editedFilm(create(VideoEditorProjectSchema, { ...size, trackAssets: [clip] }))
  // The growing delays let the closing fall into different stages of drawing.
  for (const milliseconds of [0, 1, 2, 4, 8, 16, 32]) {
    const closed = new FilmDrawer(new OffscreenCanvas(90, 160))
    const drawn = closed.draw(project, 2.5)
    await new Promise((resolve) => setTimeout(resolve, milliseconds))
    closed.close()
    // The drawing must still settle after the closing; a rejection or a wait without end fails the
    // test.
    await drawn
  }
  await expect.poll(() => decoders.filter(({ state }) => state !== 'closed')).toEqual([])
  vi.unstubAllGlobals()
})

test.each([
  ['in software', true],
  ['with WebGL', false],
])(
  'goes on with the right frames %s when the WebGL context is lost and restored',
  async (_, inSoftware) => {
    const robbed = new FilmDrawer(new OffscreenCanvas(90, 160))
    // A canvas returns the context it already has when asked for the same type, so this is the
    // drawer's own.
    const memory = robbed.canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context')
    const rob = () => {
      memory?.loseContext()
      // The context stays lost for 50 ms, so the next frame may be asked for while it is missing.
      setTimeout(() => memory?.restoreContext(), 50)
    }
    const size = { projectOutputWidth: 180, projectOutputHeight: 320 }
    const project = editedFilm(create(VideoEditorProjectSchema, { ...size, trackAssets: [clip] }))
    const colours: string[] = []
    for await (const frame of robbed.frames(project, [0.5, 1.5, 2.5, 3.5], inSoftware)) {
      // Row 80, column 68 of 90, four bytes a pixel: byte 29072, in the coloured right half.
      colours.push(nearestColour((await pixelsOf(frame)).subarray((80 * 90 + 68) * 4)))
      // Not after the last frame: the loss before the single draw below is a case of its own.
      if (colours.length < 4) rob()
    }
    expect(colours).toEqual(['red', 'lime', 'blue', 'yellow'])
    rob()
    await robbed.draw(project, 1.5)
    expect(nearestColour(robbed.pixels().data.subarray((80 * 90 + 68) * 4))).toBe('lime')
    robbed.close()
  },
)

test.each<[what: string, Clip]>([
  ['as it is', {}],
  ['upside down', { rotationDeg: 180 }],
  ['mirrored', { assetPath: mirrored }],
  [
    'mirrored and lying, over its own dark self',
    { assetPath: mirrored, rotationDeg: 90, ...overItself },
  ],
  ['in HDR', { assetPath: hdr }],
  ['cut', { assetTransform: { positionX: 60, positionY: 30, scaleX: 150, scaleY: 150 } }],
  ['small', { assetTransform: { positionX: 60, positionY: 30, scaleX: 40, scaleY: 40 } }],
  ['lying, over its own dark self', { rotationDeg: 90, ...overItself }],
])('an encoder gets a film %s as the preview shows it', async (_, look) => {
  // At 70 the new colours are mixed with the old ones, so both renderers must agree on the table
  // and on the mixing.
  const colorFilter = { type: 2, intensity: 70, resourceFiles: [warmFilter] }
  const trackAssets = [{ ...clip, ...look, colorFilter } as Clip]
  // One time in each second, so that all four colours of the film are compared.
  await compareRenderers({ trackAssets }, [0.5, 1.5, 2.5, 3.5])
})

test.each([
  ['fade into each other', VideoTransitionType.MIX],
  ['are separated by black', FADE_BLACK],
  ['are separated by white', VideoTransitionType.FADE_WHITE],
])('an encoder gets clips that %s as the preview shows them', async (_, type) => {
  const colorFilter = { type: 2, intensity: 70, resourceFiles: [warmFilter] }
  // The second clip is mirrored, lying and unfiltered, so the two sides of the transition need
  // different geometry and colours.
  const trackAssets: Clip[] = [
    { ...clip, colorFilter, ...transition(type) },
    { ...clip, ...overItself, assetId: 2n, assetPath: mirrored, rotationDeg: 90 },
  ]
  // 3.2 s lies before the transition of the mixed clips, 3.4 to 3.9 s within it, and the last two
  // times after the end of the first clip.
  await compareRenderers({ trackAssets }, [3.2, 3.4, 3.6, 3.8, 3.9, 4.1, 4.2])
})

test('an encoder gets a film that is decoded to RGB as the preview shows it', async () => {
  const context = canvasFor({ width: 160, height: 320 })
  // Decodes as usual but hands on each picture as RGBX, in place of the decoder's own format.
  class RgbDecoder extends VideoDecoder {
    constructor({ output, error }: VideoDecoderInit) {
      const convert = (frame: VideoFrame) => {
        // Read before the frame is closed, since a closed frame has a size of 0. Closing it soon
        // matters too: decoders stall when too many of their frames are held.
        const { codedWidth, codedHeight, timestamp } = frame
        context.drawImage(frame, 0, 0)
        frame.close()
        const { data } = context.getImageData(0, 0, codedWidth, codedHeight)
        output(new VideoFrame(data, { format: 'RGBX', codedWidth, codedHeight, timestamp }))
      }
      super({ output: convert, error })
    }
  }
  vi.stubGlobal('VideoDecoder', RgbDecoder)
  // The spy still calls the real method and only records its results.
  const painted = vi.spyOn(SoftwarePainter.prototype, 'paint')
  onTestFinished(() => {
    vi.unstubAllGlobals()
    painted.mockRestore()
  })
  await compareRenderers({ trackAssets: [clip] }, [0.5, 1.5, 2.5, 3.5])
  // Matching pixels alone would not reveal that `paint` had returned null for a frame.
  expect(painted.mock.results.map(({ value }) => value)).not.toContain(null)
})

/** Compares frames made in software with those of WebGL. */
async function compareRenderers(parts: Project, times: readonly number[]): Promise<void> {
  const project = create(VideoEditorProjectSchema, {
    projectOutputWidth: 160,
    projectOutputHeight: 320,
    subAssets: [{ assetPath: softText, displayRange: everywhere }],
    ...parts,
  })
  const film = editedFilm(project)
  const encoded = new FilmDrawer(new OffscreenCanvas(160, 320))
  let count = 0
  for await (const frame of encoded.frames(film, times, true)) {
    const pixels = await pixelsOf(frame)
    // The same drawer paints the same moment with WebGL between two frames of the running export.
    // Frames come in the order of `times`, so the counter finds the right one.
    await encoded.draw(film, times[count++] ?? 0)
    const shown = encoded.pixels().data
    // The software painter does not interpolate chroma: colours may be a pixel off at their edges.
    const different = pixels.filter((value, index) => Math.abs(value - (shown[index] ?? 0)) > 4)
    // Of 204800 values, fewer than 4096 may differ by more than 4.
    expect(different.length / pixels.length).toBeLessThan(0.02)
  }
  encoded.close()
}

test('the tones of HDR are those of a player', async () => {
  const player = document.createElement('video')
  // Set before the address: without it, a film from another origin would taint the canvas and
  // `getImageData` would throw.
  player.crossOrigin = 'anonymous'
  player.src = files.url(hdr)
  // Before its first frame is presented, the player has nothing to draw.
  await new Promise((resolve) => player.requestVideoFrameCallback(resolve))
  const context = new OffscreenCanvas(160, 320).getContext('2d')
  context?.drawImage(player, 0, 0)
  const expected = context?.getImageData(120, 160, 1, 1).data ?? []

  const size = { projectOutputWidth: 160, projectOutputHeight: 320 }
  const trackAssets = [{ ...clip, assetPath: hdr }]
  const drawn = new FilmDrawer(new OffscreenCanvas(160, 320))
  await drawn.draw(editedFilm(create(VideoEditorProjectSchema, { ...size, trackAssets })), 0)
  // Byte 102880 is column 120 of row 160, the pixel read from the player. `slice` copies it, so it
  // outlasts the closing.
  const seen = drawn
    .pixels()
    .data.subarray((160 * 160 + 120) * 4)
    .slice(0, 4)
  drawn.close()
  for (const [index, value] of seen.entries()) {
    expect(Math.abs(value - (expected[index] ?? 0))).toBeLessThan(4)
  }
})

test('an encoder gets a film with the edges of the preview, also in the middle of pixels', async () => {
  // 50 / 320 per cent of 320 rows is half a pixel, so the upper edge lies at 120 + 0.5, in the
  // middle of a row.
  const lower = { positionX: 50, positionY: 50 + 50 / 320, scaleX: 100, scaleY: 100 }
  const project = create(VideoEditorProjectSchema, {
    projectOutputWidth: 160,
    projectOutputHeight: 320,
    trackAssets: [{ ...clip, rotationDeg: 90, assetTransform: lower } as Clip],
  })
  const encoded = new FilmDrawer(new OffscreenCanvas(160, 320))
  // Tells for each row whether its first pixel belongs to the film: red is high in both its white
  // and its red half, and low in the black around it.
  const rows = (pixels: ArrayLike<number>) =>
    Array.from({ length: 320 }, (_, y) => (pixels[y * 160 * 4] ?? 0) > 128)
  for await (const frame of encoded.frames(editedFilm(project), [0.5], true)) {
    const seen = rows(await pixelsOf(frame))
    await encoded.draw(editedFilm(project), 0.5)
    expect(seen).toEqual(rows(encoded.pixels().data))
    // The lying film is 160 wide and 80 high; the half pixel must neither add nor lose a row.
    expect(seen.filter(Boolean)).toHaveLength(80)
  }
  encoded.close()
})

test.each([
  ['in software', true],
  ['with WebGL', false],
])(
  'frames that are still painted %s when their drawer closes keep nobody waiting',
  async (_, inSoftware) => {
    const closed = new FilmDrawer(new OffscreenCanvas(160, 320))
    const size = { projectOutputWidth: 160, projectOutputHeight: 320 }
    const project = editedFilm(create(VideoEditorProjectSchema, { ...size, trackAssets: [clip] }))
    // Nine frames are asked for and one is taken, so others can still be in the making when the
    // drawer closes.
    const frames = closed.frames(project, [0, 0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8], inSoftware)
    const { value: first } = await frames.next()
    closed.close()
    first?.close()
    // Has to settle although the drawer is gone; otherwise the test runs into its time limit.
    await frames.return()
  },
)

test('there are 33 transitions', () => {
  // The tests below are built from this very map, so a look that was lost would merely mean one
  // test fewer there.
  expect(transitionLooks.size).toBe(33)
})

// One by one: in software rendering, compiling all shaders takes long.
test.each([...transitionLooks.keys()].map((type) => [VideoTransitionType[type], type] as const))(
  '%s begins with the one clip and ends with the other',
  async (_, type) => {
    const trackAssets = [
      { ...clip, ...transition(type) },
      { ...still, positioningMethod: 2 },
    ]
    // The mix begins at 4 − 0.7 = 3.3 s. At 3.99 s about 99 per cent of it has passed, and the
    // colour must already be that of the second clip.
    expect(await see({ trackAssets }, 3.3, false, [left])).toBe('white')
    expect(await see({ trackAssets }, 3.99, false, [left])).toBe('magenta')
  },
)
