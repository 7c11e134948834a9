/** Three photos on a moving ground, with a headline and an offer that the user may change. */

import { box, disc, each, group } from '../shapes.ts'
import { emptySlot, type Picture, type TemplateDesign, words } from './template.ts'

/**
 * Builds a template whose own film lies behind the user's pictures. The photos follow each other
 * every three seconds, while the texts keep times of their own. Each entry of the text list feeds
 * a layer, a picture with the words drawn in, an area for editing and an entry of the page's
 * configuration, so a change there reaches all four. The ids and reference ids tie these together
 * and have to stay unique.
 */
const photos = [1, 2, 3] as const
const sceneLength = 3
const seconds = photos.length * sceneLength

interface Text {
  readonly id: string
  readonly refId: string
  readonly content: string
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
  readonly fontSize: number
  readonly colour: string
  /**
   * In seconds of the whole template, not of a scene: the offer runs from 6 to 9, the length of
   * the third photo.
   */
  readonly times: readonly [start: number, end: number]
}

const texts: readonly Text[] = [
  {
    id: 'headline',
    refId: 'text_1',
    content: '这个周末 全场五折',
    x: 30,
    y: 130,
    width: 660,
    height: 120,
    fontSize: 76,
    colour: '#FFFFFF',
    times: [0, seconds],
  },
  {
    id: 'offer',
    refId: 'text_2',
    content: '到店报暗号 再送小礼物',
    x: 60,
    y: 1060,
    width: 600,
    height: 90,
    fontSize: 50,
    colour: '#FFE14D',
    times: [2 * sceneLength, seconds],
  },
]

/** The templates' fonts come from where the app gets its own. */
const font = 'https://static.plumo.example/udata/pkg/BQ-PLUMO/SourceHanSansCN-Heavy2.ttf'

/**
 * The functions below are called while this object is being made. They may stand after it because
 * function declarations are hoisted, but the list of texts and the font are constants and must
 * come before it.
 */
export const photosWithText: TemplateDesign = {
  name: 'photos_with_text',
  seconds,
  tune: 4,
  isOver: false,
  layers: [
    ...photos.map((number, index) => ({
      refId: `photo_${number}`,
      x: 60,
      y: 310,
      width: 600,
      height: 680,
      turn: [-2, 2, 0][index] ?? 0,
      times: [[index * sceneLength, (index + 1) * sceneLength]] as const,
      picture: `photo_${number}.jpg`,
    })),
    ...texts.map(({ id, refId, x, y, width, height, times }) => ({
      refId,
      x,
      y,
      width,
      height,
      textId: id,
      times: [times],
      picture: `${refId}.png`,
    })),
  ],
  pictures: {
    ...Object.fromEntries(
      photos.map((number) => [`photo_${number}.jpg`, emptySlot(600, 680, number)]),
    ),
    ...Object.fromEntries(texts.map((text) => [`${text.refId}.png`, written(text)])),
  },
  settings: {
    editPhotos: [
      { time: 1000, areas: [areaOf(texts[0] as Text)] },
      { time: 7000, areas: [areaOf(texts[1] as Text)] },
    ],
  },
  texts: { 'index.html': page() },
  // The card behind the photo repeats the turns of the layers, so the two lists must change
  // together. Its centre, 360 and 650, is that of the slot, and 644 × 724 around 600 × 680 leaves
  // a white border of 22 on each side. At exactly nine seconds the index is 3, past the list, and
  // the card lies straight.
  draw: (now) => `<rect width="720" height="1280" fill="#6A35D9"/>
    ${group(
      `translate(360 640) rotate(${now * 6})`,
      each(
        Array.from({ length: 12 }, (_, ray) => ray),
        (ray) =>
          `<path d="M0 0-130-1100H130Z" fill="#FFFFFF" fill-opacity="0.08" transform="rotate(${ray * 30})"/>`,
      ),
    )}
    ${disc(40, 1270, 110, '#FF5FA2')}${disc(690, 10, 90, '#FFB84D')}
    ${group(`translate(360 650) rotate(${[-2, 2, 0][Math.floor(now / sceneLength)] ?? 0})`, box(-322, -362, 644, 724, 18, '#FFFFFF'))}`,
}

function areaOf({ refId, x, y, width, height }: Text) {
  return { assetRefId: refId, rect: [x, y, width, height] }
}

function written({ width, height, fontSize, colour, content }: Text): Picture {
  // SVG places text by its baseline, so the words go 0.36 of their size below the middle to look
  // centred: the headline's baseline is at 60 + 27.36 = 87.36.
  const shapes = words(width / 2, height / 2 + fontSize * 0.36, fontSize, colour, content)
  return { width, height, shapes }
}

/** The app parses both statements as text: every space matters. */
function page(): string {
  const config = texts.map((text) => ({
    id: text.id,
    letterSpacing: '0',
    content: text.content,
    textAlign: 'center',
    lineHeight: text.height,
    shadowOffsetY: 0,
    shadowOffsetX: 0,
    shadowColor: '#000000',
    shadowRadius: 0,
    bgWidth: 720,
    bgHeight: 1280,
    w: text.width,
    h: text.height,
    x: text.x,
    y: text.y,
    rl: false,
    fontSize: text.fontSize,
    fontFamily: 3,
    color: text.colour,
    strokeColor: '#3A1488',
    strokeLine: 0,
  }))
  // The indent of two spaces is part of what the app reads, as are the line breaks around the
  // statements.
  return `<!doctype html>
<meta charset="utf-8">
<script>
var fontsPath = {"f-3": 'url("${font}")'}
var config = ${JSON.stringify(config, null, 2)}
</script>
`
}
