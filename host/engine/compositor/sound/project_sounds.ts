/** The schedule of a project's sounds, before any file is opened. */

import type { PlayClock } from '#host/engine/compositor/play_clock.ts'
import { sampleRate } from '#host/engine/compositor/sound/stereo.ts'
import { type PlacedClip, placeClips } from '#host/engine/compositor/timeline.ts'
import type { AudioAsset, AudioFilterParam } from '#proto/gen/engine/audio_pb.js'
import type { VideoEditorProject } from '#proto/gen/engine/project_pb.js'

/** Times are frames since the film began to play. */
export interface ProjectSound {
  readonly path: string
  readonly start: number
  readonly end: number
  readonly volume: number
  readonly fadeIn: number
  readonly fadeOut: number
  /** Seconds into the file. */
  placeAt(frame: number): number
  readonly changesSpeed: boolean
  /** Whether the pitch follows the speed. */
  readonly pitchFollows: boolean
  readonly filter: AudioFilterParam | undefined
}

/** Against clicks, every sound fades in and out over 5 ms. */
const shortestFade = 240

/** Songs, sound effects and recordings play at their natural speed, whatever the clips do. */
export function projectSounds(project: VideoEditorProject, clock: PlayClock): ProjectSound[] {
  const clips = placeClips(project.trackAssets)
  return [
    ...clips.map((clip, index) => clipSound(clip, clips[index + 1], clock, project.pitchShifts)),
    ...project.audioAssets.map((audio) => laidOver(audio, clock)),
  ].filter(({ path, volume, start, end }) => path && volume > 0 && end > start)
}

function clipSound(
  { clip, start, end, mixed }: PlacedClip,
  next: PlacedClip | undefined,
  clock: PlayClock,
  pitchFollows: boolean,
): ProjectSound {
  const frameAt = (seconds: number) => Math.round(clock.playedAt(seconds) * sampleRate)
  const first = start - mixed
  const offset = (clip.clippedRange?.start ?? 0) - first
  const fade = clip.audioFilterParam
  return {
    path: clip.assetPath,
    start: frameAt(first),
    end: frameAt(end),
    // Reversed sound says nothing to anyone.
    volume: clip.isReversed ? 0 : clip.volume,
    fadeIn: Math.max(frameAt(start) - frameAt(first), fadeOf(fade)),
    fadeOut: Math.max(frameAt(end) - frameAt(end - (next?.mixed ?? 0)), fadeOf(fade)),
    placeAt: (frame) => clock.projectAt(frame / sampleRate) + offset,
    // In a transition it plays at the speed of the clip before.
    changesSpeed: Math.abs(clock.playedAt(end) - clock.playedAt(first) - (end - first)) > 1e-6,
    pitchFollows,
    filter: clip.audioFilterParam,
  }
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
    volume: audio.volume,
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
export function gainAt({ start, end, fadeIn, fadeOut, volume }: ProjectSound, frame: number) {
  if (frame < start || frame >= end) return 0
  const share = Math.min(1, (frame - start) / fadeIn) * Math.min(1, (end - frame) / fadeOut)
  return share === 1 ? volume : volume * Math.sin((share * Math.PI) / 2)
}
