/** Exports films, beside decoding and encoding as much without all else. */

import { create } from '@bufbuild/protobuf'
import { AudioSampleSink, VideoSampleSink } from 'mediabunny'
import { editedFilm } from '#host/engine/compositor/film.ts'
import { writeDrawnFilm } from '#host/engine/compositor/write_drawn_film.ts'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { files } from '#platform/files.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { VideoEditorProjectSchema } from '#proto/gen/engine/project_pb.js'
import { ratio } from '../../bench/ratio.ts'
import { decodeAndEncode } from '../media/bare_pipe.ts'
import { takeFlashes } from '../media/films.ts'
import { clipOf, exportFilm, upright } from './editor.ts'

const folder = '/temporary/bench'

/** A clip that fills the frame, with a filter, a subtitle and music. */
export async function costOfExport(film: string): Promise<number> {
  const [text, filter] = [`${folder}/text.png`, `${folder}/filter.png`]
  await draw(text, 720, 1280, (context) => {
    context.font = 'bold 64px sans-serif'
    context.fillText('十秒钟的字幕', 150, 1000)
  })
  await draw(filter, 512, 512, (context) => {
    for (let slice = 0; slice < 64; slice++) {
      context.fillStyle = `rgb(${slice * 3} ${slice * 4} ${slice * 2})`
      context.fillRect((slice % 8) * 64, Math.floor(slice / 8) * 64, 64, 64)
    }
  })
  const colorFilter = { type: 2, intensity: 60, resourceFiles: [filter] }
  const range = { start: 0, duration: 10 }
  const project = {
    trackAssets: [{ ...clipOf(1, film, 0, 10), colorFilter }],
    subAssets: [{ assetPath: text, displayRange: range }],
    audioAssets: [{ assetPath: film, clippedRange: range, displayRange: range, volume: 0.5 }],
  }
  return ratio(
    () => exportFilm(project),
    () => bareExport(film),
    7,
  )
}

/** Ten seconds of three clips that cross-fade into one another. */
export function exportCrossFades(film: string): Promise<void> {
  const mixed = { transitionParam: { type: VideoTransitionType.MIX, duration: 1 } }
  const trackAssets = [
    { ...clipOf(1, film, 0, 4), ...mixed },
    { ...clipOf(2, film, 4, 4), ...mixed },
    clipOf(3, film, 1, 4),
  ]
  return exportFilm({ trackAssets })
}

/** As many pictures and as much sound, without all else. */
export const bareExport = (film: string) =>
  decodeAndEncode(film, { width: 720, height: 1280 }, 'aac')

/**
 * The A/V sync error: milliseconds between a flash and the beep that belongs to it, in an exported
 * film.
 */
export async function soundDelay(): Promise<number> {
  const [film, exported] = [`${folder}/flashes.mp4`, `${folder}/exported.mp4`]
  const flash = 2
  await takeFlashes(film, flash)
  const project = upright({ trackAssets: [clipOf(1, film, 0, 4)] }).videoEditorProject
  const whole = editedFilm(create(VideoEditorProjectSchema, project))
  await writeDrawnFilm(whole, exported, new AbortController().signal, () => {})
  return readFilm(exported, async (written) => {
    const sound = await written.getPrimaryAudioTrack()
    if (!sound) throw new Error('the exported film is silent')
    let beep = Number.NaN
    for await (using sample of new AudioSampleSink(sound).samples(flash - 0.5)) {
      const wave = new Float32Array(sample.numberOfFrames)
      sample.copyTo(wave, { planeIndex: 0, format: 'f32-planar' })
      const first = wave.findIndex((value) => Math.abs(value) > 0.1)
      beep = sample.timestamp + first / sample.sampleRate
      if (first >= 0) break
    }
    for await (using sample of new VideoSampleSink(await videoTrack(written)).samples(1)) {
      const brightness = new Uint8Array(sample.allocationSize())
      await sample.copyTo(brightness)
      const middle = brightness[sample.codedWidth * 640 + 360] ?? 0
      if (middle > 128) return Math.abs(sample.timestamp - beep) * 1000
    }
    throw new Error('the exported film has no flash')
  })
}

async function draw(
  path: string,
  width: number,
  height: number,
  paint: (context: OffscreenCanvasRenderingContext2D) => void,
): Promise<void> {
  const canvas = new OffscreenCanvas(width, height)
  paint(canvas.getContext('2d') as OffscreenCanvasRenderingContext2D)
  await files.write(path, new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer()))
}
