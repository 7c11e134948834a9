/** The schedule of a project's sounds, before any file is opened. */

import { type PlayClock, speedOf } from '#host/engine/compositor/play_clock.ts'
import { sampleRate } from '#host/engine/compositor/sound/stereo.ts'
import { fileOffset, type Take, takesOf, volumeOf } from '#host/engine/compositor/sound/takes.ts'
import { placeClips } from '#host/engine/compositor/timeline.ts'
import type { AudioAsset, AudioFilterParam } from '#proto/gen/engine/audio_pb.js'
import type { VideoEditorProject } from '#proto/gen/engine/project_pb.js'

/** Times are frames since the film began to play. */
export interface ProjectSound {
  readonly path: string
  readonly start: number
  readonly end: number
  /** At least one, in their order. */
  readonly volumes: readonly Volume[]
  readonly fadeIn: number
  readonly fadeOut: number
  /** Seconds into the file. */
  placeAt(frame: number): number
  readonly changesSpeed: boolean
  /** Whether the pitch follows the speed. */
  readonly pitchFollows: boolean
  readonly filter: AudioFilterParam | undefined
}

/** The volume from this frame on. */
interface Volume {
  readonly from: number
  readonly volume: number
}

/** Against clicks, every sound fades in and out over 5 ms, and changes its volume as slowly. */
const shortestFade = 240

/** Songs, sound effects and recordings play at their natural speed, whatever the clips do. */
export function projectSounds(project: VideoEditorProject, clock: PlayClock): ProjectSound[] {
  const takes = takesOf(placeClips(project.trackAssets))
  return [
    ...takes.map((take, index) => takeSound(take, takes[index + 1], clock, project.pitchShifts)),
    ...project.audioAssets.map((audio) => laidOver(audio, clock)),
  ].filter(
    ({ path, volumes, start, end }) =>
      path && volumes.some(({ volume }) => volume > 0) && end > start,
  )
}

function takeSound(
  take: Take,
  next: Take | undefined,
  clock: PlayClock,
  pitchFollows: boolean,
): ProjectSound {
  const frameAt = (seconds: number) => Math.round(clock.playedAt(seconds) * sampleRate)
  const [{ clip, start }] = take
  const { end } = take.at(-1) ?? take[0]
  const speed = speedOf(clip)
  const played = clock.playedAt(start)
  const place = fileOffset(take[0]) + start
  const mixed = crossFade(take, clock)
  const fade = fadeOf(clip.audioFilterParam)
  return {
    path: clip.assetPath,
    start: frameAt(start) - mixed,
    end: frameAt(end),
    volumes: take.map((part) => ({ from: frameAt(part.start), volume: volumeOf(part.clip) })),
    fadeIn: Math.max(mixed, fade),
    fadeOut: Math.max(next ? crossFade(next, clock) : 0, fade),
    placeAt: (frame) => place + (frame / sampleRate - played) * speed,
    changesSpeed: speed !== 1,
    pitchFollows,
    filter: clip.audioFilterParam,
  }
}

/**
 * The frames over which a take fades in while the clip before it fades out. In a transition the
 * project's time, and with it the picture, runs at the speed of the clip before. The sound keeps its
 * own speed and meets the picture where the transition ends: behind a slower clip it sets in later,
 * since nothing is heard that was trimmed off, and behind a faster one further into the clip.
 */
function crossFade([{ clip, start, mixed }]: Take, clock: PlayClock): number {
  const transition = clock.playedAt(start) - clock.playedAt(start - mixed)
  return Math.round(Math.min(transition, mixed / speedOf(clip)) * sampleRate)
}

function laidOver(audio: AudioAsset, clock: PlayClock): ProjectSound {
  const { start = 0, duration = 0 } = audio.displayRange ?? {}
  const { start: first = 0, duration: length = 0 } = audio.clippedRange ?? {}
  const from = clock.playedAt(start)
  const to = Math.min(clock.playedAt(start + duration), from + length)
  const fade = fadeOf(audio.audioFilterParam)
  return {
    path: audio.assetPath,
    start: Math.round(from * sampleRate),
    end: Math.round(to * sampleRate),
    volumes: [{ from: 0, volume: audio.volume }],
    fadeIn: fade,
    fadeOut: fade,
    placeAt: (frame) => first + frame / sampleRate - from,
    changesSpeed: false,
    pitchFollows: true,
    filter: audio.audioFilterParam,
  }
}

function fadeOf(filter: AudioFilterParam | undefined): number {
  return Math.max(shortestFade, filter?.enableFade ? filter.fadeTime * sampleRate : 0)
}

/** The gain at a frame. Cross-fades have equal power: together they are as loud as one sound. */
export function gainAt(sound: ProjectSound, frame: number): number {
  const { start, end, fadeIn, fadeOut } = sound
  if (frame < start || frame >= end) return 0
  const share = Math.min(1, (frame - start) / fadeIn) * Math.min(1, (end - frame) / fadeOut)
  return volumeAt(sound, frame) * (share === 1 ? 1 : Math.sin((share * Math.PI) / 2))
}

function volumeAt({ volumes }: ProjectSound, frame: number): number {
  const index = Math.max(
    0,
    volumes.findLastIndex(({ from }) => from <= frame),
  )
  const { from, volume } = volumes[index] ?? { from: 0, volume: 0 }
  const before = volumes[index - 1]?.volume ?? volume
  return before + (volume - before) * Math.min(1, (frame - from) / shortestFade)
}

/** Whether the gain is the same from one frame to another. */
export function isSteady(
  { start, end, fadeIn, fadeOut, volumes }: ProjectSound,
  from: number,
  to: number,
): boolean {
  const isChanging = volumes.some(
    (volume, index) => index > 0 && volume.from < to && volume.from + shortestFade > from,
  )
  return !isChanging && from >= start + fadeIn && to <= end - fadeOut
}
