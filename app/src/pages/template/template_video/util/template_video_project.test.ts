/*
 * Writes small templates to the test device and checks the projects and texts that are made from
 * them. Most tests call write first and then projectOf, which reads the settings back from the
 * same folder and passes them with a model to newTemplateProject. The expected numbers cover the
 * tail of a photo movie, clips that outlast their slots, and layers that share a picture. The last
 * tests read fonts and texts from a template's page instead. All of them use one folder, so the
 * order of write and read matters within a test.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { editableTextsOf } from '#app/pages/template/template_video/models/editable_texts.ts'
import { loadTextInfos } from '#app/pages/template/template_video/models/mv_editor_text_config.ts'
import { getSettingFromRes } from '#app/pages/template/template_video/models/mv_setting.ts'
import { newTemplateProject } from '#app/pages/template/template_video/util/template_video_project.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { files } from '#platform/files.ts'
import { YuvAlphaType } from '#proto/gen/engine/media_file_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { MvAssetModelSchema } from '#proto/gen/template_pb.js'

startDevice()
const resDir = '/temporary/template'

/** Writes a template that consists of these files. */
async function write(contents: Readonly<Record<string, string>>): Promise<void> {
  // Files of an earlier template would otherwise still be found, for instance a film that the next
  // test expects to be missing.
  await files.remove(resDir)
  for (const [name, text] of Object.entries(contents)) {
    await files.writeText(`${resDir}/${name}`, text)
  }
}

const projectOf = async (model: MessageInitShape<typeof MvAssetModelSchema>) =>
  newTemplateProject(
    create(MvAssetModelSchema, { resDir, ...model }),
    await getSettingFromRes(resDir),
  )

/**
 * Cuts off the folder and its slash, so the result is only meaningful for files inside resDir.
 * Track assets come before the sound.
 */
const pathsIn = ({ trackAssets, audioAssets }: VideoProjectWrapper) =>
  [...trackAssets, ...audioAssets].map(({ base }) => base?.path.slice(resDir.length + 1))

const visible = (startTime: number, endTime: number) => [{ startTime, endTime }]
const withFile = (path: string, endTime = 2) => ({
  replaceFile: {
    path,
    transform: { positionX: 50, positionY: 50, scaleX: 100, scaleY: 100 },
    clippedRange: { startTime: 0, endTime },
  },
})

// The film's own part lasts 12 - 3 = 9 seconds, and the tail starts at 9. There is no
// tailVideo.mp4, so the tail is taken from the main film, which is why its path appears twice. The
// height is missing from the settings and falls back to 1280, and aeEndTime is 12 - 3 + 0 = 9.
test('the closing part of a photo movie lies over its last picture', async () => {
  await write({
    'settings.json': '{"restoreAlpha":true,"backgroundVideo":"films/own.mp4","width":540}',
    'config.json': 'nonsense',
    'films/own.mp4': '',
    'backgroundAudio.mp3': '',
  })
  const times = { realTime: 12, totalTime: 12, tailDuration: 3 }
  const movie = await projectOf({ type: 'mv_photo_movie_normal', ...times })
  expect(pathsIn(movie)).toEqual(['films/own.mp4', 'films/own.mp4', 'backgroundAudio.mp3'])
  const { projectId } = movie
  expect(movie).toMatchObject({
    resDir,
    duration: 12,
    videoWidth: 540,
    videoHeight: 1280,
    aeEndTime: 9,
    trackAssets: [
      { base: { displayRange: { startTime: 0, duration: 9 } }, alphaInfo: YuvAlphaType.LEFT_RIGHT },
      {
        base: {
          clipRange: { startTime: 0, duration: 3 },
          displayRange: { startTime: 9, duration: 12 },
        },
      },
    ],
    audioAssets: [{ audioId: String(projectId), bindTrackId: projectId }],
  })
})

test('the file names in a template cannot lead out of its folder', async () => {
  // The file has to exist, or the names would be dropped merely because nothing is found there.
  await files.writeText('/temporary/secret.mp4', '')
  const outside = '../secret.mp4'
  // The leading slash gives an empty first part, which isInside refuses just as it refuses the two
  // dots. The film then falls back to the default name, and the sound is left out.
  const settings = { backgroundVideo: outside, backgroundAudio: `/${outside}` }
  await write({ 'settings.json': JSON.stringify(settings) })
  expect(pathsIn(await projectOf({ realTime: 3 }))).toEqual(['templateVideo.mp4'])
})

test('a template without settings cannot be used', async () => {
  await write({ 'templateVideo.mp4': '' })
  await expect(projectOf({})).rejects.toThrow('mv setting can not be null')
})

