import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { beforeAll, expect, test } from 'vitest'
import { editedFilm } from '#host/engine/compositor/film.ts'
import { FilmDrawer } from '#host/engine/compositor/film_drawer.ts'
import { colourFilm } from '#host/engine/media/testing/colour_film.ts'
import { nearestColour, savePhoto } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'

startEngine()
const folder = '/temporary/film drawer'
const film = `${folder}/film.mp4`
const photo = `${folder}/photo.png`

beforeAll(async () => {
  await files.write(film, await colourFilm(4))
  await savePhoto(photo, 400, 400, (context) => {
    context.fillStyle = 'magenta'
    context.fillRect(0, 0, 400, 400)
  })
})

type Project = MessageInitShape<typeof VideoEditorProjectSchema>

const drawer = new FilmDrawer(new OffscreenCanvas(90, 160))

/** The colours at points that are given as shares of width and height. */
async function see(project: Project, seconds: number, ...points: [x: number, y: number][]) {
  const size = { projectOutputWidth: 180, projectOutputHeight: 320 }
  const film = editedFilm(create(VideoEditorProjectSchema, { ...size, ...project }))
  await drawer.draw(film, seconds)
  const context = new OffscreenCanvas(90, 160).getContext('2d')
  context?.drawImage(drawer.canvas, 0, 0)
  return points
    .map(([x, y]) => nearestColour(context?.getImageData(x * 90, y * 160, 1, 1).data))
    .join(' ')
}

const left: [number, number] = [0.25, 0.5]
const right: [number, number] = [0.75, 0.5]

test('a film stands upright, at its time', async () => {
  const clip = { assetPath: film, clippedRange: { start: 0, duration: 4 } }
  expect(await see({ trackAssets: [clip] }, 0, left, right)).toBe('white red')
  expect(await see({ trackAssets: [clip] }, 2.5, left, right)).toBe('white blue')
  expect(await see({ trackAssets: [clip] }, 9, left, right)).toBe('white yellow')
})
