/** Has each test begin on a screen that stands still: what the one before has closed is gone. */

import { beforeEach } from 'vitest'
import { frameDrawn } from '#toolkit/frame_drawn.ts'

const isEnding = ({ playState, effect }: Animation) =>
  playState === 'running' && effect?.getComputedTiming().endTime !== Number.POSITIVE_INFINITY

beforeEach(async () => {
  await frameDrawn()
  const motions = document.getAnimations().filter(isEnding)
  if (motions.length === 0) return
  await Promise.allSettled(motions.map(({ finished }) => finished))
  await frameDrawn()
})