test('the film lasts until the clip in its last slot ends', async () => {
  await write({ 'settings.json': '{}' })
  // The clip runs from 1 to 7, so it has 6 seconds, of which the slot shows 4. The remaining 2
  // start at 1 + 4 = 5 in the clip and at 24 in the film, which makes the film 26 seconds long.
  const lastSlot = { refId: 'last', timeAdapt: true, visibleTime: visible(20, 24), mediaType: 1 }
  const clip = { path: '/clip.mp4', clippedRange: { startTime: 1, endTime: 7 } }
  const longer = await projectOf({
    realTime: 24,
    replaceableAssets: [{ ...lastSlot, replaceFile: clip }],
  })
  expect(longer).toMatchObject({
    duration: 26,
    trackAssets: [
      {},
      {
        base: {
          path: '/clip.mp4',
          clipRange: { startTime: 5, duration: 2 },
          displayRange: { startTime: 24, duration: 2 },
        },
      },
    ],
  })
  // Now the clip is exactly as long as the slot is visible. Nothing remains, and no second track
  // asset may appear.
  const shorter = { ...clip, clippedRange: { startTime: 0, endTime: 4 } }
  expect(
    await projectOf({ realTime: 24, replaceableAssets: [{ ...lastSlot, replaceFile: shorter }] }),
  ).toMatchObject({ duration: 24, trackAssets: [{}] })
})

test('a slot that is visible twice continues its clip', async () => {
  await write({ 'settings.json': '{}' })
  // The slot is visible for 2 and then 3 seconds. Its second showing starts in the clip at 1 + 2 =
  // 3 with 4 seconds left, and the rest after the film at 1 + 5 = 6 with 1 second left.
  const slot = { refId: 'a', mediaType: 1, visibleTime: [...visible(0, 2), ...visible(5, 8)] }
  const clip = { path: '/clip.mp4', clippedRange: { startTime: 1, endTime: 7 } }
  const model = {
    realTime: 8,
    replaceableAssets: [{ ...slot, timeAdapt: true, replaceFile: clip }],
  }
  const { animatedSubAssets, trackAssets } = await projectOf(model)
  expect(animatedSubAssets.map(({ base }) => base?.clipRange)).toMatchObject([
    { startTime: 1, duration: 6 },
    { startTime: 3, duration: 4 },
  ])
  expect(trackAssets.at(-1)?.base?.clipRange).toMatchObject({ startTime: 6, duration: 1 })
})

test('each layer shows its picture, and only a new photo changes how it moves', async () => {
  await write({ 'settings.json': '{}' })
  // The slot without a refId yields no layer. The second slot named a takes its picture and times
  // from the first, so its third time has no counterpart and is dropped.
  const slots = [
    { refId: 'a', visibleTime: [...visible(0, 2), ...visible(5, 6)], ...withFile('/a.jpg') },
    { refId: 'b', visibleTime: visible(2, 4), ...withFile('/b.jpg') },
    { refId: 'c', visibleTime: visible(4, 5), mediaType: 1, ...withFile('/c.mp4') },
    // Shares the layer of the first slot, which is visible only twice.
    { refId: 'a', visibleTime: [...visible(7, 8), ...visible(8, 9), ...visible(9, 10)] },
    { refId: '', visibleTime: visible(0, 1) },
  ]
  // The first text for words has no picture yet and must be passed over for the second. No text
  // belongs to face, so it keeps its original file.
  const model = {
    type: 'mv_photo_movie_mix',
    replaceableAssets: slots,
    unReplaceableFaceAssets: [
      { refId: 'words', visibleTime: visible(0, 1), originFile: '/old.png' },
      { refId: 'face', visibleTime: visible(0, 1), originFile: '/face.png' },
    ],
    editableTexts: [{ assetId: 'words' }, { assetId: 'words', imagePath: '/new.png' }],
  }
  const { animatedSubAssets: layers } = await projectOf(model)
  // The number of key frames tells the motion: two for a moving photo, one for a layer at rest,
  // such as the clip in slot c and the template's own layers.
  const shown = layers.map(({ base, keyFrames }) => [
    base?.path,
    base?.displayRange?.startTime,
    keyFrames.length,
  ])
  expect(shown).toEqual([
    ['/a.jpg', 0, 2],
    ['/a.jpg', 5, 2],
    ['/b.jpg', 2, 2],
    ['/c.mp4', 4, 1],
    ['/a.jpg', 0, 2],
    ['/a.jpg', 5, 2],
    ['/new.png', 0, 1],
    ['/face.png', 0, 1],
  ])
  // Replaces the picture of one slot and returns only the key frames, since the asset ids are
  // random and would differ on every run.
  const motionsWith = async (refId: string, origin: string, made: string) => {
    const replaced = { ...withFile(made), replaceFileOrigin: { path: origin } }
    const replaceableAssets = slots.map((slot) =>
      slot.refId === refId ? { ...slot, ...replaced } : slot,
    )
    const { animatedSubAssets } = await projectOf({ ...model, replaceableAssets })
    return animatedSubAssets.map(({ keyFrames }) => keyFrames)
  }
  const before = await motionsWith('b', '/photo.jpg', '/first_crop.jpg')
  // Layer 0 belongs to slot a, so replacing the picture of b must leave its motion alone.
  expect(before[0]).toEqual(layers[0]?.keyFrames)
  expect(await motionsWith('b', '/photo.jpg', '/second_crop.jpg')).toEqual(before)
  // Different names can land on the same one of the eight motions, so this check depends on the
  // names chosen here.
  expect(await motionsWith('b', '/another.jpg', '/second_crop.jpg')).not.toEqual(before)
})

