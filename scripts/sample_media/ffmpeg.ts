/** Writes sounds and films with Debian's ffmpeg. */

import { spawn } from 'node:child_process'
import { rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { type Stereo, sampleRate } from './sound.ts'

const soundInput = ['-f', 'f32le', '-ar', `${sampleRate}`, '-ac', '2', '-i']
const soundOutput = (kilobits = 112) => [
  ...['-c:a', 'aac', '-b:a', `${kilobits}k`, '-movflags', '+faststart'],
]

const songOutput = ['-c:a', 'libmp3lame', '-b:a', '96k']

/** The ending of the name decides the format. */
export function saveSound(file: string, sound: Stereo, title: string) {
  const format = file.endsWith('.mp3') ? songOutput : soundOutput()
  const output = [...format, '-metadata', `title=${title}`, file]
  return run([...soundInput, 'pipe:0', ...output], [interleaved(sound)])
}

export interface Film {
  readonly size: readonly [width: number, height: number]
  readonly framesPerSecond: number
  /** Raw RGB pictures, one after the other. */
  readonly frames: AsyncIterable<Buffer>
  /** Without it the film is silent. */
  readonly sound?: Stereo
  /** For each second of sound. */
  readonly soundKilobits?: number
  /** Smaller is better and larger; 23 is usual. */
  readonly quality: number
  /** Films that hardly move are much smaller with few of them. */
  readonly secondsPerKeyFrame?: number
}

export async function saveFilm(
  file: string,
  { size, framesPerSecond, frames, sound, soundKilobits, quality, secondsPerKeyFrame = 2 }: Film,
) {
  const soundFile = join(tmpdir(), `film_sound_${process.pid}.f32`)
  if (sound) await writeFile(soundFile, interleaved(sound))
  const picture = ['-f', 'rawvideo', '-pix_fmt', 'rgb24', '-s', size.join('x')]
  try {
    await run(
      [
        ...[...picture, '-r', `${framesPerSecond}`, '-i', 'pipe:0'],
        ...(sound ? [...soundInput, soundFile] : []),
        // Players take large films for such ones, also where they do not say so.
        ...['-vf', 'scale=out_color_matrix=bt709:out_range=tv', '-colorspace', 'bt709'],
        ...[
          '-c:v',
          'libx264',
          '-preset',
          'slow',
          '-tune',
          'animation',
          '-crf',
          `${quality}`,
          '-pix_fmt',
          'yuv420p',
        ],
        ...[
          '-g',
          `${framesPerSecond * secondsPerKeyFrame}`,
          ...(sound ? [...soundOutput(soundKilobits), '-shortest'] : []),
          file,
        ],
      ],
      frames,
    )
  } finally {
    await rm(soundFile, { force: true })
  }
}

function interleaved([left, right]: Stereo) {
  const samples = new Float32Array(left.length * 2)
  left.forEach((value, index) => {
    samples[2 * index] = value
    samples[2 * index + 1] = right[index] ?? 0
  })
  return Buffer.from(samples.buffer)
}

async function run(settings: readonly string[], input: Iterable<Buffer> | AsyncIterable<Buffer>) {
  const program = spawn('ffmpeg', ['-y', '-v', 'error', ...settings], {
    stdio: ['pipe', 'inherit', 'inherit'],
  })
  const end = new Promise<void>((resolve, reject) => {
    program.once('error', reject)
    program.once('close', (code) =>
      code === 0 ? resolve() : reject(new Error(`ffmpeg ended with ${code}`)),
    )
  })
  await Promise.all([end, pipeline(Readable.from(input), program.stdin)])
}
