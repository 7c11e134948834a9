/** Two clips of the user, the second as long as it is, with a name tag over them. */

import { box, group, line } from '../shapes.ts'
import { arrive, emptySlot, type TemplateDesign, words } from './template.ts'

/**
 * Builds a template of two full-frame clips with moving graphics on top. Each title stands for one
 * scene, and the last scene's layer alone gets the flag for adapting its time. The title plate
 * comes in anew with each scene, whereas the round tag and the progress line run on the time of
 * the whole film.
 */
const titles = ['开箱实拍', '用了都说好'] as const
const sceneLength = 3
const whole = { x: 0, y: 0, width: 720, height: 1280 }

export const twoClips: TemplateDesign = {
  name: 'two_clips',
  seconds: titles.length * sceneLength,
  tune: 1,
  isOver: true,
  layers: titles.map((_, index) => ({
    refId: `clip_${index + 1}`,
    ...whole,
    times: [[index * sceneLength, (index + 1) * sceneLength]],
    picture: `clip_${index + 1}.jpg`,
    ...(index === titles.length - 1 && { timeAdapt: true }),
  })),
  pictures: { 'clip_1.jpg': emptySlot(720, 1280, 1), 'clip_2.jpg': emptySlot(720, 1280, 2) },
  draw(now) {
    const index = Math.min(titles.length - 1, Math.floor(now / sceneLength))
    const title = titles[index] ?? ''
    const since = now - index * sceneLength
    // Runs from 0 to 1 between 5.4 and 5.9 seconds, just before the end at 6. These numbers, and
    // the 6 of the progress line, do not follow the scene length and must be changed with it.
    const leaves = index === titles.length - 1 ? arrive(now, 5.4) : 0
    // Room for characters as wide as they are high: four give 434, five give 520.
    const width = title.length * 86 + 90
    const sweep = Math.min(1, since / 0.45)
    // The blue sheet crosses the frame in 0.45 seconds, from -760 to 760, and only after a cut. It
    // is left out once it has passed.
    return `${index > 0 && sweep < 1 ? box(-760 + sweep * 1520, 0, 760, 1280, 0, '#2E6BFF') : ''}
      ${group(
        `translate(${40 - (1 - arrive(since, 0.35) + leaves) * 800} 1000)`,
        box(0, 0, width, 132, 20, '#2E6BFF'),
        box(0, 132, width * 0.62, 12, 6, '#FFE14D'),
        words(44, 96, 84, '#FFFFFF', title, ''),
      )}
      ${group(
        `translate(600 110) scale(${arrive(now, 0.5) * (1 - leaves)}) rotate(12)`,
        box(-86, -44, 172, 88, 44, '#FFE14D'),
        words(0, 20, 56, '#12337A', '实测'),
      )}
      ${line(`M40 1220H${40 + 640 * Math.min(1, now / 6)}`, `rgba(255,255,255,${0.9 * (1 - leaves)})`, 8)}`
  },
}
