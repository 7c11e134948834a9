/**
 * Makes sample media of one kind anew: `npm run samples covers`. Sounds and films need ffmpeg, texts
 * in pictures need Debian's Chinese fonts.
 */

import { readdir } from 'node:fs/promises'

const folder = new URL('sample_media/', import.meta.url)
const kinds = (await readdir(folder)).flatMap((file) => /^make_(\w+)\.ts$/.exec(file)?.[1] ?? [])
const kind = process.argv[2]

if (kind && kinds.includes(kind)) {
  await import(`${folder}make_${kind}.ts`)
} else {
  console.error(`Say what to make, as in "npm run samples covers": ${kinds.join(', ')}.`)
  process.exitCode = 1
}
