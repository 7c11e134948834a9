/** Imported clips: what they cost beyond bare work, and seeks in them beside those in a quick one. */

import { VideoSampleSink } from 'mediabunny'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { files } from '#platform/files.ts'
import { median } from '../../bench/ratio.ts'
import { takeFilm } from '../media/films.ts'
import { clipOf, editor, previewSize, seek, upright } from './editor.ts'

const folder = '/temporary/bench'
const clip = `${folder}/clip.mp4`
const clipCount = 10
/** Seconds. */
const clipLength = 6

const clips = (name: string) =>
  Array.from({ length: clipCount }, (_, index) => `${folder}/${name}_${index}.mp4`)

/** As a phone's camera takes it; gives the address of its bytes. */
export async function takeClip(): Promise<string> {
  await takeFilm(clip, { width: 1080, height: 1920, rotation: 0, seconds: clipLength })
  const bytes = new Blob([new Uint8Array(await files.read(clip))])
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(bytes)
  })
}

/** The baseline for importing as many clips: copies them and decodes their first pictures. */
export async function copyAndLook(): Promise<void> {
  const copies = clips('copy')
  await Promise.all(copies.map((path) => files.copy(clip, path)))
  for (const path of copies) {
    await readFilm(path, async (film) => {
      const picture = await new VideoSampleSink(await videoTrack(film)).getSample(0)
      picture?.close()
    })
  }
}

/** Ten seconds after a project of ten clips has been opened; `quick` has a key frame every 0.5 s. */
export async function costOfImportedSeeks(quick: string): Promise<number> {
  await takeClip()
  const imported = clips('clip')
  for (const path of imported) await files.copy(clip, path)
  const trackAssets = [...imported, quick].map((path, index) =>
    clipOf(index + 1, path, 0, clipLength),
  )
  const { texture } = await editor.createPreview(previewSize)
  await editor.updateVideoProject(upright({ trackAssets }))
  await new Promise((resolve) => setTimeout(resolve, 10_000))

  const times: [imported: number[], quick: number[]] = [[], []]
  for (let turn = 0; turn < 15; turn++) {
    const slow = (turn * 7) % clipCount
    for (const [kind, index] of [slow, clipCount].entries()) {
      // The file is open then, as it is under a finger.
      await seek(index * clipLength + 0.2)
      const start = performance.now()
      await seek(index * clipLength + 1 + ((turn * 1.3) % 4.9))
      times[kind]?.push(performance.now() - start)
    }
  }
  await editor.release({ texture })
  return median(times[0]) / median(times[1])
}