test('the texts of a template are read with their fonts, even if they hold brackets', async () => {
  // A reader that stopped at the first closing bracket would cut the list inside the first text.
  // Font 3 has an entry under f-3 in the page, font 4 has none and so gets no URL.
  const config = [
    { id: 'one', content: '[限时] "五折"', fontFamily: 3, fontSize: 40 },
    { id: 'two', content: '到店', fontFamily: 4 },
  ]
  await write({
    'settings.json': JSON.stringify({
      editPhotos: [
        { time: 500 },
        {
          time: 2000,
          areas: [
            { assetRefId: 'text', rect: [1, 2, 3, 4] },
            { assetRefId: 'strange', rect: [1, 2, 3, 4] },
          ],
        },
      ],
    }),
    'index.html': `<script>
var fontsPath = {"f-3": 'url("https://static.plumo.example/heavy.ttf")'}
var config = ${JSON.stringify(config)}</script>`,
  })
  const infos = await loadTextInfos(resDir)
  expect(infos).toMatchObject([
    { content: '[限时] "五折"', fontUrl: 'https://static.plumo.example/heavy.ttf' },
    { content: '到店', fontUrl: undefined },
  ])
  // The layer links the area named text to the config entry one. No layer is called strange, so
  // that area yields no editable text. The time comes from the entry that holds the area, here
  // 2000.
  const { unReplaceableFaceAssets: layers } = create(MvAssetModelSchema, {
    unReplaceableFaceAssets: [{ refId: 'text', mvFeature: { mvText: { textId: 'one' } } }],
  })
  expect(editableTextsOf(await getSettingFromRes(resDir), layers, infos)).toMatchObject([
    {
      assetId: 'text',
      editTextId: 'one',
      editText: '[限时] "五折"',
      timeStamp: 2000,
      editableRect: { left: 1, top: 2, width: 3, height: 4 },
    },
  ])
})

// The family name must depend on the font's URL and not just on the number 3, or the second
// template would show its texts in the first one's font. The same URL has to give the same name
// again.
test('two templates may use one number for different fonts', async () => {
  const families: (string | undefined)[] = []
  for (const font of ['heavy', 'light', 'heavy']) {
    await write({
      'index.html': `var fontsPath = {"f-3": 'url("https://static.plumo.example/${font}.ttf")'}
var config = [{"id": "one", "fontFamily": 3}]`,
    })
    families.push((await loadTextInfos(resDir))[0]?.fontFamily)
  }
  const [heavy, light, again] = families
  expect(light).not.toBe(heavy)
  expect(again).toBe(heavy)
})

// A font size of the wrong type discards the list, while an unreadable color only becomes 0. A
// readable one gains full opacity, so #ff0000 turns into 0xffff0000.
test.each([
  ['', []],
  ['var config = [{"id": "a"}]', [{ id: 'a', fontUrl: undefined, color: 0 }]],
  ['var fontsPath = {"f-3": "https://a.example/b.ttf"}', []],
  ['var config = [{"fontSize": "large"}]', []],
  [
    'var config = [{"id": "a", "color": "red"}, {"id": "b", "color": "#ff0000"}]',
    [
      { id: 'a', color: 0 },
      { id: 'b', color: 0xffff0000 },
    ],
  ],
])('a broken page of a template, "%s", does no harm', async (page, infos) => {
  await write({ 'index.html': page })
  expect(await loadTextInfos(resDir)).toMatchObject(infos)
})
