/** Five photos that move slowly past in a white frame, and a card at the end. */

import { box, disc, each, group, spark } from '../shapes.ts'
import { arrive, emptySlot, type TemplateDesign, words } from './template.ts'

/**
 * Builds a template from one list: the captions set the number of scenes, and the layers, the slot
 * pictures and the length follow from them. Five captions of two seconds make ten seconds, and the
 * tail brings the whole to thirteen. The drawing functions work from the time they are given and
 * keep no state, so frames may be drawn in any order.
 */
const captions = ['出发', '在路上', '遇见', '停一停', '再出发'] as const
const sceneLength = 2
const photos = captions.length * sceneLength
const tailLength = 3
/** Where the frame is open: the slot of each photo, so that its crop is what will be seen. */
const opening = { x: 36, y: 36, width: 648, height: 1024 }

export const photoMovie: TemplateDesign = {
  name: 'photo_movie',
  seconds: photos + tailLength,
  tune: 2,
  isOver: true,
  layers: captions.map((_, index) => ({
    refId: `photo_${index + 1}`,
    ...opening,
    times: [[index * sceneLength, (index + 1) * sceneLength]],
    picture: `photo_${index + 1}.jpg`,
  })),
  pictures: Object.fromEntries(
    captions.map((_, index) => [
      `photo_${index + 1}.jpg`,
      emptySlot(opening.width, opening.height, index + 1),
    ]),
  ),
  draw(now) {
    // The last caption stays when the time reaches the end of the photos: ten seconds would
    // otherwise give index 5, which has no caption.
    const index = Math.min(captions.length - 1, Math.floor(now / sceneLength))
    const since = now - index * sceneLength
    // A white flash hides the cut between photos, but not the start. At 4.15 seconds the third
    // scene is 0.15 old, so half of the white is left.
    const flash = index > 0 ? Math.max(0, 1 - since / 0.3) : 0
    const { x, y, width, height } = opening
    // The even-odd rule makes the inner rectangle a hole, through which the photo below is seen.
    return `<path fill="#FFFFFF" fill-rule="evenodd"
        d="M0 0H720V1280H0ZM${x} ${y}V${y + height}H${x + width}V${y}Z"/>
      ${words(60, 1180, 76, '#26323D', captions[index] ?? '', '')}
      ${words(660, 1176, 40, '#9AA7B4', `${index + 1}`, 'text-anchor="end"')}
      ${box(x, y, width, height, 0, '#FFFFFF', `fill-opacity="${flash}"`)}`
  },
  tail: {
    seconds: tailLength,
    draw: (now) =>
      `<rect width="720" height="1280" fill="#1F6F78"/>
      ${each([0, 1, 2, 3, 4, 5], (ring) => disc(360, 560, 120 + ring * 130 + ((now * 40) % 130), 'none', 'stroke="#FFFFFF" stroke-opacity="0.1" stroke-width="30"'))}
      ${group(`translate(360 430) scale(${arrive(now)})`, spark(0, 0, 120, '#FFD98A'))}
      ${words(360, 690 + (1 - arrive(now, 0.3)) * 300, 104, '#FFFFFF', '下一站见')}
      ${group(
        `translate(360 820) scale(${arrive(now, 0.7)})`,
        box(-170, -50, 340, 100, 50, '#FFD98A'),
        words(0, 18, 50, '#134A50', '关注我们'),
      )}`,
  },
}
