/** Plays the sample music and sound effects into files. */

import { mkdir } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import { effects } from './effects.ts'
import { saveSound } from './ffmpeg.ts'
import { play, tunes } from './tunes.ts'

/**
 * Writes the tunes and the effects as .m4a files, each with its title, once both folders exist.
 */
const samples = new URL('../../assets/sample/', import.meta.url)
const file = (name: string) => fileURLToPath(new URL(name, samples))

for (const folder of ['music', 'sounds']) await mkdir(file(folder), { recursive: true })
for (const [index, tune] of tunes.entries()) {
  // Tracks are numbered by their place in tunes, so reordering that list changes which music a
  // file holds.
  await saveSound(file(`music/track_${index + 1}.m4a`), play(tune), tune.name)
}
for (const { name, title, sound } of effects) {
  await saveSound(file(`sounds/${name}.m4a`), sound(), title)
}
