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

export function saveSound(file: string, sound: Stereo, title: string) {
  const output = [...soundOutput(), '-metadata', `title=${title}`, file]
  return run([...soundInput, 'pipe:0', ...output], [interleaved(sound)])
}

export interface Film {
  readonly size: readonly [width: number, height: number]
  readonly framesPerSecond: number
  /** Raw RGB pictures, one after the other. */
  readonly frames: AsyncIterable<Buffer>
  readonly sound: Stereo
  /** For each second of sound. */
  readonly soundKilobits?: number
  /** Smaller is better and larger; 23 is usual. */
  readonly quality: number
}

export async function saveFilm(
  file: string,
  { size, framesPerSecond, frames, sound, soundKilobits, quality }: Film,
) {
  const soundFile = join(tmpdir(), `film_sound_${process.pid}.f32`)
  await writeFile(soundFile, interleaved(sound))
  const picture = ['-f', 'rawvideo', '-pix_fmt', 'rgb24', '-s', size.join('x')]
  try {
    await run(
      [
        ...[...picture, '-r', `${framesPerSecond}`, '-i', 'pipe:0', ...soundInput, soundFile],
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
        ...['-g', `${framesPerSecond * 2}`, ...soundOutput(soundKilobits), '-shortest', file],
      ],
      frames,
    )
  } finally {
    await rm(soundFile)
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
