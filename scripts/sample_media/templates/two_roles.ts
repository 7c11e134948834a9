/** The user's face as an astronaut and as a cook: it comes into the oval in the middle. */

import { box, disc, each, group, line, oval, shape } from '../shapes.ts'
import { face } from './faces.ts'
import { arrive, type Picture, type TemplateDesign, words } from './template.ts'

/**
 * Builds a template of two painted figures whose faces the user's own is to replace. The figures
 * are the pictures of the layers, and the film above them adds nothing but a title that drops in
 * with each scene. Both figures take the middle of their face from the shared face data, so moving
 * it there moves their heads, but not their clothes.
 */
const titles = ['今天上太空', '今天我掌勺'] as const
const sceneLength = 3

export const twoRoles: TemplateDesign = {
  name: 'two_roles',
  seconds: titles.length * sceneLength,
  tune: 3,
  isOver: true,
  layers: titles.map((_, index) => ({
    refId: `face_${index + 1}`,
    x: 0,
    y: 0,
    width: 720,
    height: 1280,
    times: [[index * sceneLength, (index + 1) * sceneLength]],
    picture: `faces/${index + 1}.jpg`,
    requireFace: true,
  })),
  pictures: { 'faces/1.jpg': astronaut(), 'faces/2.jpg': cook() },
  draw(now) {
    // Keeps the last title at the very end, where six seconds would give index 2.
    const index = Math.min(titles.length - 1, Math.floor(now / sceneLength))
    const since = now - index * sceneLength
    const title = titles[index] ?? ''
    // The plate starts 300 higher, at -150, wholly above the frame even with its tilt, and rests
    // at 150 after 0.7 seconds. Five characters make it 600 wide, from -300 to 300 around its
    // middle.
    return group(
      `translate(360 ${150 - (1 - arrive(since, 0.2)) * 300}) rotate(-3)`,
      box(-title.length * 50 - 50, -74, title.length * 100 + 100, 148, 30, '#FFE14D'),
      words(0, 36, 98, '#3A2A00', title),
    )
  },
}

function astronaut(): Picture {
  const { x, y } = face
  // Multiples of fixed numbers, wrapped at the frame's size, scatter the stars without chance, so
  // the picture comes out the same each time. Star 4 lands at 788 - 720 = 68 across and 1324 -
  // 1280 = 44 down.
  const stars = Array.from({ length: 60 }, (_, star) => [(star * 197) % 720, (star * 331) % 1280])
  // Later shapes cover earlier ones: the helmet hides the top of the suit, and the skin comes
  // last. Its radii, 184 and 238, are 4 more than those of the shared face oval.
  return {
    width: 720,
    height: 1280,
    shapes: `<rect width="720" height="1280" fill="#141B4D"/>
      ${each(stars, ([across = 0, down = 0], star) => disc(across, down, 1.5 + (star % 4), '#FFFFFF'))}
      ${disc(620, 300, 70, '#F6C667')}
      ${shape('M90 1280Q90 930 360 930T630 1280Z', '#E8EDF4')}
      ${box(250, 1060, 220, 130, 24, '#9DB0C8')}
      ${each([0, 1, 2], (knob) => disc(300 + knob * 60, 1125, 18, ['#FF5A36', '#FFE14D', '#4DD08A'][knob] ?? ''))}
      ${oval(x, y, 262, 316, '#F7FAFE')}
      ${oval(x, y, 200, 254, '#F0A53A')}
      ${oval(x, y, 184, 238, '#C98F6B')}`,
  }
}

function cook(): Picture {
  const { x, y } = face
  // The order matters here too: the hat goes over the hair, and the skin over the lower edge of
  // the hat's band, which reaches 450 while the face begins at 402.
  return {
    width: 720,
    height: 1280,
    shapes: `<rect width="720" height="1280" fill="#F4B860"/>
      ${each([0, 1, 2, 3, 4, 5, 6, 7], (row) => line(`M0 ${row * 170}H720`, '#E9A548', 6))}
      ${shape('M80 1280Q80 920 360 920T640 1280Z', '#FFFFFF')}
      ${each([0, 1, 2], (button) => disc(360, 1030 + button * 80, 13, '#C2CAD4'))}
      ${shape('M270 880Q360 980 450 880L430 960H290Z', '#E5392D')}
      ${oval(x, y, 196, 250, '#7A4A2A')}
      ${disc(250, 330, 96, '#FFFFFF')}${disc(470, 330, 96, '#FFFFFF')}${disc(360, 280, 120, '#FFFFFF')}
      ${box(190, 340, 340, 110, 18, '#F1F4F8')}
      ${oval(x, y, 184, 238, '#C98F6B')}`,
  }
}
