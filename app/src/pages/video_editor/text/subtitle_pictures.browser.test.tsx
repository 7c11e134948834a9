/*
 * Checks how subtitles are added, restyled and turned into pictures for an export. Each test
 * builds a sample project and passes it through the edit functions, which return a new project, so
 * the result of one call is the input of the next. The last test goes on to real output: it reads
 * the stored picture back, decodes it and measures the drawn text. The tests share the size of the
 * phone's screen, which is set once before them and again by the last one.
 */
import { expect, test } from 'vitest'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { addSubtitle } from '#app/pages/video_editor/project/edits/add_subtitle.ts'
import { frameSizeOnScreen, shapeOf } from '#app/pages/video_editor/project/edits/change_shape.ts'
import {
  applySubtitleStyle,
  changeSubtitle,
} from '#app/pages/video_editor/project/edits/change_subtitle.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { withContent, withLetters } from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import { layoutPartText } from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import { titlePartOf } from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { withSubtitlePictures } from '#app/pages/video_editor/text/subtitle_pictures.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { phoneScreen } from '#toolkit/screen.ts'

startEngine()
/**
 * Replaces only the size of the screen; its other values, such as the insets, stay as they are.
 */
const hold = (width: number, height: number) => {
  phoneScreen.value = { ...phoneScreen.value, width, height }
}
hold(375, 800)
/**
 * The range has no length: it only says where the subtitle starts, and `addSubtitle` finds the
 * duration itself.
 */
const add = (project: ReturnType<typeof sampleProject>, id: bigint, time: number) =>
  addSubtitle(project, id, userTimeRange(time, 0), {
    scaleType: PhotoGenerateScaleType.VERTICAL_SCALE,
    screenWidth: 375,
  })

test('new subtitles last three seconds, or less if there is less room', () => {
  let project = sampleProject([{ seconds: 8, speed: 2 }, { seconds: 2 }])
  for (const [id, time] of [
    [1n, 4.5],
    [2n, 0.5],
    [3n, 1],
    [4n, 5.9],
  ] as const) {
    project = add(project, id, time)
  }
  // The list keeps the order in which subtitles were added, not their order in time.
  expect(project.subtitleAssets.map(({ base }) => [base?.assetId, base?.displayRange])).toEqual([
    [1n, expect.objectContaining({ startTime: 8.5, duration: 1.5 })],
    [2n, expect.objectContaining({ startTime: 1, duration: 6 })],
  ])
  // `clipRange` counts the three seconds as they are watched, from zero; the other ranges count
  // the 6 seconds of the clip at double speed.
  expect(project.subtitleAssets[1]?.base).toMatchObject({
    duration: 6,
    clipRange: { startTime: 0, duration: 3 },
    fixClipRange: { startTime: 1, duration: 6 },
  })
})

test('the style of a subtitle can be applied to the others, without its text and place', () => {
  const letters = {
    fontSize: 50,
    color: 0xff0b24fe,
    fontAlpha: 0.5,
    borderColor: 0xffffeb03,
    borderWidth: 2,
  }
  // The subtitles start at 0 and 5, far enough apart for both to get their full three seconds.
  let project = add(add(sampleProject([{ seconds: 9 }]), 1n, 0), 2n, 5)
  project = changeSubtitle(project, 2n, withContent('另一条'))
  project = changeSubtitle(project, 1n, withContent('第一条'))
  project = applySubtitleStyle(changeSubtitle(project, 1n, withLetters(letters)), 1n)
  const [, other] = project.subtitleAssets
  // The font family is not among the letters that were changed, so it must survive the merge of
  // the styles.
  expect(other && titlePartOf(other)).toMatchObject({
    content: '另一条',
    textStyle: { fontSize: 50, color: 0xff0b24fe, fontFamily: 'SourceHanSansCN' },
    fontAlpha: 0.5,
    borderWidth: 2,
  })
})

// Both cases expect the same picture, since the frame is measured for the upright phone, 375 wide,
// however it is held.
test.each([
  ['upright', 375, 800],
  ['turned', 800, 375],
])(
  'a film gets a picture for each subtitle with a text, in the size of the frame: %s',
  async (_, width, height) => {
    hold(width, height)
    // Only the first subtitle gets a text. Its solid blocks leave hardly any gap at the sides, so
    // that the ink is about as wide as the layout of the text.
    const written = changeSubtitle(
      add(add(sampleProject([{ seconds: 9 }]), 1n, 0), 2n, 5),
      1n,
      withContent('██'),
    )
    const { subtitleAssets } = await withSubtitlePictures(written)
    expect(subtitleAssets.map(({ isHideInPreview }) => isHideInPreview)).toEqual([false])
    // One exported and two edited subtitles make three ids: the picture has an id of its own, and
    // the project that went in still has both subtitles.
    expect(new Set([...subtitleAssets, ...written.subtitleAssets].map(assetIdOf)).size).toBe(3)

    const [first] = subtitleAssets
    const title = first && titlePartOf(first)
    if (!title) throw new Error('there is no subtitle')
    const picture = await createImageBitmap(
      new Blob([(await files.read(first.base?.path ?? '')) as BufferSource]),
    )
    expect([picture.width, picture.height]).toEqual([720, 1280])
    const context = new OffscreenCanvas(720, 1280).getContext('2d')
    context?.drawImage(picture, 0, 0)
    // One row of pixels, two thirds down (row 853), where it has to cross the text. Without ink
    // there, the share below would be 0.
    const row = context?.getImageData(0, Math.round((1280 * 2) / 3), 720, 1).data ?? []
    // Every fourth byte, from the fourth on, is the opacity of a pixel. The threshold leaves out
    // faint, smoothed edges.
    const inked = Array.from({ length: 720 }, (_, x) => x).filter(
      (x) => (row[4 * x + 3] ?? 0) > 200,
    )
    const onScreen = frameSizeOnScreen(shapeOf(written), 375).width
    // Shares of the frame's width can be compared although the picture has 720 pixels and the
    // screen 375. They may differ by less than 0.05.
    const share = ((inked.at(-1) ?? 0) - (inked[0] ?? 0)) / 720
    expect(share).toBeCloseTo(layoutPartText(title).width / onScreen, 1)
  },
)
