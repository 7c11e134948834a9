/** Keeps the phone's screen on while any film plays. */

import { keepOn } from '#packages/plumo_screen/index.ts'

const playing = new Set<object>()

export function holdScreen(player: object): void {
  playing.add(player)
  if (playing.size === 1) keepOn(true)
}

export function releaseScreen(player: object): void {
  if (playing.delete(player) && playing.size === 0) keepOn(false)
}
