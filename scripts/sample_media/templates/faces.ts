/** The places of the user's face in the pictures of a template. */

import { oval } from '../shapes.ts'

const [x, y, across, down] = [360, 640, 180, 234]

export const face = {
  x,
  y,
  oval: oval(x, y, across, down, 'black'),
  box: { x: x - across, y: y - down, width: 2 * across, height: 2 * down },
}
