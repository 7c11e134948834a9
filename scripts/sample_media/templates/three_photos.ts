/** Three photos of a product, each in a window of its own, with what speaks for it. */

import { box, disc, each, group } from '../shapes.ts'
import { arrive, emptySlot, type TemplateDesign, words } from './template.ts'

/**
 * Builds a template in which a coloured ground covers the user's photos and a mask cuts a window
 * into it. The list of scenes gives both the slots of the layers and the windows, so that they
 * cannot drift apart. For each frame the drawing finds its scene from the time, opens the window
 * from its middle, and then slides in the title and the note below it.
 */
const ground = '#FF5A36'
const pop = '#FFE14D'

/** The windows lie where the slots are. */
const scenes = [
  { x: 0, y: 0, width: 720, height: 900, turn: 0, title: '新品上市', note: '第一眼就喜欢' },
  { x: 80, y: 250, width: 560, height: 560, turn: -4, title: '细节看得见', note: '每一处都用心' },
  { x: 40, y: 90, width: 640, height: 860, turn: 0, title: '今天下单', note: '前100名送好礼' },
] as const
const sceneLength = 3

export const threePhotos: TemplateDesign = {
  name: 'three_photos',
  seconds: scenes.length * sceneLength,
  tune: 0,
  isOver: true,
  layers: scenes.map(({ x, y, width, height, turn }, index) => ({
    refId: `photo_${index + 1}`,
    x,
    y,
    width,
    height,
    turn,
    times: [[index * sceneLength, (index + 1) * sceneLength]],
    picture: `photo_${index + 1}.jpg`,
  })),
  pictures: Object.fromEntries(
    scenes.map(({ width, height }, index) => [
      `photo_${index + 1}.jpg`,
      emptySlot(width, height, index + 1),
    ]),
  ),
  draw(now) {
    // Held at the last scene, since the end itself, nine seconds, would give index 3.
    const index = Math.min(scenes.length - 1, Math.floor(now / sceneLength))
    const scene = scenes[index] ?? scenes[0]
    const since = now - index * sceneLength
    // Never larger than the photo behind it, whose own edge would be seen where it is turned.
    const opened = Math.min(1, arrive(since))
    // A turned photo loses 3 at each side under the ground, which hides its slanted edge: the
    // second window is 554 wide over a photo of 560. Straight ones need no seam and keep square
    // corners.
    const seam = scene.turn ? 6 : 0
    const [across, down] = [(scene.width - seam) * opened, (scene.height - seam) * opened]
    // The window turns and grows about the middle of its slot, here 360 and 530 for the second
    // scene.
    const [middleX, middleY] = [scene.x + scene.width / 2, scene.y + scene.height / 2]
    // The lower edge of the words' room: below the window.
    const below = scene.y + scene.height
    // White parts of the mask keep the ground and black ones remove it. Words and dots stand
    // outside the masked group, so the window never cuts them.
    return `<mask id="window">
        <rect width="720" height="1280" fill="white"/>
        ${group(
          `translate(${middleX} ${middleY}) rotate(${scene.turn})`,
          box(-across / 2, -down / 2, across, down, scene.turn ? 24 : 0, 'black'),
        )}
      </mask>
      <g mask="url(#window)">
        <rect width="720" height="1280" fill="${ground}"/>
        ${each([0, 1, 2, 3, 4], (ring) =>
          disc(
            640,
            1180,
            60 + ring * 90 + ((now * 30) % 90),
            'none',
            'stroke="#FFFFFF" stroke-opacity="0.16" stroke-width="26"',
          ),
        )}
      </g>
      ${words(48 - (1 - arrive(since, 0.2)) * 700, below + 140, 104, '#FFFFFF', scene.title, '')}
      ${group(
        `translate(${48 - (1 - arrive(since, 0.4)) * 700} ${below + 176})`,
        box(0, 0, scene.note.length * 46 + 56, 78, 39, pop),
        words(28, 56, 44, '#5A1E0A', scene.note, ''),
      )}
      ${each([0, 1, 2], (dot) => disc(560 + dot * 44, 1228, dot === index ? 13 : 8, dot === index ? pop : '#FFFFFF'))}`
  },
}
