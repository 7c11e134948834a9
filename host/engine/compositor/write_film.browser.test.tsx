/*
 * Writes a real film in the browser through the whole export, then opens the result to check its
 * duration and its picture. A one-second source clip goes into a project, and the project's length
 * is set by hand to slightly more than the clip's.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { editedFilm } from '#host/engine/compositor/film.ts'
import { writeDrawnFilm } from '#host/engine/compositor/write_film.ts'
import { colourFilm } from '#host/engine/media/testing/colour_film.ts'
import { look, openFilm } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'

startEngine()
const film = '/temporary/write film/film.mp4'
const written = '/temporary/write film/written.mp4'

test('a film is written whose length is a sum, and so not quite a second', async () => {
  await files.write(film, await colourFilm(1))
  const clip = { assetId: 1n, assetPath: film, clippedRange: { start: 0, duration: 1 } }
  const size = { projectOutputWidth: 160, projectOutputHeight: 320 }
  const project = create(VideoEditorProjectSchema, { ...size, trackAssets: [clip] })
  // The smallest step above 1. Rounded to whole frames of sound it is exactly one second;
  // unrounded, the mixing loop would go round again for a piece of far less than one frame.
  const length = 1 + Number.EPSILON
  await writeDrawnFilm(editedFilm(project, length), written, new AbortController().signal, () => {})
  expect(await openFilm(written).computeDuration()).toBeCloseTo(1, 1)
  expect(await look(written, 0.9, [0.75, 0.5])).toBe('red')
})
